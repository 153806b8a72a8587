/*
 * Buys, dresses, brews and draws as a player who has signed in, and compares the prices and goods
 * with what he owned before. A good answer is an id, a 0 or a list of prizes, a refusal is a
 * negative number. Tests that depend on daily stock or free turns hold the clock themselves, since
 * the fixture leaves it running.
 */
#include "Caller.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

struct Shops : Caller {
    void SetUp() override
    {
        Caller::SetUp();
        signIn();
    }
    int money(const char* purse) { return server->player[purse].toInt(); }
};

} // namespace

TEST_F(Shops, sellAndRestock)
{
    Clock::hold();
    EXPECT_EQ(ask(10805, "", 10805).size(), 2);
    int gold = money("GameMoney"), potions = owned(*server, 28);
    // Five potions cost 300 gold, 60 each, and the answer repeats the id of the article.
    EXPECT_EQ(ask(10803, "1|5", 10803).toInt(), 1);
    EXPECT_EQ(gold - money("GameMoney"), 300);
    EXPECT_EQ(owned(*server, 28), potions + 5);
    EXPECT_EQ(ask(10803, "1|0", 10803).toInt(), -4);
    EXPECT_EQ(ask(10803, "99|1", 10803).toInt(), -1);
    // One of each of the six articles empties the shop, which fills it again at once. Article 11
    // can then be bought one more time, and after that only on the next day.
    for (int id = 11; id <= 16; ++id) EXPECT_EQ(ask(10803, std::to_string(id) + "|1", 10803).toInt(), id);
    EXPECT_EQ(ask(10800, "2", 10800)["GoodsList"][0]["Num"].toInt(), 10) << "restocked when all are gone";
    EXPECT_EQ(ask(10803, "11|1", 10803).toInt(), 11);
    EXPECT_EQ(ask(10803, "11|1", 10803).toInt(), -1);
    Clock::step(24 * 3600e3);
    EXPECT_EQ(ask(10803, "11|1", 10803).toInt(), 11) << "and every day";
    Clock::release();
    server->player.set("Money", 3);
    EXPECT_EQ(ask(10803, "12|1", 10803).toInt(), -2);
    change(*server, {{"VipLv", 6}});
    EXPECT_EQ(ask(10805, "", 10805).size(), 4);
}

TEST_F(Shops, dressHeroesAndBrewThings)
{
    EXPECT_EQ(ask(12801, "3", 12801).toInt(), 0);
    EXPECT_EQ(heroOfClass(*server, 2)["FashionId"].toInt(), 2);
    EXPECT_EQ(ask(12801, "3", 12801).toInt(), -3);
    EXPECT_EQ(ask(12801, "2", 12801).toInt(), -2) << "only the treasure hunt has it";

    int made = owned(*server, 42), herbs = owned(*server, 32);
    EXPECT_EQ(ask(11002, "1|0", 11002).toInt(), 0);
    EXPECT_EQ(owned(*server, 42), made + 1);
    EXPECT_EQ(owned(*server, 32), herbs - 1);
    // The last field decides whether crystals may stand in: with 0 the brew is refused, with 1 it
    // costs 15 of them.
    EXPECT_EQ(ask(11002, "2|0", 11002).toInt(), -2);
    int crystals = money("Money");
    EXPECT_EQ(ask(11002, "2|1", 11002).toInt(), 0);
    EXPECT_EQ(crystals - money("Money"), 15);
}

TEST_F(Shops, spinAndHunt)
{
    Clock::hold();
    int crystals = money("Money"), gold = money("GameMoney");
    EXPECT_EQ(ask(12701, "1|1", 12701).size(), 1);
    EXPECT_EQ(ask(12701, "1|1", 12701).toInt(), -3) << "free once in eight hours";
    EXPECT_EQ(ask(12701, "10|0", 12701).size(), 10);
    EXPECT_EQ(ask(12701, "10|0", 12701).toInt(), -2);
    EXPECT_EQ(crystals - money("Money"), 90);
    // Eleven spins, one free and ten for 90 crystals, bring at least 1160 gold each, 12760 in all.
    EXPECT_GE(money("GameMoney"), gold + 11 * 1160);

    EXPECT_EQ(ask(14001, "1|1", 14002).size(), 1);
    int tickets = owned(*server, 55);
    EXPECT_EQ(ask(14001, "1|1", 14002).size(), 1) << "for a ticket";
    EXPECT_EQ(owned(*server, 55), tickets - 1);
    // Exactly enough for two draws of ten at 780, so a third is refused with -1.
    server->player.set("Money", 2 * 780);
    int great = 0;
    for (int i = 0; i < 2; ++i)
        for (const Value& prize : ask(14001, "10|0", 14002)) great += prize["PrizeRank"].toInt();
    EXPECT_GE(great, 1) << "ten stars bring one";
    EXPECT_EQ(ask(14001, "10|0", 14001).toInt(), -1);
    Clock::release();
}

TEST_F(Shops, whatThePlayerHasAlreadyIsDrawnAsCrystals)
{
    constexpr int kDraws = 20, kPrice = 780;
    for (int pet = 1; pet <= 5; ++pet) addPet(*server, pet);
    for (int role = 1; role <= 5; ++role) addOutfit(*server, role * 10 + 3);
    // The draws use up these 15600 crystals to the last one, so what is in the purse at the end
    // must be the crystals won.
    server->player.set("Money", kDraws * kPrice);
    int won = 0;
    for (int i = 0; i < kDraws; ++i)
        for (const Value& prize : ask(14001, "10|0", 14002)) {
            EXPECT_FALSE(prize.has("Pet") || prize.has("Outfit")) << prize["Name"].text();
            if (prize["GoodsId"].toInt() == GoodsId::Crystals) won += prize["Num"].toInt();
        }
    EXPECT_GT(won, 0);
    EXPECT_EQ(money("Money"), won);
}

TEST_F(Shops, aVipLevelAddsAsManySpinsAsItPromises)
{
    auto most = [&](int lv) {
        server->player.set("VipLv", lv);
        return ask(12700, "", 12700)["MaxNum"].toInt();
    };
    int plain = most(0);
    for (int lv : {1, 13}) {
        std::string promise =
            server->row("SELECT Info FROM vipfunction WHERE VipLv = :lv", {{"lv", lv}})["Info"].text();
        // The sign < after the number belongs to the search: without it, a promise of 10 would
        // also pass for 1.
        EXPECT_NE(promise.find(fmt::format("多转 <font color='#FFCC00'>{}<", most(lv) - plain)), promise.npos)
            << promise;
    }
}
