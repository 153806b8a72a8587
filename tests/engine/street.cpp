#include "engine/EngineTest.h"
#include "scene/HeroClip.h"
#include "scene/MapRender.h"
#include "scene/RoleRender.h"

#include <fmt/format.h>

/// Every street with the five heroes on their way and some who stand about, to be looked at in gallery/.
class Streets : public SceneTest, public testing::WithParamInterface<const char*>
{
protected:
    void actor(const std::string& atlas, const std::string& model, int action, double x)
    {
        RoleRender* roles = Common::gpuStage->roleRender;
        if (!roles->_resTextureContainer.count(atlas)) {
            std::string folder = atlas.starts_with("npc") ? "image/npc/" : "image/player/";
            loadTexture(root(), folder + atlas,
                        [&](GameTexture* texture) { roles->_resTextureContainer[atlas] = texture; });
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

TEST_P(Streets, areFullOfLife)
{
    Common::gpuStage->mapRender->loadBg(GetParam());
    settle();
    for (int hero = 1; hero <= 5; hero++)
        actor(fmt::format("{}_{}", hero, 1 + hero % 3), std::to_string(hero), 2, 700 + hero * 90);
    actor("npc_1", "201", 1, 640);
    actor("npc_2", "101", 2, 1250);
    actor("npc_2", "103", 1, 1340);
    root()->setMapRoleX(-560);
    step(0.3);
    std::filesystem::create_directories("gallery");
    EXPECT_TRUE(Screen::instance().picture()->savePng(fmt::format("gallery/street_{}.png", GetParam())));
}
INSTANTIATE_TEST_SUITE_P(All, Streets, testing::Values("town1", "town2", "forest1", "forest2"));
