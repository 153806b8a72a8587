#include "component/MaskSprite.h"
#include "engine/EngineTest.h"

#include <fmt/format.h>

/// Shows everything that the render root draws by itself, one picture each, to be looked at in gallery/.
class Gallery : public SceneTest
{
protected:
    /// Steps and keeps a picture; it must differ from the last one.
    void picture(const std::string& name, double seconds)
    {
        step(seconds);
        std::filesystem::create_directories("gallery");
        EXPECT_TRUE(Screen::instance().picture()->savePng("gallery/" + name + ".png"));
    }
};

TEST_F(Gallery, celebrationsAndBanners)
{
    root()->addAt(make<Quad>(854, 480, 0x6F8F7A), 0);
    root()->loadHitLab(200, 300, 567, 1);
    root()->loadHitLab(400, 300, 1234, 2);
    root()->loadHitLab(600, 300, 89, 3);
    root()->loadHitLab(854, 100, 1, 4);
    root()->loadHitLab(854, 100, 95, 4);
    root()->spriteEnterFraem();
    picture("numbers", 0.5);
    root()->showTip("恢复20点体力");
    picture("tip", 0.6);
    step(2);
    root()->showBattleReport(Value::record({{"Exp", 1234}, {"GameMoney", 5678}}));
    picture("reward", 0.3);
    step(5);
    root()->starTimeDown(30, 20, 10);
    picture("stars", 3.5);
    root()->clearStarTime();
    root()->playCombatPowerEffect(357, "down");
    picture("power", 0.3);
    step(3);
    root()->playCombatPowerEffect(357, "up");
    picture("powerUp", 0.3);
    step(5);
}
