/*
 * Lets heroes fall in running fights and brings them back, one by one through sendreliveOneHero
 * and request 10298, or as a team through request 19004. Who has finished falling moves from
 * _myArmyArr to _myDeadArmy, and a revive may come before or after that. The heroes return with
 * the answer to the request or with a pushed 10290. Either way nobody may stand there twice, and
 * those who live keep their place and the lead.
 */
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "server/Features.h"
#include "windows/goods/Vip.h"
#include "wire/DataSendPack.h"

class Revives : public FightTest
{
protected:
    // Settles first, so that a request that was just sent has reached the server before it is
    // counted. The count runs on from earlier calls unless clearRequests is called.
    int requests(int code)
    {
        settle();
        return timesAsked(code);
    }
};

TEST_F(Revives, bringBackSingleHeroesThenTheWholeTeam)
{
    enterTown();
    enterStage();
    // Repeated until both partners are gone: they are kept at 1 health and unable to act, while
    // the leader is healed so that he outlives them.
    ASSERT_TRUE(wait([&] {
        for (int role : {2, 3})
            if (HeroClip* partner = fighter(role)) partner->setNowHp(1), partner->noActionTime(200);
        leader().setNowHp(leader().maxHp);
        return !fighter(2) && !fighter(3);
    }));
    step(3);                                          // until they have fallen and disappeared
    battle().jobs->revive.sendreliveOneHero(0, 0, 4); // isn't in this fight
    EXPECT_EQ(requests(10298), 0);
    ASSERT_EQ(battle()._myDeadArmy.size(), 2);
    // Which of the two falls first differs from fight to fight, so their roles are read from the
    // list.
    int first = battle()._myDeadArmy[0]["RoleId"].toInt(), last = battle()._myDeadArmy[1]["RoleId"].toInt();
    battle().jobs->revive.sendreliveOneHero(0, 0, last);
    battle().jobs->revive.sendreliveOneHero(0, 0, last);
    EXPECT_EQ(requests(10298), 1) << "he is being revived already";
    ASSERT_TRUE(fighter(last));
    EXPECT_EQ(fighter(last)->nowHp(), fighter(last)->maxHp);
    ASSERT_EQ(battle()._myDeadArmy.size(), 1);
    EXPECT_EQ(battle()._myDeadArmy[0]["RoleId"].toInt(), first) << "the other one is still dead";
    EXPECT_EQ(battle().itemReviveNum, 0);
    constexpr int kRightOffer = 4;
    EXPECT_FALSE(Common::mainUIWin->_mainBox->childAt(kRightOffer)->visible()) << "no other revive is offered either";
    battle().jobs->revive.sendreliveOneHero(1, 0, first);
    // The count is still that of the first revive, so this call sent nothing.
    EXPECT_EQ(requests(10298), 1) << "this fight allows only one";
    auto& portraits = Common::mainUIWin->jobs->portraits;
    // The one who is still dead may have either of the small portraits.
    Node* dead = (portraits.center.headPic->data == first ? portraits.center : portraits.right).headPic;
    for (const char* when : {"in the fight", "while a leader is chosen"}) {
        // Older notices are removed, so a count of 1 is the answer to this tap. The tap on the big
        // portrait at the end of the first pass starts the choice of a leader, in which the second
        // pass repeats the check.
        main->root()->notices->removeAll(true);
        tap(dead);
        EXPECT_EQ(main->root()->notices->count(), 1) << "he says why nothing happens " << when;
        tap(Common::mainUIWin->_bigHeadPic);
    }
    tap(Common::mainUIWin->_bigHeadPic);

    // He gets a place that is easy to recognise. If the revive of the team set everybody up anew,
    // he would be back at his start.
    fighter(last)->setX(600);
    battle().reliveSort = 1;
    DataSendPack::SendData(19004);
    settle();
    EXPECT_NEAR(fighter(last)->x(), 600, 60) << "he lived, and stays where he was";
    EXPECT_EQ(battle()._myArmyArr.size(), 3);
    for (int role : {1, 2, 3}) EXPECT_EQ(fighter(role)->nowHp(), fighter(role)->maxHp) << role;
    EXPECT_EQ(leader()._roleId, 1);
    look("revived");
}

TEST_F(Revives, bringBackAHeroWhoStillFalls)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    kill(*battle()._enemyArmyArr.first(), *fighter(2));
    // Asked for at once, while he is still falling and not yet in _myDeadArmy.
    battle().jobs->revive.sendreliveOneHero(0, 0, 2);
    EXPECT_EQ(requests(10298), 1);
    // Two seconds are enough for the fall to end. It must not carry off the hero who has been
    // revived meanwhile.
    step(2);
    EXPECT_TRUE(fighter(2));
    EXPECT_EQ(battle()._myArmyArr.size(), 3);
    EXPECT_TRUE(battle()._myDeadArmy.empty());
}

TEST_F(Revives, bringBackAHeroOnceIfTheNextWaveListsHim)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    // The :: is needed, since the fixture has a find of its own that hides the free function.
    Value fallen = Value::list({::find(ownFighters(*server), "RoleId", 2)});
    kill(*battle()._enemyArmyArr.first(), *fighter(2));
    server->reply(10298, 1);
    battle().jobs->revive.sendreliveOneHero(0, 0, 2);
    settle();
    // The wave lists him before the push does, so he arrives twice and may be set up once.
    sendWave(*server, 1);
    settle(), step(0.1);
    push(10290, fallen);
    EXPECT_EQ(battle()._myArmyArr.count([](const HeroClip& army) { return army._roleId == 2; }), 1);
    EXPECT_EQ(fighter(2)->nowHp(), fighter(2)->maxHp);
}

/// Also where the guild's heroes fight, and the server isn't told of a new leader.
TEST_F(Revives, dontGiveTheLeadBackToARevivedHero)
{
    enterTown();
    joinGuild(*server, guilds(*server)[0]);
    settle();
    openFight(BattleKind::ExpRaid);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    Ref<HeroClip> before = &leader();
    int role = before->_roleId;
    // Takes anyone but the present leader: the second hero if the first one leads, otherwise the
    // first.
    battle().jobs->partners.changeLeader(role == 1 ? 2 : 1);
    Ref<HeroClip> now = &leader();
    ASSERT_NE(now, before);
    kill(*battle()._enemyArmyArr.first(), *before);
    ASSERT_TRUE(wait([&] { return !fighter(role); }));
    step(1);
    battle().jobs->revive.sendreliveOneHero(1, 0, role);
    settle();
    ASSERT_TRUE(fighter(role));
    // The same fighter must still lead, so the objects are compared and not just the roles.
    EXPECT_EQ(&leader(), now.get());
    EXPECT_FALSE(fighter(role)->_isLeader);
}

/// The leader dies before the answer to his potion comes.
TEST_F(Revives, theBarOfADeadLeaderStaysEmpty)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    Ref<HeroClip> fallen = &leader();
    fallen->setNowHp(fallen->maxHp / 2);
    server->clearRequests();
    // Nothing settles between the potion and the blow, so the answer finds him dead. It comes when
    // requests settles below, and his bar must not rise then.
    battle().useHpItem();
    kill(*battle()._enemyArmyArr.first(), *fallen);
    ASSERT_TRUE(fallen->_isDead);
    EXPECT_EQ(requests(10256), 1);
    EXPECT_EQ(heroOf(fallen->_roleId)->NowHp(), 0);
}

/// Some servers send only the fallen heroes, others the whole team.
TEST_F(Revives, leaveLivingPartnersWhereTheyAre)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    Value fallen = Value::list({::find(ownFighters(*server), "RoleId", leader()._roleId)});
    kill(*battle()._enemyArmyArr.first(), leader());
    ASSERT_TRUE(wait([&] { return isShown("addHp"); }));
    step(1);
    // Kept to show later that he is the same object, healed where he stood and not replaced by a
    // new one.
    Ref<HeroClip> partner = fighter(2);
    ASSERT_TRUE(partner);
    // The request itself stays unanswered; the push that follows brings the fallen leader alone.
    server->reply(19004, Value());
    tap("addHp");
    push(10290, fallen);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    EXPECT_EQ(battle()._myArmyArr.size(), 3);
    EXPECT_EQ(fighter(2), partner.get());
    EXPECT_EQ(partner->nowHp(), partner->maxHp);
}

TEST_F(Revives, comeAlsoIfThePlayerPressesLeaveBeforeTheAnswer)
{
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] {
        for (HeroClip* army : battle()._myArmyArr) army->setNowHp(1), army->noActionTime(200);
        return isShown("addHp");
    }));
    step(1);
    int had = Common::money;
    // The answer takes a second, so the tap on closeBt is sure to come before it. The revive is
    // paid for by then and has to win.
    server->delay(1s);
    for (const char* button : {"addHp", "closeBt"}) tap(button);
    ASSERT_TRUE(wait([&] { return isOn(); })) << "he has paid " << had - Common::money;
    EXPECT_EQ(battle()._myArmyArr.size(), 3);
    EXPECT_LT(Common::money, had);
}

/// Who can't pay for it is led there, although there is no town meanwhile.
TEST_F(Revives, openTheShop)
{
    enterTown();
    enterStage();
    // Without money or a VIP level the revive can't be paid, so addHp opens the list whose first
    // row leads on to the shop.
    Common::money = Common::vipLv = 0;
    kill(*battle()._enemyArmyArr.first(), leader());
    ASSERT_TRUE(wait([&] { return isShown("addHp"); }));
    open([&] { tap("addHp"); });
    open([&] { tap(static_cast<Container*>(static_cast<List*>(find("list_guideList"))->row(0))->child("goBt")); });
    tap("btn_payMoneyBt");
    settle();
    ASSERT_TRUE(Common::vipWin);
    Common::vipWin.window()->closeWin();
    // The first tap opened the shop above the fight. This one, after it was closed, leads back to
    // the street.
    tap("btn_payMoneyBt");
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    EXPECT_FALSE(isShown("giftBt")) << "he has taken the gift";
}
