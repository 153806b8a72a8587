#include "stage/MainRender.h"

#include "data/Common.h"
#include "kestor/Kestor.h"
#include "kit/assets/TextureCache.h"
#include "platform/ui/Callout.h"
#include "stage/Banners.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"

namespace
{

struct SharedAtlas {
    int resType;
    const char* url;
    Ref<TextureAtlas> MainRender::*atlas;
    Xml* description;
};
const SharedAtlas kAtlases[] = {
    {4, "image/effect", &MainRender::effectTexture, &Common::xmlEffect},
    {10, "image/effect2", &MainRender::effectTexture2, &Common::xmlEffect2},
    {7, "image/common", &MainRender::commonTexturea, &Common::xmlCommon},
    {8, "image/icon", &MainRender::iconTexturea, &Common::xmlIcon},
};

Xml embedded(const std::string& name)
{
    auto file = Files::readPackagedNow("xml/embedded/" + name + ".xml");
    return file ? Xml::parse(*file).value_or(Xml()) : Xml();
}

} // namespace

MainRender::MainRender()
{
    Common::xmlEffect = embedded("effect");
    Common::xmlEffect2 = embedded("effect2");
    Common::xmlCommon = embedded("common");
    Common::xmlIcon = embedded("icon");
    Common::xmlBg = embedded("bg").children();
    Common::xmlMiniMap = embedded("minimap").children();
    clearAll();

    GpuStage* stage = Common::gpuStage;
    auto foreground = make<BlockRender>();
    auto background = make<MapRender>(foreground);
    auto actors = make<RoleRender>();
    stage->mapRender = background;
    stage->roleRender = actors;
    stage->blockRender = foreground;
    _movieSprite = make<Container>();
    _movieSprite->setTouchable(false);
    for (Node* layer : std::initializer_list<Node*>{background, actors, foreground, _movieSprite}) add(layer);

    setTouchable(false); // until everything is here
    auto queue = make<QueqeLoader>(this, &MainRender::atlasLoaded);
    for (const SharedAtlas& shared : kAtlases)
        queue->addLoaderQueue(ResLoaderObj::getResLoaderObject(shared.resType, shared.url));
    queue->startLoad();
}

void MainRender::atlasLoaded(LoadedEvent& loaded)
{
    for (const SharedAtlas& shared : kAtlases)
        if (shared.resType == loaded.request->resType)
            this->*shared.atlas = make<TextureAtlas>(loaded.texture, *shared.description);
    if (!loaded.isFinish) return;

    // In this order: a later strip replaces an earlier one of its name.
    cutStrips(effectTexture, Common::xmlEffect);
    cutStrips(effectTexture2, Common::xmlEffect2);
    cutStrips(commonTexturea, Common::xmlCommon);
    initSkin();
    if (Kestor* controller = Common::gameMain.get()) {
        controller->getUserInfo(Common::initLoginData);
        controller->removeBg();
    }
    setTouchable(true);
    Common::initLoginData = {};
}

void MainRender::cutStrips(const TextureAtlas* atlas, const Xml& description)
{
    for (const Xml& entry : description.children())
        if (entry.integer("f") > 1) converToMovie(atlas, entry);
}

void MainRender::converToMovie(const TextureAtlas* atlas, const Xml& entry)
{
    std::string name = entry.attribute("name");
    if (auto picture = atlas->getTexture(name))
        TextureCache::textureRowConvertToTextureArray(picture, entry.integer("f"), entry.integer("h"), name);
}

void MainRender::initSkin()
{
    Callout::Skin skin;
    skin.background = [this]() -> Ref<Node> {
        return make<SliceImage>(selectCommonByName("signBox"), Rect{15, 15, 18, 18});
    };
    skin.arrowUp = selectCommonByName("signUp");
    skin.arrowRight = selectCommonByName("signRight");
    skin.arrowDown = selectCommonByName("signDown");
    skin.arrowLeft = selectCommonByName("signLeft");
    skin.maxWidth = 350;
    skin.maxHeight = 150;
    skin.arrowGapTop = skin.arrowGapRight = skin.arrowGapBottom = skin.arrowGapLeft = -3.5;
    skin.stagePadding = 10;
    Callout::skin = skin;
}

void MainRender::clearAll()
{
    TextureCache::removeAllTexture();
    gameClock().clear();
}

Ref<Texture> MainRender::selectCommonByName(const std::string& pic) const { return commonTexturea->getTexture(pic); }

Ref<Texture> MainRender::selectIconByName(const std::string& icon) const { return iconTexturea->getTexture(icon); }

const Frames& MainRender::selectEffectByName(const std::string& name) const
{
    return TextureCache::getTextureByName(name);
}

void MainRender::setMapRoleX(double x)
{
    Common::gpuStage->mapRender->moveBg(x);
    Common::gpuStage->roleRender->setX(x);
}

void MainRender::setWidth(double width) { Container::setWidth(std::min<double>(width, Common::screenWidth)); }

void MainRender::keepOnTop(Node* node)
{
    add(node);
    listen(node, "enterFrame", this, [this, node] {
        if (indexOf(node) < count() - 1) add(node);
    });
}
