/*
 * Draws streets with heroes and townspeople on them, and checks that a lost graphics context
 * leaves the picture unchanged. Both suites load a background first and then place their figures
 * through one shared helper, which puts missing atlases into the stage's texture table, so later
 * figures with the same atlas skip the loading. Waiting for the loader between the steps matters,
 * since textures arrive through callbacks.
 */
#include "engine/EngineTest.h"
#include "engine/GalleryWindow.h"
#include "kestor/Jobs.h"
#include "stage/actors/HeroClip.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"

#include <fmt/format.h>

class StreetTest : public SceneTest
{
protected:
    // Puts one figure on the street with its middle at x. The assertion inside leaves only this
    // helper when the clip is missing; the calling test goes on with its next figure.
    void actor(const std::string& atlas, const std::string& model, int action, double x)
    {
        RoleRender* roles = Common::gpuStage->roleRender;
        if (!roles->_resTextureContainer.count(atlas)) {
            // "npc_1" is loaded from image/npc/, while a hero's atlas such as "1_2" comes from
            // image/player/.
            std::string folder = atlas.starts_with("npc") ? "image/npc/" : "image/player/";
            loadTexture(root(), folder + atlas,
                        [&](GameTexture* texture) { roles->_resTextureContainer[atlas] = texture; });
            // The callback refers to locals of this call, so it has to run before the function
            // returns, and addHero below needs the texture in the table.
            settle();
        }
        Ref<HeroClip> clip = roles->addHero(atlas, model + "_1");
        ASSERT_TRUE(clip) << model;
        clip->_resName = atlas;
        clip->_roleId = std::atoi(model.c_str());
        clip->changeAction2(action);
        clip->setY(Common::BaseMapY - clip->_py);
        clip->setCenterX(int(x));
        roles->_roleSprite->add(clip);
    }
};

/// Draws every street with the five heroes and some people into the gallery.
class Streets : public StreetTest, public testing::WithParamInterface<const char*>
{
};

TEST_P(Streets, canBeDrawnWithHeroesAndPeople)
{
    Common::gpuStage->mapRender->loadBg(GetParam());
    settle();
    // The second number of the atlas runs through 1 to 3: heroes 1 to 5 get "1_2", "2_3", "3_1",
    // "4_2" and "5_3". They stand 90 apart, from 790 to 1150, between the people at 640 and those
    // from 1250 on.
    for (int hero = 1; hero <= 5; hero++)
        actor(fmt::format("{}_{}", hero, 1 + hero % 3), std::to_string(hero), 2, 700 + hero * 90);
    actor("npc_1", "201", 1, 640);
    actor("npc_2", "108", 2, 1250);
    actor("npc_2", "107", 1, 1340);
    root()->setMapRoleX(-560);
    step(0.3);
    look(fmt::format("street_{}", GetParam()));
}
INSTANTIATE_TEST_SUITE_P(All, Streets,
                         testing::Values("town1", "town2", "forest1", "forest2", "gorge", "stronghold", "marsh", "cave",
                                         "terrace"));

/// Draws a street, its heroes and a window with every control, on screens of three shapes.
class Devices : public StreetTest, public testing::WithParamInterface<std::pair<int, int>>
{
protected:
    void SetUp() override
    {
        auto [width, height] = GetParam();
        // Filled before the base class sets up, so that the scene starts with the size of this
        // parameter.
        device = {.width = width, .height = height, .offscreen = true};
        StreetTest::SetUp();
    }
};

TEST_P(Devices, showTheSameAfterALostContext)
{
    Common::gpuStage->mapRender->loadBg("town1");
    settle();
    for (int hero = 1; hero <= 5; hero++) actor(fmt::format("{}_1", hero), std::to_string(hero), 2, 240 + hero * 90);
    std::string shape = fmt::format("_{}x{}", GetParam().first, GetParam().second);
    look("heroes" + shape);
    std::string log;
    auto window = make<GalleryWindow>(log);
    root()->add(window);
    settle();
    auto hint = make<Label>("<font color='#C03020'>紫色装备</font>在这里", TextFormat{.size = 16, .color = 0x733A1C});
    hint->setMarkup(true);
    Callout::show(hint, find("okBt"));
    step(0.5);

    // Taken before the context goes, as the reference for the picture drawn from the restored
    // textures.
    auto before = look("controls" + shape);
    Screen::instance().loseContext();
    settle();
    controller->jobs->natives.removeLoading(); // as the started program does when its last texture is restored
    ++_alive;                                  // the veil beneath the spinner is never freed
    auto after = Screen::instance().picture();
    int different = 0;
    // Differing pixels are counted first, so that a failure reports one number instead of a
    // message for each pixel.
    for (int y = 0; y < before->height(); ++y)
        for (int x = 0; x < before->width(); ++x) different += before->pixel(x, y) != after->pixel(x, y);
    EXPECT_EQ(different, 0);
}
INSTANTIATE_TEST_SUITE_P(All, Devices,
                         testing::Values(std::pair(1280, 720), std::pair(1440, 720), std::pair(1024, 768)));
