/*
 * Checks how textures, effects and atlases are loaded, shared, restored and freed. Most cases
 * write small files into the test folder, start a load and call settle(), which lets the pending
 * callbacks run; what holds before settle() and what after it is often the point. Releases are
 * judged by released(), hasResource() or the number of live objects, so a case that makes an
 * object which stays has to raise _alive.
 */
#include "engine/EngineTest.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/assets/ShowcaseAtlas.h"

#include <fmt/format.h>
#include <zstd.h>

class Loading : public EngineTest
{
protected:
    /// Loads the textures of the package and shows them side by side.
    std::vector<Ref<GameTexture>> show(std::initializer_list<const char*> names)
    {
        std::vector<Ref<GameTexture>> textures;
        for (const char* name : names)
            loadTexture(native(), name, [&](GameTexture* texture) { textures.emplace_back(texture); });
        // The callbacks write to the local vector, so they have to run before it is returned.
        settle();
        for (const auto& texture : textures) {
            auto image = make<Image>(texture);
            // The container is as wide as what it already holds, so three textures of 16 px land
            // at 0, 16 and 32.
            image->setX(native()->width());
            native()->add(image);
        }
        return textures;
    }
};

TEST_F(Loading, eachRequestEndsOnceAndInOrder)
{
    texture("package/image/a.ktx");
    texture("package/image/b.ktx");
    texture("storage/RES_UPDATE/image/b.ktx", 0x0000FF, 32);
    text("package/image/broken.ktx", "no texture");

    std::string log;
    // An entry is the name, + or - for ready, the width, and ! on the last one: "a+16" is a loaded
    // texture 16 wide.
    auto queue = make<QueqeLoader>(native(), [&](LoadedEvent& loaded) {
        log += fmt::format("{}{}{}{} ", loaded.request->resName, loaded.texture->isReady ? "+" : "-",
                           loaded.texture->width(), loaded.isFinish ? "!" : "");
        loaded.texture->releaseBase();
    });
    // Requests for a missing file, a broken one or a path out of the folder are accepted; their
    // failure shows in the event, whose texture isn't ready.
    for (const char* name : {"a", "absent", "b", "broken", "../a"})
        EXPECT_TRUE(queue->addLoaderQueue(ResLoaderObj::getResLoaderObject(1, fmt::format("image/{}", name), name)));
    EXPECT_FALSE(queue->addLoaderQueue(ResLoaderObj::getResLoaderObject(1, "image/a")));
    EXPECT_FALSE(queue->addLoaderQueue(ResLoaderObj::getResLoaderObject(1, "")));
    queue->startLoad();
    EXPECT_TRUE(queue->hasLoaderList());
    settle();
    EXPECT_EQ(log, "a+16 absent-0 b+32 broken-0 ../a-0! ");
    EXPECT_FALSE(queue->hasLoaderList());
    EXPECT_EQ(ResLoaderObj::getResLoaderObject()->resUrl, "");
}

TEST_F(Loading, texturesMatchTheSharpnessOfTheScreen)
{
    auto frame = [](const Bytes& file) {
        // The buffer gets the largest size the packed data can need and is cut to the size that
        // ZSTD_compress returns.
        Bytes packed(ZSTD_compressBound(file.size()), 0);
        packed.resize(ZSTD_compress(packed.data(), packed.size(), file.data(), file.size(), 1));
        return packed;
    };
    // A red texture with two pixels per unit, and a green one with one.
    Bytes fine = compressedTexture(0xFFFF0000, 16, 16);
    fine[44] = 2;
    // The header of a skippable zstd frame: four bytes of magic number, then four of length,
    // lowest first. The coarse texture travels inside that frame, so a plain decoder sees only the
    // fine one. The explicit 8 keeps the zero bytes in the string.
    Bytes coarse = frame(compressedTexture(0xFF00FF00)), head("\x50\x2A\x4D\x18\0\0\0\0", 8);
    // Only the lowest byte of the length is set, so the packed coarse texture has to stay below
    // 256 bytes.
    head[4] = char(coarse.size());
    text("package/image/a.ktx", frame(fine) + head + coarse);
    for (auto [sharpness, color] : {std::pair(1.0, 0xFF00FF00), std::pair(1.2, 0xFFFF0000)}) {
        Rect viewPort{0, 0, 854 * sharpness, 480 * sharpness};
        Screen::instance().startGame(viewPort, 854, 480, [] { return make<Container>(); });
        // 16 px at two per unit make 8, the width of the coarse one, so the layout doesn't depend
        // on the choice.
        EXPECT_EQ(show({"image/a"})[0]->width(), 8);
        auto picture = Screen::instance().picture();
        for (int at : {0, 7}) EXPECT_EQ(picture->pixel(at, at), color);
        EXPECT_EQ(picture->pixel(8, 8), 0xFF000000);
        native()->removeAll(true);
    }
}

TEST_F(Loading, aTextureForADisposedWindowIsFreed)
{
    texture("package/image/a.ktx");
    int before = Object::liveCount();
    auto window = make<Quad>(1, 1);
    loadTexture(window, "image/a", [](GameTexture*) { FAIL() << "the window has gone"; });
    window->dispose();
    window = nullptr;
    settle();
    EXPECT_EQ(Object::liveCount(), before);
}

TEST_F(Loading, picturesComeBackAfterALostDevice)
{
    int restored = 0;
    listen(&Screen::instance(), "TEXTURES_RESTORED", controller, [&] { ++restored; });
    // The counter starts again with a new context, so the 3 expected below is the number of one
    // loss and not a sum.
    listen(&Screen::instance(), "contextCreated", controller, [] { Common::mNumLostTextures = 0; });
    texture("package/image/a.ktx", 0xFF0000);
    texture("package/image/b.ktx", 0x00FF00);
    texture("package/image/c.ktx", 0x0000FF);
    auto textures = show({"image/a", "image/b", "image/c"});
    auto pixels = [] {
        auto picture = Screen::instance().picture();
        return std::array{picture->pixel(8, 8), picture->pixel(24, 8), picture->pixel(40, 8)};
    };
    auto before = pixels();
    EXPECT_EQ(before, (std::array{0xFFFF0000, 0xFF00FF00, 0xFF0000FF}));

    Screen::instance().loseContext();
    App::instance().frame(0, false);
    EXPECT_EQ(Common::mNumLostTextures, 3);
    EXPECT_FALSE(textures[0]->isReady);
    // A second loss while textures are being restored doesn't count them twice.
    Screen::instance().loseContext();
    App::instance().frame(0, false);
    EXPECT_EQ(Common::mNumLostTextures, 3);
    settle();
    EXPECT_EQ(restored, 1);
    EXPECT_TRUE(textures[0]->isReady);
    EXPECT_EQ(pixels(), before);

    // One texture is freed meanwhile, another one has lost its file. The others are restored nevertheless.
    std::filesystem::remove(folder.path / "package/image/b.ktx");
    Screen::instance().loseContext();
    App::instance().frame(0, false);
    // Has to come between the frame that counts the lost textures and settle(), so that a counted
    // texture is gone before its turn.
    textures[0]->releaseBase();
    settle();
    // The freed and the failed texture are counted down as well; otherwise the number would stay
    // above 0.
    EXPECT_EQ(Common::mNumLostTextures, 0);
    EXPECT_EQ(restored, 2);
    EXPECT_FALSE(textures[1]->isReady);
    EXPECT_EQ(pixels()[2], before[2]);
}

TEST_F(Loading, namedEffectsAreFreedAfterTheirLastUse)
{
    effect("package", "glow", 3); // listed from the last frame to the first
    int ready = 0;
    auto load = [&] { EffectQueqeIno::load(native(), {"glow", "absent"}, [&] { ++ready; }); };
    load();
    load(); // loading twice at the same time leaves one copy
    EXPECT_EQ(ready, 0);
    settle();
    EXPECT_EQ(ready, 2);

    Frames frames = EffectTexture::getTextureMovie("glow");
    ASSERT_EQ(frames.size(), 3u);
    EXPECT_EQ(frames[1]->rect().x, 10) << "by number, not by their order in the file";
    EXPECT_TRUE(EffectTexture::getTextureMovie("absent").empty());

    std::string shown;
    EffectMovie::buildEffectByName(native(), "glow", [&](Ref<EffectMovie> clip) {
        shown = clip->effectName;
        clip->dispose();
    });
    EXPECT_EQ(shown, "glow") << "a loaded effect is returned within the call";
    EXPECT_TRUE(EffectTexture::hasResource("glow"));
    // One call frees the copy although two loads asked for it. The repeated call below finds
    // nothing left.
    EffectTexture::clearRes("glow");
    EXPECT_FALSE(EffectTexture::hasResource("glow"));
    EffectTexture::clearRes("glow");
}

TEST_F(Loading, showcaseAtlasesAreFreedWithTheirLastUser)
{
    texture("package/image/pet/petstandby.ktx", 0xFFFFFF, 64);
    text("package/xml/embedded/petstandby.xml", "<ico><info name='703_2' x='4' y='0' w='12' h='8'/></ico>");
    auto& pets = PetStaticTexture::instance();
    ++_alive; // the instance is never freed
    int ready = 0;
    auto use = [&] {
        // The listener comes first, because registerListener() reports an atlas that is already
        // loaded within the call.
        once(&pets, "complete", native(), [&] { ++ready; });
        pets.registerListener();
    };
    use();
    pets.unRegisterListener(); // unused before it is loaded, so it is freed on arrival
    settle();
    EXPECT_EQ(ready, 1);
    EXPECT_FALSE(pets.texture());

    use();
    settle();
    use();
    EXPECT_EQ(ready, 3);
    auto picture = pets.getTextureByRank(3, 2);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->width(), 12);
    EXPECT_EQ(pets.getTextureByRank(3, 2), picture);
    EXPECT_FALSE(pets.getTextureByRank(9, 9));
    // Two users are left, from the second and the third use(). The first call keeps the atlas, the
    // second releases it even though picture is still held, and the last one finds no user.
    pets.unRegisterListener();
    EXPECT_TRUE(pets.texture());
    pets.unRegisterListener();
    EXPECT_TRUE(picture->base()->released());
    pets.unRegisterListener();
}
