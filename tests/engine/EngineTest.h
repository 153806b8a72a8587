#pragma once

#include "core/Folder.h"
#include "data/Game.h"
#include "data/SQLite.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/TextureCache.h"
#include "Places.h"
#include "platform/ui/Callout.h"
#include "screen/ScreenTest.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

/// Tests with their own textures and texts, in a package of their own or in the override folder of the shipped one.
class EngineTest : public ScreenTest
{
protected:
    void SetUp() override
    {
        ScreenTest::SetUp();
        fillPool<ResLoaderObj>();
        fillPool<EffectQueqeIno>();
        Common::isHaveSound = Common::isHaveMusic = false; // loaded sounds are never freed
        controller = make<Kestor>();
        Common::gameMain = controller;
        controller->jobs->natives.addLoading(); // the spinner is never freed
        controller->jobs->natives.removeLoading();
        _alive = Object::liveCount();
    }
    /// Fills a pool before the objects are counted, since pooled objects are never freed.
    template <class T> static void fillPool()
    {
        std::vector<Ref<T>> fresh(8);
        for (auto& object : fresh) object = Pool<T>::take();
        for (auto& object : fresh) object->recycle();
    }

    void text(const std::string& path, std::string_view content)
    {
        std::filesystem::create_directories((folder.path / path).parent_path());
        ASSERT_TRUE(Files::save(folder.path / path, content));
    }
    /// A texture of one colour: KTX with ASTC blocks, packed as in the package.
    void texture(const std::string& path, unsigned color = 0xFF0000, int width = 16, int height = 16)
    {
        text(path, deflate(compressedTexture(0xFF000000 | unsigned(color), width, height)));
    }
    /// A named effect with this many frames of 10 x 10 px.
    void effect(const std::string& root, const std::string& name, int frames)
    {
        std::string xml = "<ico>";
        for (int k = frames; k > 0; --k)
            xml += "<info name='" + name + std::to_string(k) + "' x='" + std::to_string(k * 10 - 10) +
                   "' y='0' w='10' h='10'/>";
        text(root + "/xml/effect/" + name + ".xml", xml + "</ico>");
        texture(root + "/image/effect/" + name + ".ktx", 0xFFFFFF, frames * 10, 12);
    }

    Folder folder;
    Ref<Kestor> controller;
};

/// The game's render tree with the shipped package, ready to take touches.
class SceneTest : public EngineTest
{
protected:
    static constexpr const char* kOverride = "storage/RES_UPDATE";

    void SetUp() override
    {
        EngineTest::SetUp();
        Files::setRoots(kPackage, folder.path / "storage");
        SQLite::setLocalSQLServer("sqlite.db");
        Common::gpuStage = make<GpuStage>();
        do settle();
        while (!root() || !root()->touchable());
    }
    void TearDown() override
    {
        NumSprite::clearAllNumSprite();
        TextureCache::removeAllTexture();
        Callout::skin = {};
        root()->removeFromParent(true);
        Common::gpuStage->dispose();
        Common::gpuStage = nullptr;
        game(); // replaces the disposed root by an empty one
        EngineTest::TearDown();
    }
    MainRender* root() { return Common::gpuStage->mainRender; }
};
