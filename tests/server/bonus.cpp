/*
 * Checks by numbered requests that gems, cards, pets and power upgrades change a player's values
 * by the expected amounts. Each test starts signed in, sends requests through the helpers of the
 * base fixture and compares the reply, or the captain's totals, with values read beforehand.
 * Requests change the player's stored state, so later checks in a test build on earlier ones and
 * their order matters. Tests with delayed cards hold the clock and move it on themselves.
 */
#include "Caller.h"

#include "platform/time/Clock.h"
#include "platform/time/Loop.h"
#include "server/Features.h"

namespace
{

struct Bonus : Caller {
    // The base set-up has to run first, because signing in and the helpers use the server it
    // prepares.
    void SetUp() override
    {
        Caller::SetUp();
        signIn();
    }
    /// The captain's value of this stat.
    int of(const char* stat) { return total(*server, captain(*server), stat); }
};

} // namespace

TEST_F(Bonus, aGemAddsExactlyWhatItsTextSays)
{
    constexpr int kDagger = 1512, kGem = 541;
    auto effect = [&](const Value& item) { return shown(*server, item)["EffList"][1]["EffNum"].toInt(); };
    for (int lv = 0; lv <= 60; ++lv) {
        // The gem goes into a copy, so item stays without one and the difference between the two
        // is the gem's share alone. Running through levels 0 to 60 shows that strengthening does
        // not alter that share.
        Value item = Value::record({{"GoodsId", kDagger}, {"StrengthenLv", lv}}), set = item.copy();
        set.set(kGemSlots[0], Value::record({{"GoodsId", kGem}}));
        EXPECT_EQ(effect(set) - effect(item), 120) << lv;
    }
}

TEST_F(Bonus, theTowerHoldsGemsForBothPlacesOfEachPiece)
{
    Value gems = Value::list();
    // Gathers the effects of all goods on floors 1 to 30 first, since a matching gem may lie on
    // any floor.
    for (int floor = 1; floor <= 30; ++floor)
        for (const Value& goods : floorGoods(*server, kTowerChapter, floor)) gems.push(goods["EffId"]);
    for (const Value& hero : server->player["RoleList"])
        for (const Value& worn : hero["Equips"]) {
            const Value item = shown(*server, worn);
            for (int i : {0, 1})
                EXPECT_GE(gems.indexOf(item["EffList"][i]["EffId"]), 0) << item["Name"].text() << " place " << i + 1;
        }
}

TEST_F(Bonus, cardsCountWhileTheyAreInTheirSlots)
{
    EXPECT_EQ(server->player["CardHp"].toInt(), 120);
    EXPECT_EQ(ask(11807, "808|0", 11807).toInt(), -2) << "the same property twice";
    EXPECT_EQ(ask(11807, "803|0", 11807).toInt(), -3) << "no slot is left";
    // Read before the swap below, which must cost the captain exactly the 120 that CardHp showed
    // at the start.
    int hp = of("Hp");
    EXPECT_EQ(ask(11807, "803|801", 11808)["CardList"].size(), 2);
    EXPECT_EQ(of("Hp"), hp - 120);
    Value card = ask(11804, "5", 11808)["CardList"][0];
    EXPECT_EQ(card["Lv"].toInt(), 3) << "from its stored experience";
    EXPECT_EQ(ask(11809, "801", 11809).toInt(), -1);
}

TEST_F(Bonus, askedPlayersSendCards)
{
    Clock::hold();
    Value others = ask(11802, "", 11802)["UserList"];
    EXPECT_EQ(others.size(), 5);
    std::string id = others[0]["Id"].toText();
    // Sent without waiting for an answer: the card comes later, and the repeated request must be
    // refused while it is still due.
    send(11803, id);
    EXPECT_EQ(ask(11803, id, 11803).toInt(), -1) << "once each";
    // The held clock moves only here, by nine seconds in milliseconds. Loop::run then carries out
    // what has become due, so the step must come first and the card can be read after both.
    Clock::step(9000);
    Loop::run();
    EXPECT_EQ(next(11808)["CardList"].size(), 1);
    EXPECT_EQ(ask(11805, "0|1", 11805).toInt(), -2);
    EXPECT_FALSE(ask(11805, "0|0", 11802)["UserList"][0]["IsUse"].toBool());
    Clock::release();
}

TEST_F(Bonus, aCardArrivesAlthoughThePlayerHasLeft)
{
    Clock::hold();
    std::string id = ask(11802, "", 11802)["UserList"][0]["Id"].toText();
    // Counts 100 for each card plus its experience, so the sum grows whether the gift arrives as a
    // new card or as experience. Two cards with 0 and 30 give 230.
    auto worth = [&] {
        int sum = 0;
        for (const Value& card : featureState(*server, "Cards")) sum += 100 + card["UseExp"].toInt();
        return sum;
    };
    int before = worth();
    send(11803, id);
    ask(11800, "", 11800);
    // Another player is the current one when the card falls due. The first is brought back before
    // worth() runs again, because it reads the cards of whoever is playing.
    server->play("somebody else");
    Clock::step(9000);
    Loop::run();
    server->play("player");
    ask(11800, "", 11808);
    EXPECT_GT(worth(), before);
    Clock::release();
}

TEST_F(Bonus, tenLoosePagesMakeACard)
{
    constexpr int kPage = 301;
    featureState(*server, "Cards").clear();
    // Tops the pages up to 19 whatever the player had: with 4 owned, 15 are added. One card then
    // uses ten and leaves 9, too few for a second.
    gain(*server, Value::record({{"goods", kPage}, {"Num", 19 - owned(*server, kPage)}}));
    EXPECT_EQ(ask(11800, "", 11808)["CardList"].size(), 1);
    EXPECT_EQ(owned(*server, kPage), 9);
}

TEST_F(Bonus, petsGrowAndFollow)
{
    int hp = of("Hp");
    EXPECT_EQ(ask(13801, "91", 13801)["NextLv"].toInt(), 5);
    for (int i = 0; i < 4; ++i) EXPECT_GT(ask(13802, "91|0", 13802).toInt(), 0);
    EXPECT_GT(of("Hp"), hp);
    EXPECT_EQ(ask(13804, "91", 13804).toInt(), -1) << "too young";
    EXPECT_EQ(ask(13806, "91", 13806).toInt(), -1);
    EXPECT_TRUE(find(ask(13806, "92", 10600), "PetSortId", 2).isRecord()) << "in the street";
    EXPECT_EQ(petFighter(*server)["RoleId"].toInt(), 702) << "and in the next fight";
    // With the captain at 10, a pet at 29 is held back by him. At 30 both limits apply, and the -5
    // shows that the highest level is the one reported.
    setLevel(*server, captain(*server), 10);
    for (auto [lv, status] : {std::pair(29, -4), {30, -5}}) { // waits for its captain; at its highest level
        find(featureState(*server, "Pets"), "Id", 91).set("Lv", lv);
        EXPECT_EQ(ask(13802, "91|0", 13802).toInt(), status) << lv;
    }
}

TEST_F(Bonus, powersAreUpgradedForTheirPrice)
{
    int hp = of("Hp"), atk = of("Atk");
    Value array = ask(13401, "1", 13400)[0];
    EXPECT_EQ(array["Lv"].toInt(), 2);
    EXPECT_TRUE(ask(13401, "1", 20001).isText()) << "its bar is empty now";
    EXPECT_EQ(ask(13402, "3", 13402).toInt(), 0);
    EXPECT_EQ(ask(13402, "5", 13402).toInt(), -1) << "no such hero";
    EXPECT_EQ(of("Hp"), hp + 200);
    EXPECT_EQ(of("Atk"), atk + 20);

    EXPECT_EQ(ask(12300, "3", 12300)["NowEffNum"].text(), "200%") << "critical hits need no guardian";
    EXPECT_EQ(ask(12301, "3|0|0", 12300)["NowEffNum"].text(), "205%");
    EXPECT_EQ(ask(12301, "4|0|0", 12301).toInt(), -4) << "costs more than there is";
    // With a last field of 1 the request only names the price. The upgrade is still open
    // afterwards, so the same fields ending in 0 succeed once and then give -2.
    EXPECT_GT(ask(12301, "4|1|1", 12301).toInt(), 0) << "the price";
    EXPECT_EQ(ask(12301, "4|1|0", 12300)["NextEffNum"].text(), "");
    EXPECT_EQ(ask(12301, "4|1|0", 12301).toInt(), -2);

    EXPECT_EQ(ask(12102, "2|0", 12101)["AddNum"].toInt(), 120);
    // Still measured from the value at the top of the test: 200 came before the earlier check, and
    // 40 have been added since.
    EXPECT_EQ(of("Hp"), hp + 240);
}
