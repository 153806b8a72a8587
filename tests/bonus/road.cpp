/*
 * Strengthens the team in one window after the other and checks that client and server count the
 * same values. rise wraps each step: it opens the window from the town, performs the step,
 * compares both sides and closes the window again. The steps build on each other within one
 * session, so gold and goods are handed out before the steps that use them. At the end come the
 * pet that walks along, the data for the next fight, and a second sign-in that must not change
 * anything.
 */
#include "BonusTest.h"
#include "kestor/Jobs.h"

#include "city/TalkTip.h"
#include "data/RoleObj.h"
#include "server/State.h"
#include "windows/bonus/Feed.h"
#include "windows/bonus/Pet.h"

/// Everything that strengthens the team, as the client and the server count it.
class BonusRoad : public BonusTest
{
protected:
    // Place 1 of the list is the captain.
    static RoleObj& leader() { return *Common::roleInfoList[1]; }
    static std::vector<int> totals()
    {
        const RoleObj& hero = leader();
        return {hero.AllAtk(),  hero.AllMAtk(),  hero.AllDef(),  hero.AllMDef(),
                hero.AllCrit(), hero.AllMaxHp(), hero.AllMaxMp()};
    }
    // Compared element by element with totals(), so kStats has to name the same stats in the same
    // order.
    std::vector<int> totalsOfServer()
    {
        std::vector<int> totals;
        for (const char* stat : kStats) totals.push_back(total(*server, captain(*server), stat));
        return totals;
    }
    /// Does something in a window and checks that the team is stronger afterwards, by the same value on both sides.
    template <class Step> void rise(const char* what, const char* button, Step act)
    {
        tapInTown(button);
        // Read only once the window is open, so that the difference comes from the step alone.
        int power = Common::userPower;
        act();
        settle();
        EXPECT_GT(Common::userPower, power) << what;
        // A rise alone isn't enough: a client that adds a wrong bonus would get past the check
        // above.
        EXPECT_EQ(totals(), totalsOfServer()) << what;
        main->closeAllWinodws();
        if (Common::feedWin) Common::feedWin.window()->closeWin();
        step(0.5);
    }
    /// The last three buttons are in a box, which stays open.
    void tapInTown(const std::string& button)
    {
        bool isInBox = button == "magicBt" || button == "forceBt" || button == "feedBt";
        if (isInBox) {
            touch(TouchPhase::Began, onStage({400, 100}));
            touch(TouchPhase::Ended, onStage({400, 100}));
            tap("groupBt");
        }
        open([&] { tap(button); });
    }
    void chooseCard(int index)
    {
        auto& cards = *static_cast<List*>(find("cardList"));
        // Scrolls to the row first, since one further down would be out of reach of a tap.
        cards.setScrollY(cards.row(index)->y());
        step(0.1);
        tap(cards.row(index));
        settle();
        step(0.4);
    }
};

TEST_F(BonusRoad, leadsThroughAllWindowsIntoTheNextFight)
{
    enterTown();
    city().changeButton();
    step(1);
    // Client and server keep their own count of the gold, so both are set.
    server->player.set("GameMoney", 900000);
    Common::gameMoney = 900000;
    rise("a card's level", "cardBt", [this] {
        chooseCard(4); // has stored more than the next level needs
        tap("cardLvUpBt");
        step(0.6);
    });
    rise("a pet's level", "goToPet", [this] {
        press("btn_petLvUp");
        for (int i = 0; i < 4; ++i) press("btn_petLvUpBt");
    });
    // Comes after the pet's level and before its rank, which uses up these goods.
    gain(*server, server->goods(43, 30), Told::Silently);
    rise("a pet's rank", "goToPet", [this] {
        tap(static_cast<List*>(find("list_petHeadList"))->row(1));
        press("btn_petOrderGoods");
        press("btn_petAdvancedBt");
        step(0.3);
        look("pet-advanced");
    });
    rise("an array's breakthrough", "magicBt", [this] { press("btn_upMagicBt"); });
    rise("another array", "magicBt", [this] {
        press("img_nounlock2");
        answer("enterBt1");
    });
    rise("a guardian, for crystals", "forceBt", [this] {
        tap("forceImg4");
        settle();
        press("forceBt");
        press("payForBt");
        answer("enterBt2");
    });
    rise("growth", "feedBt", [this] { press("feedBt"); });

    open([] { openPetWindow(); });
    tap(static_cast<List*>(find("list_petHeadList"))->row(1));
    press("btn_petFightBt");
    main->closeAllWinodws();
    step(1);
    settle();

    // The pet in row 1, chosen above, is of kind 2. Town and server have to agree on it.
    EXPECT_EQ(city()._myPetTalk->petSortId(), 2) << "walks along";
    // Taken before signing out, because the values are built anew from the server's data
    // afterwards.
    std::vector<int> before = totals();
    int power = Common::userPower;
    EXPECT_EQ(petFighter(*server)["PetSortId"].toInt(), 2) << "goes into the next fight";
    EXPECT_EQ(fighter(*server, captain(*server))["MaxHp"].toInt(), leader().AllMaxHp());
    main->jobs->session.backLogin();
    step(0.1);
    settle();
    enterTown();
    EXPECT_EQ(totals(), before) << "after signing in again";
    EXPECT_EQ(Common::userPower, power);
}
