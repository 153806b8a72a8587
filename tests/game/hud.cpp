/*
 * Checks the display that lies over the running game: the heads of the heroes, the lineup, the
 * combo gauge, the stick, the news, the feedback form and the settings. The tests enter the town
 * and then stay there, swap it for a battle without fighters, or start a real stage. They change
 * data shared through Common, call the display's jobs or touch the screen, and read much of the
 * result back as short strings. The rows of the lineup, gauge and fight tables build on the rows
 * before them, so their order matters.
 */
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "core/NextRun.h"
#include "data/RoleObj.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "hud/Notification.h"
#include "kestor/Jobs.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/ui/TextInput.h"
#include "windows/Setting.h"

#include <fmt/format.h>

/// A fight without fighters.
class EmptyBattle : public Battle
{
public:
    EmptyBattle() : Battle() {}
    void initialize() override {}
};

// Turns the state of the display into strings that a table can hold. Part gives the child index in
// _mainBox, so it has to follow that box's order.
class MainHud : public FightTest
{
protected:
    /// In drawing order.
    enum Part { Leader, Center, CenterRevive, Right, RightRevive, Arrow1, Arrow2 };

    MainUIWin& hud() { return *Common::mainUIWin.get(); }
    Container* part(Part part) { return static_cast<Container*>(hud()._mainBox->childAt(part)); }
    // The list is indexed by RoleId. An empty slot is not caught here, so ask only for heroes that
    // are in it.
    RoleObj& role(int roleId) { return *Common::roleInfoList[size_t(roleId)].get(); }
    // One digit per child, in the order of Part: "1101000" means that the leader and both partners
    // are visible, while the revive parts and the arrows are hidden.
    std::string shown()
    {
        std::string parts;
        for (int i = 0; i < hud()._mainBox->count(); ++i) parts += hud()._mainBox->childAt(i)->visible() ? '1' : '0';
        return parts;
    }
    /// "1* 2 3": the heroes at the places 1 to 3; * marks the leader.
    std::string lineup()
    {
        // Goes place by place, so the text follows Position and not RoleId. An empty place leaves
        // no trace, and each hero adds a trailing space, which the expected strings carry too.
        std::string places;
        for (int place = 1; place <= 3; ++place)
            for (const auto& hero : Common::roleInfoList)
                if (hero && hero->Position == place)
                    places += fmt::format("{}{} ", hero->RoleId, hero->IsHead ? "*" : "");
        return places;
    }
    /// Opens the settings from the town. Returns which switches are pressed: music, sounds, hidden players.
    std::string settings()
    {
        tap("navBt"); // unfolds the bar
        step(1);
        tap("settingBt");
        std::string pressed;
        for (const char* name : {"muiseBt", "soundBt", "hiddenPlayerBt"})
            pressed += static_cast<MyToggleButton*>(find(name))->isSelected() ? '1' : '0';
        // The window stays open, so a test can go on tapping its switches.
        return pressed;
    }
    // Leaves the finger down, so that a test can look at the held stick; release() has to follow.
    void drag(Point from, Point to)
    {
        touch(TouchPhase::Began, onStage(from));
        touch(TouchPhase::Moved, onStage(to));
    }
    void release() { touch(TouchPhase::Ended, {0, 0}); }
    /// Opens a fight instead of the town.
    void openEmptyFight()
    {
        Common::cityWin->closeWin();
        Common::battleWin.set(make<EmptyBattle>());
        settle();
        hud()._mainBox->setVisible(true);
    }
};

TEST_F(MainHud, showsWhichHeroesAreHealthyWeakOrDead)
{
    enterTown();
    hud()._mainBox->setVisible(true);
    EXPECT_EQ(shown(), "1101000");
    look("hud_town");
    openEmptyFight();
    // The limit for blinking is a fifth: 21 of 100 is well, 20 is weak. At 0 the revive part
    // appears in the street, but neither in the tower nor in the arena.
    struct Case {
        const char* name;
        int hp; ///< HP of the centre partner, of 100
        int kind;
        const char* shown;
        bool blinks;
    } cases[] = {{"well", 21, BattleKind::Street, "1101000", false},
                 {"weak", 20, BattleKind::Street, "1101000", true},
                 {"dead", 0, BattleKind::Street, "1111000", false},
                 {"healed", 100, BattleKind::Street, "1101000", false},
                 {"dead in the tower", 0, BattleKind::Tower, "1101000", false},
                 {"dead in the arena", 0, BattleKind::Arena, "1101000", false}};
    // Makes the full maximum 100, so that the HP in the table read as percent. What AllMaxHp()
    // adds to MaxHp is taken off: with 130 in all and 120 of its own, MaxHp becomes 90.
    role(2).MaxHp = 100 - (role(2).AllMaxHp() - role(2).MaxHp);
    ASSERT_EQ(role(2).AllMaxHp(), 100);
    for (const Case& c : cases) {
        Common::fight.kind = c.kind;
        role(2).setNowHp(c.hp);
        hud().changeHpMp();
        step(0.25);
        EXPECT_EQ(shown(), c.shown) << c.name;
        EXPECT_EQ(part(Center)->alpha() < 1, c.blinks) << c.name;
    }
    Common::fight = {};
    role(2).setNowHp(20);
    role(3).setNowHp(0);
    role(1).BuffList = Value::list({1, 4, 7});
    hud().changeRoleInfo();
    hud().jobs->gauge.initSpBg(4000, 8000);
    hud().jobs->gauge.changeSp(900);
    hud().getExpMovie(1280);
    hud().changeHpMp();
    step(0.25);
    look("hud_battle");

    role(1).Position = 2;
    role(2).Position = 1;
    hud().changeRoleInfo();
    EXPECT_EQ(shown(), "1001000") << "the leader comes first, wherever the others are";
    EXPECT_EQ(static_cast<MyImage*>(hud()._bigHeadPic.get())->data.toInt(), 1);
}

TEST_F(MainHud, restoresTheOwnTeamAfterTheFight)
{
    enterTown();
    // NowHp is only 1 of 500 here, yet a lent fighter has to start with full HP, which the "lent
    // fighters" row checks.
    auto fighter = [](int roleId, int position) {
        return Value::record({{"RoleId", roleId},
                              {"MaxHp", 500},
                              {"MaxMp", 50},
                              {"Position", position},
                              {"Lv", 40},
                              {"NowMp", 20},
                              {"NowHp", 1}});
    };
    // The reset returns to the team before the first change: after {3} and then {2, 0, 1} it
    // yields "1* 2 3 " and not "3* ". The star moves with the lead: 3 and 1 trade places, and when
    // 1 then replaces 3, hero 3 drops out.
    struct {
        const char* name;
        std::function<void()> change;
        const char* lineup;
    } cases[] = {
        {"too many",
         [&] {
             hud().jobs->lineup.changeTeamInfo({1, 2, 3, 4});
         },
         "1* 2 3 "},
        {"nothing saved", [&] { hud().jobs->lineup.changeBattleReset(); }, "1* 2 3 "},
        {"one alone", [&] { hud().jobs->lineup.changeTeamInfo({3}); }, "3* "},
        {"two, and a gap",
         [&] {
             // A 0 names nobody. The string can't show the gap, since lineup() skips empty places.
             hud().jobs->lineup.changeTeamInfo({2, 0, 1});
         },
         "2* 1 "},
        {"the first saved comes back", [&] { hud().jobs->lineup.changeBattleReset(); }, "1* 2 3 "},
        {"another leader", [&] { hud().jobs->lineup.changeLeader(3, 1); }, "3* 2 1 "},
        {"the lead goes back", [&] { hud().jobs->lineup.changePartner(1, 3); }, "1* 2 "},
        {"two leaders", [&] { role(2).IsHead = true, hud().changeHpMp(); }, "1* 2 "},
        {"lent fighters",
         [&] {
             // The copy must be taken before the lent data comes in, as hero 2 is both owned and
             // lent; reSetAllRole in the next row brings the own values back. Hero 9 does not
             // join, although place 3 was asked for.
             hud().jobs->lineup.backUpAllRole();
             for (int place : {1, 2}) hud().jobs->lineup.refreshTempData(fighter(place == 1 ? 5 : 2, place));
             hud().jobs->lineup.refreshTempData(fighter(9, 3));
             hud().changeRoleInfo();
             EXPECT_EQ(role(2).NowHp(), role(2).AllMaxHp());
             EXPECT_EQ(role(2).Lv + role(2).EquipHp, 40);
             EXPECT_TRUE(hud().isThisLv(40)) << "their combo points count";
         },
         "5* 2 "},
        {"own strength", [&] { hud().jobs->lineup.reSetAllRole(); }, "1* 2 "},
    };
    // Read before the loop, while hero 2 still has its own strength; the rows only run below.
    int lv = role(2).Lv, hp = role(2).AllMaxHp();
    for (const auto& [name, change, expected] : cases) {
        change();
        EXPECT_EQ(lineup(), expected) << name;
    }
    EXPECT_EQ(role(2).Lv, lv);
    EXPECT_EQ(role(2).AllMaxHp(), hp);
    EXPECT_FALSE(hud().isHaveRole(5));
    EXPECT_TRUE(hud().isBattle(2, 2));
    EXPECT_FALSE(hud().isBattle(1, 1)) << "leads";
}

TEST_F(MainHud, countsComboPoints)
{
    enterTown();
    openEmptyFight();
    Common::fight.kind = BattleKind::Arena;
    battle()._pvpBox->setVisible(true);
    battle()._pvpPower->show({});
    // One level short: raising hero 3 alone to 17 is enough for points to count.
    for (int id : {1, 2, 3, 4}) role(id).Lv = 16;
    struct {
        const char* name;
        std::function<void()> change;
        // A light takes 2000 points, and the bar, 49 wide, shows the rest. 5000 is two lights and
        // 1000 over, half a bar, 24.5. At 6000 the bar is full, but the third light comes only
        // with 6001. With false as second argument 8200 keeps three lights, and the 2200 above
        // them still give no more than 49.
        int sp, lit;
        double bar;
        const char* fires;
    } cases[] = {
        {"two of four", [&] { hud().jobs->gauge.initSpBg(4000, 8000); }, 4000, 2, 0, "1100"},
        {"too young", [&] { hud().jobs->gauge.changeSp(1000); }, 4000, 2, 0, "1100"},
        {"grown", [&] { role(3).Lv = 17, hud().jobs->gauge.changeSp(1000); }, 5000, 2, 24.5, "1100"},
        {"not quite", [&] { hud().jobs->gauge.changeSp(1000); }, 6000, 2, 49, "1100"},
        {"a third", [&] { hud().jobs->gauge.changeSp(1); }, 6001, 3, 0, "1110"},
        {"what was over", [&] { hud().jobs->gauge.changeSp(999); }, 7000, 3, 24.5, "1110"},
        {"lights nothing", [&] { hud().jobs->gauge.changeSp(1200, false); }, 8200, 3, 49, "1110"},
        {"spent", [&] { hud().jobs->gauge.useSp(); }, 6200, 2, 49, "1100"},
        {"spent in a tutorial", [&] { Common::getNewGuideSkillArr = Value::list({1}), hud().jobs->gauge.useSp(); },
         6200, 2, 49, "1100"},
        {"the next fight", [&] { hud().jobs->gauge.initSpBg(2000, 4000); }, 2000, 1, 49, "1000"},
        {"a point alone", [&] { hud().jobs->gauge.initSpBg(0, 2000); }, 0, 0, 49, "0000"},
        {"and a second one", [&] { hud().jobs->gauge.initSpBg(0, 4000); }, 0, 0, 49, "0000"},
    };
    // useSp takes 2000 points and one light, from 8200 to 6200, but nothing while
    // getNewGuideSkillArr holds an entry. initSpBg sets points and lights and leaves the bar as it
    // was, hence the 49 in the last rows.
    for (const auto& [name, change, sp, lit, bar, fires] : cases) {
        change();
        std::string burning;
        for (int slot = 0; slot < 4; ++slot) burning += part(Leader)->child(fmt::format("fire{}", slot)) ? '1' : '0';
        EXPECT_EQ(burning, fires) << name;
        EXPECT_EQ(Common::batterSp, sp) << name;
        EXPECT_EQ(Common::nowBatter, lit) << name;
        EXPECT_EQ(part(Leader)->childAt(4)->width(), bar) << name;
        EXPECT_NEAR(battle()._pvpPower->width(), bar * 58 / 49, 0.1) << name << ", above the duel";
    }
    EXPECT_EQ(part(Leader)->child("balckPoint0")->y(), part(Leader)->child("balckPoint1")->y()) << "side by side";
    // 2000000000 / 2000 would be a million points; the count stops at 6.
    hud().jobs->gauge.initSpBg(2000, 2000000000);
    EXPECT_EQ(Common::maxBatter, 6) << "no more than a frame holds";
    push(20000, Value::record({{"NowMaxSp", 0}}));
    hud().jobs->gauge.initSpBg(4000, 8000);
    EXPECT_EQ(Common::maxBatter, 0) << "values of the server can't cause a division by zero";
}

TEST_F(MainHud, walksTheLeaderThroughTheTown)
{
    enterTown();
    HeroClip& walker = *city()._myHero->_hero;
    drag({500, 300}, {520, 300});
    EXPECT_EQ(hud()._joystick->alpha(), 1);
    EXPECT_TRUE(hud()._rightBt->isTouch);
    EXPECT_EQ(walker._order, 2);
    // 100 to the left of where the finger came down, so the direction flips without a new touch.
    touch(TouchPhase::Moved, onStage({400, 300}));
    EXPECT_TRUE(hud()._leftBt->isTouch && !hud()._rightBt->isTouch);
    step(0.5);
    release();
    EXPECT_FALSE(hud()._leftBt->isTouch);
    EXPECT_EQ(walker._order, 1);
    EXPECT_EQ(hud()._joystick->alpha(), 0);

    drag({300, 300}, {330, 300});
    touch(TouchPhase::Began, onStage({300, 200}), 2);
    EXPECT_TRUE(hud()._rightBt->isTouch) << "a second finger changes nothing";
    release();
    // The first finger is gone by now. Finger 2 came down while the stick was held and must not
    // inherit it.
    touch(TouchPhase::Moved, onStage({100, 200}), 2);
    EXPECT_FALSE(hud()._leftBt->isTouch) << "nor if it stays on the screen";
    touch(TouchPhase::Ended, onStage({100, 200}), 2);

    drag({300, 300}, {330, 300});
    touch(TouchPhase::Began, onStage({330, 300}), 2); // on the stick itself
    EXPECT_TRUE(hud()._rightBt->isTouch);
    release();
    touch(TouchPhase::Moved, onStage({270, 300}), 2);
    touch(TouchPhase::Ended, onStage({270, 300}), 2);
    EXPECT_FALSE(hud()._leftBt->isTouch) << "nobody holds the stick any more";

    drag({500, 150}, {530, 150});
    EXPECT_EQ(hud()._joystick->alpha(), 0) << "too high";
    release();
    main->jobs->scenes.addTowerMovie();
    drag({500, 300}, {530, 300});
    EXPECT_FALSE(hud()._rightBt->isTouch) << "a scene loads";
    release();
    // Taken down again so that the next check rests on the guide alone.
    main->jobs->scenes.removeWinMovie();
    Common::newGuideSortId = 1;
    drag({500, 300}, {530, 300});
    EXPECT_FALSE(hud()._rightBt->isTouch) << "the guide holds it";
    release();
}

TEST_F(MainHud, healsRevivesAndChangesTheLeaderInAFight)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    battle()._holds.insert(battle::Hold::Lesson); // only the player acts
    HeroClip &mage = *fighter(HeroClass::Mage), &archer = *fighter(HeroClass::Archer);
    mage.setNowHp(mage.maxHp / 2);
    archer.setNowHp(0);
    battle().jobs->deaths.killArmy(battle()._enemyArmyArr.first(), &archer);
    // The empty answer revives nobody: RightRevive is still visible after the row "revive", and
    // the row "a dead one" needs it there.
    server->reply(10298, {});
    hud().changeHpMp();
    settle();
    Node *leaderHead = hud()._bigHeadPic, *centerHead = part(Center)->childAt(1);
    // A tap on the leader opens the choice, shown by the two arrows. A touch elsewhere or on a
    // dead partner closes it without a request; a tap on a living one passes the lead. While
    // Common::series is Elite it does not open.
    struct {
        const char* name;
        std::function<void()> touch;
        const char *asked, *shown;
    } cases[] = {
        {"potion", [&] { tap(centerHead); }, "10256 ", "1101100"},
        {"revive", [&] { tap(part(RightRevive)->childAt(0)); }, "10298 ", "1101100"},
        {"choice", [&] { tap(leaderHead); }, "", "1101111"},
        {"elsewhere",
         [&] {
             touch(TouchPhase::Began, onStage({800, 300})), release();
         },
         "", "1101100"},
        {"choice again", [&] { tap(leaderHead); }, "", "1101111"},
        {"a dead one", [&] { tap(part(RightRevive)->childAt(0)); }, "", "1101100"},
        {"refused", [&] { Common::series = Series::Elite, tap(leaderHead), Common::series = Series::None; }, "",
         "1101100"},
        {"choice at last", [&] { tap(leaderHead); }, "", "1101111"},
        {"the partner", [&] { tap(centerHead); }, "", "1101000"},
    };
    for (const auto& [name, touch, asked, expected] : cases) {
        server->clearRequests();
        touch();
        settle();
        // this-> is needed because the row's own field hides the method. In the same way touch()
        // above runs the row's function, not the fixture's.
        EXPECT_EQ(this->asked(), asked) << name;
        EXPECT_EQ(shown(), expected) << name;
    }
    EXPECT_EQ(leader()._roleId, 2);

    // The mage aims at the next one on the side to which the stick is pushed.
    const HeroClip& foe = *battle()._enemyArmyArr.last();
    leader()._target = battle()._enemyArmyArr.last();
    leader()._actionType = ActionType::Wait2;
    drag({500, 300}, {500, 300}), release();
    EXPECT_TRUE(leader()._target == &foe) << "out of reach";
    drag({300, 300}, {260, 300}), release();
    EXPECT_LT(leader()._target->x(), foe.x());
    EXPECT_EQ(lineup(), "2* 1 3 ");

    // Finger 2 rests on the centre partner's head. Lifting it must not stop the stick, which
    // belongs to the other finger.
    touch(TouchPhase::Began, centerHead->toScreen({9, 9}), 2);
    drag({300, 300}, {260, 300}); // the thumb comes while another finger is still healing
    touch(TouchPhase::Ended, {}, 2);
    EXPECT_TRUE(hud()._leftBt->isTouch);
    EXPECT_EQ(hud()._joystick->alpha(), 1);
    release();
    EXPECT_FALSE(hud()._leftBt->isTouch);
}

TEST_F(MainHud, newsComeInOrderOfPriority)
{
    enterTown();
    auto& bar = Notification::getInstance();
    // News made by the server itself have priority 2.
    for (const char* news : {"3|云游少侠夺得青云剑|x", "1|丁", "-5|甲", "0|乙", "0|丙", "4", "4|"}) push(20100, news);
    auto* track = static_cast<Container*>(bar.childAt(1));
    step(3);
    look("news");
    EXPECT_EQ(track->count(), 1) << "the next one keeps its distance";
    std::string seen;
    // Samples every 0.1 seconds until the bar hides. While the track is empty the last entry still
    // counts as the newest, so nothing is noted twice.
    for (Node* last = nullptr; bar.visible(); step(0.1)) {
        Node* newest = track->count() ? track->childAt(track->count() - 1) : last;
        if (newest == last) continue;
        last = newest;
        seen += static_cast<TextNode*>(newest)->text() + " ";
    }
    // Lower numbers go first, equal ones in order of arrival. The news with 3 leads because it
    // came when nothing else was waiting. Only the beginning is compared, which leaves open what
    // "4" and "4|" add.
    EXPECT_TRUE(seen.starts_with("云游少侠夺得青云剑 甲 乙 丙 丁 ")) << seen;

    push(20100, "1|甲");
    push(20100, "1|乙");
    step(1);
    // One long step has to finish both pieces of news.
    bar.advance(60);
    EXPECT_EQ(track->count(), 0);
}

TEST_F(MainHud, feedbackIsSent)
{
    enterTown();
    openSettingWindow();
    settle();
    tap("questionBt");
    step(0.5);
    look("feedback");
    auto* words = static_cast<TextInput*>(find("enterQuestionWord"));
    std::string long100;
    for (int i = 0; i < 100; ++i) long100 += "好";
    // The empty text and the one of 100 characters must not be sent; if one were, the comparison
    // below would fail. The third goes out with | changed to the full-width ｜ and two stars for
    // each of the last three words.
    for (const std::string& text : {std::string(), long100, std::string("很好|外挂 代练 外挂")}) {
        server->clearRequests();
        words->setFocus();
        words->setText(text);
        tap("enterQuestionBt");
        if (server->requests().empty()) continue;
        EXPECT_EQ(server->requests()[0].text(), "20094 很好｜** ** **");
    }
    // Without this the test would also pass if nothing were ever sent.
    EXPECT_FALSE(server->requests().empty());
    step(0.6); // the box fades away
    tap("accountSwitchBt");
    step(0.1);
    EXPECT_TRUE(Common::loginWin);
}

/// The next start of the program, run by the test below.
TEST_F(MainHud, DISABLED_findsItsSettings)
{
    // The DISABLED_ prefix keeps this out of a normal run; nextRun starts it on the storage that
    // the test below has filled.
    enterTown();
    EXPECT_EQ(settings(), "101");
}

TEST_F(MainHud, worksFromTheStartToASecondLogin)
{
    look("road_1_start");
    ASSERT_TRUE(Common::loginWin);
    enterTown();
    EXPECT_EQ(lineup(), "1* 2 3 ");
    for (int roleId : {1, 2, 3}) EXPECT_EQ(role(roleId).NowHp(), role(roleId).AllMaxHp());

    openEmptyFight();
    role(2).setNowHp(role(2).AllMaxHp() / 5);
    role(3).setNowHp(0);
    hud().changeHpMp();
    step(0.25);
    EXPECT_EQ(shown(), "1101100") << "the dead partner can be revived";
    EXPECT_LT(part(Center)->alpha(), 1) << "the weak one blinks";
    look("road_2_fight");
    Common::battleWin->closeWin();
    main->jobs->scenes.openCity();
    ASSERT_TRUE(wait([&] { return city()._myHero && !main->_mask; }));

    EXPECT_EQ(settings(), "000");
    // Sound is tapped twice and so ends unpressed: "000" becomes "101", which both the next start
    // and the second login have to find.
    for (const char* button : {"muiseBt", "soundBt", "hiddenPlayerBt", "soundBt"}) tap(button);
    look("road_3_settings");
    tap("closeBt");
    EXPECT_FALSE(Common::settingWin);
    nextRun("findsItsSettings", folder.storage());

    push(10099, -11); // somebody else signed in
    step(0.1);
    look("road_4_kick");
    tap("confirm");
    ASSERT_TRUE(Common::loginWin);
    enterTown();
    EXPECT_EQ(Common::userName, "云游少侠");
    // Hero 3 was left with 0 HP in the fight; the second login must not carry that over.
    EXPECT_EQ(role(3).NowHp(), role(3).AllMaxHp());
    EXPECT_EQ(settings(), "101");
}
