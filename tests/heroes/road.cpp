// Everything that makes heroes stronger, from the town's buttons to the next fight.
#include "data/NewGuideSort.h"
#include "heroes/HeroesTest.h"
#include "kestor/Jobs.h"
#include "platform/text/Tones.h"
#include "server/Features.h"
#include "windows/goods/Shop.h"
#include "windows/heroes/DoubleHit.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/Team.h"

// Walks through the hero windows as a player would, and reads the outcome mostly from the server's
// own records, so that a change seen merely on the screen isn't enough. Heroes are addressed there
// by id: 11 is class 1, 14 is class 4.
class HeroRoad : public HeroesTest
{
protected:
    void open(const char* button)
    {
        if (Common::isNavigationOpen) press("navBt");
        press(button);
    }
    // Gives 0 once the window is gone. The strengthening loop then fails its comparison instead of
    // pressing on without a window.
    int strengthenLv() { return Common::roleWin ? worn(1)["StrengthenLv"].toInt() : 0; }
    /// The item as the server has stored it.
    Value worn(int sort) { return ::find(::hero(*server, 11)["Equips"], "EquipSortId", sort); }
    int weapon() { return worn(1)["GoodsId"].toInt(); }
    // The result refers to the server's record and is no copy: a test can write through it to
    // prepare a level.
    Value skill(int hero, int id) { return ::find(::hero(*server, hero)["Skills"], "SkillId", id); }
};

TEST_F(HeroRoad, leadsFromTheTownsButtonsToTheNextFight)
{
    enterTown();
    // Kept for comparison: the weapon's number shows when it has been advanced, the power is
    // compared after the outfit is on.
    int power = Common::userPower, before = weapon();

    // A weapon is strengthened to its limit, advanced to a better one, then recast.
    open("roleBt1");
    press("suitsBt");
    look("road-sets");
    ToggleButton& sets = *static_cast<ToggleButton*>(find("suitsBt"));
    EXPECT_TRUE(sets.isSelected());
    // A touch beside the button closes the list of sets and releases the button.
    touch(TouchPhase::Began, {20, 470});
    touch(TouchPhase::Ended, {20, 470});
    EXPECT_FALSE(sets.isSelected());
    press("btn_goStrengthenBt");
    // Ends when the box gives way to another one or the weapon has changed. Every round must raise
    // the level, or the assertion leaves the test instead of looping on.
    while (isShown("container_strengthenBox") && weapon() == before) {
        int lv = strengthenLv();
        press("btn_strengthenBt");
        ASSERT_GT(strengthenLv(), lv) << "stuck";
    }
    ASSERT_TRUE(isShown("container_equipBreakBox")) << "at its limit it can be advanced";
    look("road-advance");
    press("btn_jinjie2");
    EXPECT_GT(weapon(), before);
    look("road-advanced");
    press("strengthen_bg");
    press("btn_recastBt");
    press("recastBt");
    EXPECT_GT(worn(1)["Wash"][0].toInt(), 0);
    // The label must show the very number that the server has stored for the first recast line.
    EXPECT_EQ(text("abilityAdd1"), worn(1)["Wash"][0].toText());
    press("recast_bg");

    // A gem is merged, set and taken out.
    press("btn_goMakeStone");
    EXPECT_TRUE(isShown("progress_stoneExpImg")) << "full at 0/0";
    press("img_addStone5");
    tap(static_cast<List*>(find("list_allStoneList"))->row(0));
    step(0.4);
    press("btn_easyToAddBt");
    look("road-merge");
    // Holds the money before the merge, which has to be lower afterwards.
    int gems = Common::gameMoney;
    press("btn_goToMakeStone");
    EXPECT_LT(Common::gameMoney, gems);
    look("road-merging");
    step(2);
    press("makeStone_bg");
    press("btn_goInsertStone");
    press("img_addInsertStone1");
    tap(static_cast<List*>(find("list_allStoneList"))->row(0));
    settle();
    EXPECT_TRUE(worn(1)["JewelInfo1"].isRecord());
    // The effect may stand in either label, so the two texts are joined: one filled label is
    // enough here, while after the gem is taken out both must be empty.
    EXPECT_NE(text("lbl_stoneEffectNum1") + text("lbl_stoneEffectNum2"), "");
    EXPECT_FALSE(isDue(*server, NewGuideSort::InsertStone)) << "its lesson would take the gem out again";
    // The same control works both ways: on an empty place it opens the choice of gems, on a filled
    // one it takes the gem out.
    press("img_addInsertStone1");
    EXPECT_FALSE(worn(1)["JewelInfo1"].isRecord());
    EXPECT_EQ(text("lbl_stoneEffectNum1") + text("lbl_stoneEffectNum2"), "");
    press("insertStone_bg");

    // An outfit.
    press("btn_newClothesBt");
    press("img_clothesImg3");
    press("btn_buyClothesBt");
    press("btn_putOnClothes");
    EXPECT_EQ(heroOfClass(1).FashionId, 3);
    look("road-outfit");
    auto* picture = static_cast<Image*>(find("img_bigRoleImg"));
    // Compares the regions of the textures, which tells whether the large picture is the one for
    // class 1 in outfit 3.
    EXPECT_TRUE(picture->texture()->rect() == Common::roleWin.window()->selectResByName("rolePic1_3")->rect());
    EXPECT_GT(Common::userPower, power);
    Common::roleWin.window()->closeWin();

    // A skill is upgraded up to its breakthrough and beyond.
    open("skillBt");
    press("heroHead_4");
    press("skill_431");
    // The skill starts at level 3. Reaching 5 sets IsUp, and from then on a breakthrough is due
    // before the next upgrade.
    for (int lv : {4, 5}) {
        press("upSkillBt");
        EXPECT_EQ(skill(14, 431)["Lv"].toInt(), lv);
    }
    EXPECT_TRUE(skill(14, 431)["IsUp"].toBool());
    press("skillLvBreak");
    EXPECT_FALSE(skill(14, 431)["IsUp"].toBool());
    EXPECT_TRUE(isShown("upSkillBt"));

    // A partner for combos is unlocked.
    press("frendSkillBt");
    press("lockimg2");
    press("enterBt1");
    EXPECT_EQ(skill(14, 420)["OpenRoleIdArr"].toText(), "5,2");
    EXPECT_FALSE(isShown("lockimg2"));
    press("closeBt");

    // The hero on standby leads, in the street, after another login, and in the next fight.
    openTeamWindow();
    settle();
    press("roleInfoBg1");
    // The fourth card must be scrolled into view before it can be pressed.
    static_cast<Scroller*>(find("teamBigBox"))->setScrollX(190);
    press("roleInfoBg4");
    step(1.5);
    press("closeBt");
    // The city may have no hero yet while it is being built, so the pointer is tested before the
    // class is read, again and again until it fits or the wait ends.
    auto leads = [&] { return wait([&] { return city()._myHero && city()._myHero->_hero->_roleId == 4; }); };
    EXPECT_TRUE(leads());
    // Logging in again makes the game load everything anew, so captain and outfit can come only
    // from what the server has kept.
    main->jobs->session.backLogin();
    step(0.1);
    settle();
    enterTown();
    EXPECT_TRUE(leads());
    EXPECT_EQ(heroOfClass(1).FashionId, 3);
    enterStage();
    EXPECT_EQ(leader()._roleId, 4);

    // His combos, with the numbers of the buttons.
    openDoubleHitWindow();
    settle();
    step(1);
    look("road-combos");
    openDoubleHitWindow(); // opens only once
    touch(TouchPhase::Began, onStage({800, 240}));
    touch(TouchPhase::Ended, onStage({800, 240}));
    EXPECT_TRUE(Common::doubleHitWin) << "slides out first";
    step(0.6);
    EXPECT_FALSE(Common::doubleHitWin);
}

TEST_F(HeroRoad, upgradesCostTheShownPoints)
{
    // Set before entering the town, so that the game receives these values with its first data.
    // One point is left where two are needed, so the press must change nothing.
    skill(14, 431).set("Lv", 4);
    server->player.set("NowSp", 1);
    enterTown();
    Common::vipIsAllowBuySkillPoint = false;
    openSkillWindow();
    settle();
    press("heroHead_4");
    press("skill_431"); // the fifth level costs two points
    press("upSkillBt");
    EXPECT_EQ(skill(14, 431)["Lv"].toInt(), 4);

    // Both sides have to know: the server decides by its own record, and the push tells the
    // running game.
    server->player.set("NowSp", 0);
    push(11102, Value::record({{"NowSp", 0}}));
    press("skill_422"); // waits for its breakthrough
    EXPECT_EQ(text("needLv"), "需求等级:13");
    press("skillLvBreak");
    EXPECT_FALSE(skill(14, 422)["IsUp"].toBool()) << "the breakthrough costs only materials";

    press("frendSkillBt");
    for (int i = 0; i < 2; ++i) {
        // The price is read from the label before each press, since the press may change it. What
        // is paid must equal what was shown.
        int gold = Common::gameMoney, price = Value(text("frendSkillMoney")).toInt();
        press("frendSkillUpBt");
        EXPECT_EQ(gold - Common::gameMoney, price);
    }
}

TEST_F(HeroRoad, materialsFromAShopCountAsSoonAsItCloses)
{
    enterTown();
    // Takes away as many as he owns, so the material is certainly missing when the window opens.
    take(*server, 42, owned(*server, 42));
    openSkillWindow(4);
    settle();
    press("skill_422"); // waits for its breakthrough
    auto isShort = [this] {
        const Container* box = find("skillItemImg1")->parent();
        // The box has no name for its count, so it is found by position, second from the end: of
        // six children the one at index 4. Adding a child behind it would break this.
        auto* count = dynamic_cast<Label*>(box->childAt(box->count() - 2)); // that of the first material
        return count->format().color == Tone::Bad;
    };
    EXPECT_TRUE(isShort());
    press("skillItemImg1");
    // A press on a missing material lists where to get it. The first row leads to the shop.
    tap(static_cast<Container*>(static_cast<List*>(find("list_guideList"))->row(0))->child("goBt"));
    settle();
    ASSERT_TRUE(Common::equipShopWin);
    // Arrives while the shop covers the skill window, which has to count again when the shop
    // closes.
    gain(*server, server->goods(42, 9));
    press("closeBt");
    EXPECT_FALSE(isShort());
}
