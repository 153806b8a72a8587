/*
 * Builds the layers of the render tree from back to front and loads the shared atlases. The
 * constructor reads the embedded descriptions, hands the layers to Common::gpuStage and starts a
 * queue; atlasLoaded() then joins each texture with its description. Cutting the strips, the skin
 * of the call-outs and touch input wait for the last texture, after which "ready" is sent.
 * Common::gpuStage must be set before a MainRender is made, because the constructor writes to it.
 */
#include "stage/MainRender.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/assets/TextureCache.h"
#include "kit/assets/TextureUploader.h"
#include "kit/Digits.h"
#include "platform/ui/Callout.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"

namespace
{

struct AtlasRow {
    int resType;
    const char* url;
    // A reference to the shared slot itself, so assigning through a row sets or empties the atlas
    // that everyone uses.
    Ref<TextureAtlas>& atlas;
    Xml* description;
};
const AtlasRow kAtlases[] = {
    {4, "image/effect", SharedAtlases::effectTexture, &Common::xmlEffect},
    {10, "image/effect2", SharedAtlases::effectTexture2, &Common::xmlEffect2},
    {7, "image/common", SharedAtlases::commonTexturea, &Common::xmlCommon},
    {8, "image/icon", SharedAtlases::iconTexturea, &Common::xmlIcon},
};

Xml embedded(const std::string& name)
{
    auto file = Files::readPackagedNow("xml/embedded/" + name + ".xml");
    // A file that is absent or can't be parsed gives an empty description, and the loops over its
    // entries then do nothing.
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
    // Made first because MapRender fills it, though it is added after the actors and so covers
    // them.
    auto foreground = make<BlockRender>();
    auto background = make<MapRender>(foreground);
    auto actors = make<RoleRender>();
    stage->mapRender = background;
    stage->roleRender = actors;
    stage->blockRender = foreground;
    _movieSprite = make<Container>();
    _movieSprite->setTouchable(false);
    for (Node* layer : std::initializer_list<Node*>{background, actors, foreground, _movieSprite, notices}) add(layer);

    setTouchable(false); // until everything is loaded
    auto queue = make<QueqeLoader>(this, &MainRender::atlasLoaded);
    for (const AtlasRow& shared : kAtlases)
        queue->addLoaderQueue(ResLoaderObj::getResLoaderObject(shared.resType, shared.url));
    queue->startLoad();
}

void MainRender::atlasLoaded(LoadedEvent& loaded)
{
    for (const AtlasRow& shared : kAtlases) {
        // The type of the request decides which slot is filled, so the order of arrival doesn't
        // matter.
        if (shared.resType != loaded.request->resType) continue;
        shared.atlas = make<TextureAtlas>(loaded.texture, *shared.description);
        if (!loaded.texture->isReady && hasTexture(shared.url) && Common::gameMain) Common::gameMain->askForReinstall();
    }
    if (!loaded.isFinish) return;

    // The order matters: a later strip replaces an earlier one of the same name.
    cutStrips(effectTexture, Common::xmlEffect);
    cutStrips(effectTexture2, Common::xmlEffect2);
    cutStrips(commonTexturea, Common::xmlCommon);
    initSkin();
    setTouchable(true);
    Common::gpuStage->dispatch("ready");
}

void MainRender::onDispose()
{
    // The slots are static and would otherwise keep the atlases alive after this object.
    for (const AtlasRow& shared : kAtlases) shared.atlas = nullptr;
    Container::onDispose();
}

void MainRender::cutStrips(const TextureAtlas* atlas, const Xml& description)
{
    // An entry with f = 6 becomes a strip; one with f = 1 stays a single picture in the atlas.
    for (const Xml& entry : description.children())
        if (entry.integer("f") > 1) converToMovie(atlas, entry);
}

void MainRender::converToMovie(const TextureAtlas* atlas, const Xml& entry)
{
    std::string name = entry.attribute("name");
    // A name that the atlas doesn't have is skipped.
    if (auto picture = atlas->getTexture(name))
        TextureCache::textureRowConvertToTextureArray(picture, entry.integer("f"), entry.integer("h"), name);
}

Ref<QuadBatch> MainRender::getNumber(int num, const std::string& resourceName, bool isAppendZero)
{
    auto number = make<QuadBatch>();
    std::string digits = (isAppendZero && num < 10 ? "0" : "") + std::to_string(num);
    addDigits(number, digits, [&](const std::string& digit) { return commonPicture(resourceName + digit); });
    return number;
}

void MainRender::initSkin()
{
    Callout::Skin skin;
    // A function, because a node can have only one parent and each call-out needs its own box. The
    // arrows are textures, which can be shared.
    skin.background = []() -> Ref<Node> { return make<SliceImage>(commonPicture("signBox"), Rect{15, 15, 18, 18}); };
    skin.arrowUp = commonPicture("signUp");
    skin.arrowRight = commonPicture("signRight");
    skin.arrowDown = commonPicture("signDown");
    skin.arrowLeft = commonPicture("signLeft");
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

void MainRender::setMapRoleX(double x)
{
    // The ground layer moves at speed 1, so with the same x the actors keep their footing on it.
    Common::gpuStage->mapRender->moveBg(x);
    Common::gpuStage->roleRender->setX(x);
}

void MainRender::setWidth(double width) { Container::setWidth(std::min<double>(width, Common::screenWidth)); }
