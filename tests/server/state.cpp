/*
 * Drives a game server the way a client does and checks its answers, its pushes and the player's
 * record. ask sends a request code with fields joined by "|" and returns the body of the reply
 * whose code is its third argument, while send only sends and next reads one more message. A Value
 * taken from server->player refers to the live record, so it shows later changes and can be set to
 * prepare a case. The steps of a test build on each other, so their order matters, and tests that
 * depend on time move a held clock.
 */
#include "Caller.h"
#include "server/Features.h"

#include "data/TaskSort.h"
#include "platform/io/Settings.h"
#include "platform/time/Clock.h"
#include "platform/time/Loop.h"

#include <climits>
#include <fmt/format.h>
#include <set>

TEST_F(Caller, gainsAndExpensesAreStored)
{
    Folder folder;
    server->storeAccountsIn(folder.path / "accounts");
    signIn();
    Value before = ask(10400, "3", 10400)[0];
    // Selling more than the stack holds is refused with -3 and takes nothing. Only the sale of 2
    // below may show in the stored account.
    EXPECT_EQ(ask(10403, before["UserBagId"].toText() + "|999", 10403).toInt(), -3);
    EXPECT_EQ(ask(10403, before["UserBagId"].toText() + "|2", 10403).toInt(), 0);
    // The account begins with 2000, so 2001 is one too many. The refused payment must take
    // nothing, or 1999 couldn't be paid afterwards and leave the 1 that is checked below.
    EXPECT_FALSE(spend(*server, "Money", 2001));
    EXPECT_TRUE(spend(*server, "Money", 1999));
    gainExp(*server, 7000); // the captain rises
    // INT_MAX is 2147483647, and adding it to a balance above zero would overflow an int. The sum
    // has to stop at 2000000000 instead.
    earn(*server, "ArenaDot", INT_MAX);
    server->save();

    // A second server on the same folder can know the changes only from the file, so what it
    // reports was really written by save() and read back.
    auto other = make<GameServer>(kPackage);
    other->storeAccountsIn(folder.path / "accounts");
    Value now = userInfo(*other);
    EXPECT_EQ(now["Money"].toInt(), 1);
    // The gold is the 200000 of the beginning plus the price of the two items sold, so the refused
    // sale of 999 has added nothing.
    EXPECT_EQ(now["GameMoney"].toInt(), 200000 + 2 * before["SellPrice"].toInt());
    EXPECT_EQ(now["ArenaDot"].toInt(), 2'000'000'000) << "the most that the client can store";
    EXPECT_EQ(now["UserLv"].toInt(), 20);
    EXPECT_EQ(owned(*other, before["GoodsId"].toInt()), before["Num"].toInt() - 2);
    other->dispose();
}

TEST_F(Caller, theHighestLevelsNeedNoExperience)
{
    signIn();
    setLevel(*server, captain(*server), 99);
    // One level is left above 99, and the experience is far more than it takes. The surplus has to
    // vanish at level 100 instead of filling another bar.
    gainExp(*server, 1'000'000'000);
    gainVip(*server, 1'000'000, 0);
    Value info = userInfo(*server), hero = find(info["RoleList"], "IsHead", true);
    EXPECT_EQ(hero["Lv"].toInt(), 100);
    EXPECT_EQ(hero["NowExp"].toInt() + hero["MaxExp"].toInt(), 0);
    // At the highest VIP level the bar is shown as full, with both numbers equal, unlike the
    // hero's bar, where both are 0.
    EXPECT_EQ(info["NowVipExp"], info["MaxVipExp"]);
}

TEST_F(Caller, nobodyRisesAboveTheHighestLevel)
{
    constexpr int kBook = 51, kOrb = 52;
    signIn();
    // The captain is at the top already and the others are one level below it, so a single orb has
    // to leave him alone and still raise them.
    for (const Value& hero : server->player["RoleList"]) setLevel(*server, hero, hero["IsHead"].toBool() ? 100 : 99);
    Value partner = heroOfClass(*server, 2);
    partner.set("NowExp", 500);
    // The account has an orb from the beginning. This second one is still in the bag after the
    // first use, so the loop below is refused because of the levels and not because the orb is
    // missing.
    gain(*server, server->goods(kOrb), Told::Silently);
    auto use = [&](int goods) {
        return ask(10404, find(server->player["Bag"], "GoodsId", goods)["UserBagId"].toText() + "|0", 10404).toInt();
    };
    EXPECT_EQ(use(kOrb), 0);
    EXPECT_EQ(captain(*server)["Lv"].toInt(), 100);
    EXPECT_EQ(partner["Lv"].toInt(), 100);
    // The 500 points set above belonged to level 99. They must not stay behind at a level that has
    // no next one.
    EXPECT_EQ(partner["NowExp"].toInt(), 0);
    for (int goods : {kBook, kOrb}) {
        int had = owned(*server, goods);
        // With every hero at 100 neither the book nor the orb has anybody to serve. The answer is
        // -5, and the stack has to keep its number.
        EXPECT_EQ(use(goods), -5) << goods;
        EXPECT_EQ(owned(*server, goods), had) << "it isn't wasted";
    }
}

TEST_F(Caller, damagedAccountsAreKeptAsideAndCanBePlayed)
{
    Folder folder;
    auto file = folder.path / "accounts";
    // A folder where the file should be can't be read as an account. The function has to return
    // false then, unlike for a file that is readable but damaged.
    std::filesystem::create_directory(file);
    EXPECT_FALSE(server->storeAccountsIn(file)) << "it can't be read, so it must not be written";
    std::filesystem::remove(file);
    std::string copy = file.string() + ".damaged";
    // The texts fail at different depths: JSON that breaks off, a player without heroes, a hero
    // that is a number, and a record where the list of heroes should be.
    for (const char* damaged : {"{", R"({"player": {"Money": 5, "RoleList": []}})", R"({"player": {"RoleList": [7]}})",
                                R"({"player": {"RoleList": {"RoleId": 1}}})"}) {
        ASSERT_TRUE(Files::save(file, damaged));
        EXPECT_TRUE(server->storeAccountsIn(file));
        // The four heroes are those of a fresh account, so nothing of the damaged one is used, not
        // even the parts that could be read.
        EXPECT_EQ(signIn()["RoleList"].size(), 4);
        EXPECT_TRUE(server->save());
        EXPECT_EQ(Files::load(copy), damaged);
        // Each copy gets a name of its own: the second ends in ".damaged~", the third in
        // ".damaged~~". An earlier copy must not be overwritten by a later one.
        copy += "~";
    }
    // This account is usable but incomplete: no hero has IsHead, there is no Bag, and Stages is an
    // empty list. It has to be completed and not replaced, which the level 9 shows.
    constexpr const char* kEdited = R"({"player": {"Stages": [], "RoleList": [{"Id": 12, "RoleId": 2, "Lv": 9}]}})";
    ASSERT_TRUE(Files::save(file, kEdited));
    server->storeAccountsIn(file);
    EXPECT_EQ(captain(*server)["Lv"].toInt(), 9) << "somebody has to lead";
    stageWon(*server, 7, 3);
    gain(*server, server->goods(41));
    EXPECT_EQ(stars(*server, 7), 3);
    EXPECT_EQ(owned(*server, 41), 1);
}

TEST_F(Caller, thePlayerHearsThatNothingCanBeSaved)
{
    Folder folder;
    // "full" is an ordinary file, so no folder of that name can hold the accounts, and each
    // attempt to save fails.
    ASSERT_TRUE(Files::save(folder.path / "full", ""));
    server->storeAccountsIn(folder.path / "full" / "accounts");
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(server->save());
    EXPECT_EQ(next().code, 20001);
    // Messages come in order. If the second failed save had sent another notice, it would be read
    // here before the answer to 12500.
    send(12500, "");
    EXPECT_EQ(next().code, 12500) << "once is enough";
}

TEST_F(Caller, aClockThatIsSetBackStopsNothing)
{
    constexpr int kYear = 365 * 86400, kSpareHero = 14;
    // Each row names the request that begins a wait, its fields, the request that shows the wait,
    // and the field of that answer with the time left.
    constexpr struct {
        int begin;
        const char* fields;
        int show;
        const char* left;
    } kWaits[] = {{12701, "1|1", 12700, "BuyMoney1"},
                  {14001, "1|1", 14000, "Time1"},
                  {12636, "20|10", 12635, "TimeNum"},
                  {11802, "", 11802, "TimeNum"}};
    signIn();
    joinGuild(*server, guilds(*server)[2]);
    ask(13017, std::to_string(kSpareHero), 13017);
    // First make sure that each wait is running. Otherwise the zeros expected after the clock is
    // set back would prove nothing.
    for (auto [begin, fields, show, left] : kWaits) {
        ask(begin, fields, begin);
        EXPECT_GT(ask(show, "", show)[left].toInt(), 0) << show;
    }
    server->player.merge(Value::record({{"NowPH", 10}, {"GiftWait", 100}}));
    // The ends of the waits now lie more than a year ahead. Taken literally they would block the
    // player for that long, so a wait that can't be true has to count as over.
    Clock::hold(Clock::unixSeconds() - kYear);
    for (auto [begin, fields, show, left] : kWaits) EXPECT_EQ(ask(show, "", show)[left].toInt(), 0) << show;
    EXPECT_EQ(ask(13014, "", 13014)[0]["TimerNum"].toInt(), 0) << "the hero in the camp owes nothing";
    // The time from which stamina is counted lay in the future after the change. It has to be
    // moved back to the present, or nothing would grow for a year.
    EXPECT_LE(featureState(*server, "Since")["NowPH"].toReal(), Clock::unixSeconds()) << "stamina grows from now on";
    EXPECT_GE(server->player["GiftWait"].toInt(), 100);
    // The clock belongs to the whole process, so a test that holds it gives it back for those that
    // follow.
    Clock::release();
}

TEST_F(Caller, aNewAccountCanBeginWithGivenValues)
{
    // The values must be set before the first login under a new name, because they shape the
    // account when it is created. Entries of the bag have the same form as goods that are gained.
    Settings::set("begins", R"({"CityStreetId": 8, "NewGuideSortId": 0, "Bag": [{"goods": 41, "Num": 50}],
                                "RoleList": [{"RoleId": 1, "Lv": 20, "IsHead": true, "Position": 1}]})");
    Value info = signIn("tester");
    // Nothing sets UserLv itself. It follows the level of the hero who has IsHead.
    EXPECT_EQ(info["UserLv"].toInt(), 20);
    EXPECT_EQ(info["CityStreetId"].toInt(), 8);
    EXPECT_EQ(owned(*server, 41), 50);

    auto other = make<GameServer>(kPackage);
    EXPECT_GT(other->player["RoleList"].size(), 1) << "the account that may open everything isn't changed";
    other->dispose();
}

TEST_F(Caller, everyChangeIsPushedWithItsEffects)
{
    signIn();
    Value leader = captain(*server);
    int atk = total(*server, leader, "Atk");
    // The number of a piece of equipment is 1000 + class * 100 + sort * 10 + rank, so this is
    // 1113: class 1, sort 1, rank 3. The gain mixes currency, equipment and an ordinary item to
    // cause every push that is read below.
    gain(*server, Value::list({server->goods(1, 5), server->goods(1000 + 100 + 10 + 3), server->goods(28, 2)}));
    // The pushes are read in the order in which they are sent: the new balance (2000 + 5), the
    // bag, the list of what was gained, and last the heroes that changed.
    EXPECT_EQ(next().body["money"].toInt(), 2005);
    EXPECT_EQ(next().code, 10402);
    EXPECT_EQ(next().body.size(), 3) << "gained";
    Value news = next().body[0];
    EXPECT_EQ(news["RoleId"], leader["RoleId"]);
    // Only changed fields are pushed. The blade raises the attack but not the level, so Lv has to
    // be left out.
    EXPECT_FALSE(news.has("Lv")) << "as before";
    EXPECT_GT(total(*server, leader, "Atk"), atk) << "the better blade is worn";
    // The fighter that enters a battle has to show the same attack as the total, so the blade
    // counts there as well.
    EXPECT_EQ(fighter(*server, leader)["Atk"].toInt(), total(*server, leader, "Atk"));
}

TEST_F(Caller, newGoodsAreAnnouncedButNotNewHeroes)
{
    constexpr int kMage = 4002;
    signIn("newcomer");
    gain(*server, Value::list({server->goods(kMage), server->goods(28, 2)}));
    EXPECT_TRUE(heroOfClass(*server, 2).isRecord());
    // The announcement 20002 arrives when the client asks for its tasks with 10604. The hero has
    // joined by then but isn't in the list, which would otherwise have two entries.
    Value told = ask(10604, "", 20002);
    ASSERT_EQ(told.size(), 1);
    EXPECT_EQ(told[0]["GoodsId"].toInt(), 28);
}

/// The prizes are pushed after a reconnect, since the answer that would have shown them is lost.
TEST_F(Caller, theLastPrizesArePushedAfterAReconnect)
{
    constexpr int kHunt = 14001;
    Clock::hold();
    signIn();
    server->player.set("Money", 9999);
    stageWon(*server, 7, 3);
    // Each row has a request that gives prizes, its fields, and the code under which its answer
    // comes, which often differs from that of the request.
    for (auto [code, fields, reply] : {std::tuple{kHunt, "1|0", 14002},
                                       {12701, "10|1", 12701},
                                       {11505, "7|0|3", 11506},
                                       {19002, "1|0|0|0|0||||", 19000}}) {
        if (code == 19002) ask(10200, std::to_string(BattleKind::Maze * 100 + 1), 10200);
        // The gold is read before the request, so the difference afterwards is what this request
        // alone has given.
        int gold = server->player["GameMoney"].toInt();
        // The two requests run in this order, since each declarator is complete before the next
        // one begins. The second is the reconnect, which answers with a push of the prizes from
        // the first.
        Value won = ask(code, fields, reply), told = ask(10099, "1001|1|,,,,|1|1", 20002);
        if (code == kHunt) EXPECT_EQ(told[0]["GoodsId"], won[0]["GoodsId"]);
        EXPECT_EQ(find(told, "GoodsId", GoodsId::Gold)["Num"].toInt(), server->player["GameMoney"].toInt() - gold)
            << code;
        // The clock counts milliseconds, so this is 3 seconds.
        Clock::step(3000); // the connection has lasted for a while
        ask(12500, "", 12500);
    }
}

TEST_F(Caller, aMuteServerOnlyAnswersAReconnect)
{
    Clock::hold();
    signIn();
    stageWon(*server, 7, 3);
    // The prizes of this request are followed by another request over the same connection, so they
    // count as seen. That is why the reconnect below is answered by 10099 and not by a push of
    // prizes.
    ask(11505, "7|0|3", 11506);
    ask(12500, "", 12500);
    server->habits = Habits("mute");
    // An hour passes before the client comes back. The reconnect has to be accepted all the same,
    // and the request after it answered.
    Clock::step(3600e3);
    send(10099, "1001|1|,,,,|1|1");
    send(12500, "");
    Reply back = next();
    EXPECT_EQ(back.code, 10099);
    EXPECT_EQ(back.body, Value(0));
    EXPECT_EQ(next().code, 12500);
}

TEST_F(Caller, whoHasSignedInAgainIsNotTakenBackOnTheFirstDevice)
{
    Value info = signIn();
    // The last field is the TimeRub that this login was given. It tells the logins of one player
    // apart, so a device can be recognised as the one that signed in last.
    std::string device = fmt::format("{}|1|,,,,|1|{}", info["UserId"].toText(), info["TimeRub"].toText());
    EXPECT_EQ(ask(10099, device, 10099).toInt(), 0);
    // The first device is turned away both when the same player signs in again and when somebody
    // else does.
    for (const char* next : {"player", "newcomer"}) {
        signIn(next);
        EXPECT_EQ(ask(10099, device, 10099).toInt(), -1) << next;
    }
}

TEST_F(Caller, peopleMoveAtTheSameSpeedAfterSeveralLogins)
{
    constexpr int kTurns = 5;
    // Two logins, each followed by entering the town, must not leave two timers behind. With both
    // running, the count below would be 10 instead of 5.
    for (int i = 0; i < 2; ++i) {
        server->play("player");
        ask(10615, "", 10600);
    }
    // While the clock is held, time passes only by the steps below, so a slow machine can't add a
    // turn.
    Clock::hold();
    for (int i = 0; i < kTurns; ++i) {
        Clock::step(2000);
        Loop::run();
    }
    Clock::release();
    EXPECT_EQ(server->memory["turn"].toInt(), kTurns);
}

TEST_F(Caller, deedsAreCountedInTotalAndForTheDay)
{
    Clock::hold();
    int before = timesDone(*server, TaskSort::ID_1_KillArmy);
    recordDeed(*server, TaskSort::ID_1_KillArmy, 101, 3);
    // Without a number a deed counts once, so the total rises by 3 + 1 = 4, while the target 101
    // keeps its own 3.
    recordDeed(*server, TaskSort::ID_1_KillArmy, 102);
    // The daily record is shared with other features. Their entries have to go at the change of
    // the day together with the counted deeds.
    today(*server).set("Wheel", 1);
    EXPECT_EQ(timesDone(*server, TaskSort::ID_1_KillArmy), before + 4);
    EXPECT_EQ(timesDoneToday(*server, TaskSort::ID_1_KillArmy, 101), 3);
    Clock::step(24 * 3600e3);
    EXPECT_EQ(timesDone(*server, TaskSort::ID_1_KillArmy), before + 4);
    EXPECT_EQ(timesDoneToday(*server, TaskSort::ID_1_KillArmy), 0);
    EXPECT_FALSE(today(*server).has("Wheel"));
    Clock::release();
}

TEST_F(Caller, thereAre150OtherPlayers)
{
    std::set<std::string> names;
    for (const Value& other : people(*server)) {
        // A set keeps equal names once, so a size of 150 proves that no two of the players share a
        // name.
        names.insert(other["Name"].text());
        EXPECT_GT(fighter(*server, other["Heroes"][0])["MaxHp"].toInt(), 0);
    }
    EXPECT_EQ(names.size(), 150);
}

TEST_F(Caller, theGoodsOfAMailAreGivenOnce)
{
    signIn();
    Value mail = ask(12500, "", 12500)[0];
    std::string id = mail["UserMailId"].toText();
    ASSERT_TRUE(mail["IsGoods"].toBool());
    EXPECT_EQ(ask(12501, id, 12501).size(), 2);
    int potions = owned(*server, 28);
    EXPECT_EQ(ask(12502, id, 20002).size(), 2);
    // The account may own potions already, so the gift is measured as a difference.
    EXPECT_EQ(owned(*server, 28), potions + 10);
    // Nothing is announced for the second attempt, so there is no reply to wait for. The answer to
    // 12500 shows that the server has dealt with it.
    send(12502, id); // sent again, as after a lost connection
    EXPECT_GT(ask(12500, "", 12500).size(), 0);
    EXPECT_EQ(owned(*server, 28), potions + 10) << "given once";
    sendMail(*server, Value::record({{"Title", "新"}}));
    EXPECT_EQ(next().body["newMailNum"].toInt(), 2);
    Value empty = ask(12500, "", 12500)[0];
    EXPECT_FALSE(empty["IsGoods"].toBool());
    // Taking goods from a mail that has none must not put an empty stack into the bag.
    int kinds = server->player["Bag"].size();
    send(12502, empty["UserMailId"].toText());
    int mails = ask(12500, "", 12500).size();
    EXPECT_EQ(server->player["Bag"].size(), kinds);
    // The same stage is won twice, but only the first victory brings a letter.
    for (int i = 0; i < 2; ++i) stageWon(*server, 7, 3);
    EXPECT_EQ(ask(12500, "", 12500).size(), mails + 1) << "thanks come once";
}

TEST_F(Caller, guildsCanBeJoinedAndLeft)
{
    signIn();
    Value guild = guilds(*server)[0];
    int members = guild["Members"].size();
    joinGuild(*server, guild);
    EXPECT_EQ(next().body["userGuildId"], guild["Id"]);
    // Guild records are live as well: the player is counted while he belongs to the guild, and
    // after he leaves the list is as long as before.
    EXPECT_EQ(ownGuild(*server)["Members"].size(), members + 1);
    // A card can be shown both for the player himself and for a member whom the server made up.
    EXPECT_GT(card(*server, server->player["UserId"].toInt())["Power"].toInt(), 0);
    EXPECT_GT(card(*server, guild["Members"][0]["UserId"].toInt())["MaxHp"].toInt(), 0);
    leaveGuild(*server);
    EXPECT_TRUE(ownGuild(*server).isAbsent());
    EXPECT_EQ(guild["Members"].size(), members);
}

TEST_F(Caller, theServerTellsWhereToGetItems)
{
    signIn();
    // The fields are the item and the stage that the player has reached. The number of a gem is
    // 500 + effect * 10 + rank, so 511 is effect 1 at rank 1.
    Value ways = ask(13900, "511|9", 13900); // an attack gem
    EXPECT_TRUE(ways["IsShop"].toBool());
    ASSERT_EQ(ways["StreedIdList"][0]["StreetId"].toInt(), 9);
    EXPECT_FALSE(ways["StreedIdList"][0]["IsOpen"].toBool());
    EXPECT_EQ(ask(13902, "", 13902)["MaxChapterId"].toInt(), 0);
    stageWon(*server, 7, 2);
    EXPECT_TRUE(ask(13900, "511|9", 13900)["StreedIdList"][0]["IsOpen"].toBool()) << "the stage before it is done";
    EXPECT_EQ(ask(13902, "", 13902)["MaxChapterId"].toInt(), 1);

    EXPECT_FALSE(ask(13900, "512|9", 13900)["IsShop"].toBool()) << "his VIP level doesn't open that shelf";
    server->player.set("VipLv", 4);
    // Level 14 is the last one below the limit of 15, so the elite stage has to be still closed.
    for (const Value& hero : server->player["RoleList"]) hero.set("Lv", 14);
    Value more = ask(13900, "512|9", 13900);
    EXPECT_TRUE(more["IsShop"].toBool());
    EXPECT_FALSE(ask(13900, "301|8", 13900)["StreetId__EliteList"][0]["IsOpen"].toBool()) << "from level 15 on";
}

TEST_F(Caller, eachKindOfGoodsHasAPicture)
{
    std::string icons = Files::load(kPackage + "/xml/embedded/icon.xml").value_or("");
    std::vector<int> ids;
    for (auto& id : server->data("goods").keys()) ids.push_back(Value(id).toInt());
    // These gems and the equipment below are added by their numbers in case the table doesn't list
    // them: 511 to 575, with ranks 1 to 5 of each effect.
    for (int effect = 1; effect <= 7; ++effect)
        for (int rank = 1; rank <= 5; ++rank) ids.push_back(500 + effect * 10 + rank);
    for (int role = 1; role <= 5; ++role)
        for (int sort = 1; sort <= 4; ++sort) ids.push_back(1000 + role * 100 + sort * 10 + role);
    for (int other : {2012, 3005, 4005, 10008}) ids.push_back(other);
    for (int id : ids) {
        Value kind = server->goods(id);
        // The quotes are part of the search, so that picture "12" isn't found inside "112". If the
        // file can't be loaded, the text is empty and every kind fails here.
        EXPECT_NE(icons.find("\"" + kind["Pic"].toText() + "\""), std::string::npos) << id << kind["Pic"].toText();
        EXPECT_FALSE(kind["Name"].text().empty()) << id;
    }
}

TEST_F(Caller, eachKindOfItemCanBeUsed)
{
    signIn();
    int exp = captain(*server)["NowExp"].toInt();
    // Each row has an item, the field of the player that it changes, and by how much one piece
    // raises it.
    struct {
        int goods;
        const char* what;
        int gain;
    } cases[] = {{30, "NowPH", 30}, {50, "GameMoney", 5000}, {52, "UserLv", 1}, {287, "NowSp", 5}, {350, "VipLv", 1}};
    for (auto [goods, what, gain] : cases) {
        int before = server->player[what].toInt(), had = owned(*server, goods);
        Value item = find(server->player["Bag"], "GoodsId", goods);
        EXPECT_EQ(ask(10404, item["UserBagId"].toText() + "|0", 10404).toInt(), 0) << goods;
        EXPECT_EQ(server->player[what].toInt(), before + gain) << goods;
        EXPECT_EQ(owned(*server, goods), had - 1) << goods;
    }
    EXPECT_EQ(captain(*server)["NowExp"].toInt(), exp) << "the orb takes none";
    // The book is read by heroes outside the team too, so one of them is checked rather than the
    // captain.
    Value book = find(server->player["Bag"], "GoodsId", 51), resting = heroOfClass(*server, 4);
    int read = resting["NowExp"].toInt();
    ask(10404, book["UserBagId"].toText() + "|0", 10404);
    EXPECT_EQ(resting["NowExp"].toInt(), read + 2000) << "all heroes read it";
    Value food = find(server->player["Bag"], "GoodsId", 34);
    // The second field names the hero who eats, by his Id. The answer gives his class instead, so
    // 12 comes back as RoleId 2.
    Value eaten = ask(10404, food["UserBagId"].toText() + "|12", 10404);
    EXPECT_EQ(eaten["BuffNum"].toInt(), 500);
    EXPECT_EQ(eaten["RoleId"].toInt(), 2);
    EXPECT_EQ(ask(10404, "1|0", 10404).toInt(), -1);

    auto sell = [&](const Value& stack, int count) {
        return ask(10403, stack["UserBagId"].toText() + "|" + std::to_string(count), 10403).toInt();
    };
    // Each refusal has a status of its own: -3 for more than there are, -2 for goods without a
    // price, and -4 for equipment that a hero is wearing.
    EXPECT_EQ(sell(food, 99), -3);
    EXPECT_EQ(sell(find(server->player["Bag"], "GoodsId", 352), 1), -2) << "VIP cards have no price";
    EXPECT_EQ(sell(captain(*server)["Equips"][0], 1), -4);
}

TEST_F(Caller, fromVip5OnNobodyWaitsToStrengthen)
{
    signIn();
    std::string id = ask(10101, "11", 10101)["EquipList"][0]["UserBagId"].toText();
    // The wait would last another 400 seconds. It is still stored when the VIP level rises, so the
    // check has to look at the level before the time.
    featureState(*server, "Cooling").set("End", Clock::unixSeconds() + 400);
    EXPECT_TRUE(ask(10112, id, 10112)["IsStopStrengthen"].toBool());
    change(*server, {{"VipLv", 5}});
    EXPECT_FALSE(ask(10112, id, 10112)["IsStopStrengthen"].toBool()) << "not even the rest of it";
}

TEST_F(Caller, equipmentWaitsForItsHerosLevel)
{
    constexpr int kSword = 1114, kNeeds = 30;
    signIn();
    const Value hero = captain(*server), weapon = hero["Equips"][0];
    gain(*server, server->goods(kSword));
    // At 29 the sword stays in the bag, and at 30 the hero puts it on by himself. The record of
    // his weapon takes over the new GoodsId, so it must be in one place and never in both.
    for (int lv : {kNeeds - 1, kNeeds}) {
        setLevel(*server, hero, lv);
        EXPECT_EQ(weapon["GoodsId"].toInt() == kSword, lv == kNeeds) << lv;
        EXPECT_EQ(owned(*server, kSword), lv < kNeeds) << lv;
    }
}

TEST_F(Caller, equipmentAtItsHighestLevelDoesntWaitForItsHero)
{
    constexpr int kHeroLv = 50, kBestSword = 1115, kHighest = 60;
    signIn();
    setLevel(*server, captain(*server), kHeroLv);
    Value sword = captain(*server)["Equips"][0];
    // At 50 the sword is level with its hero and has to wait for him, which gives -4. At 60 it is
    // above him too, but the answer is -5, so the highest level is checked first.
    for (auto [lv, status] : {std::pair(kHeroLv, -4), {kHighest, -5}}) {
        sword.merge(Value::record({{"GoodsId", kBestSword}, {"StrengthenLv", lv}}));
        EXPECT_EQ(ask(10113, sword["UserBagId"].toText() + "|0", 10113).toInt(), status) << lv;
    }
}

TEST_F(Caller, equipmentCanBeImproved)
{
    signIn();
    Value blade = ask(10101, "11", 10101)["EquipList"][0];
    std::string id = blade["UserBagId"].toText();
    int atk = total(*server, captain(*server), "Atk");
    reachTask(*server, 75); // the task wants the blade strengthened
    EXPECT_GT(ask(10112, id, 10112)["EffList"][0]["NextNum"].toInt(), blade["EffList"][0]["EffNum"].toInt());

    Value strong = ask(10113, id + "|1", 10111)[0]; // ten times, but no further than its cap
    EXPECT_EQ(strong["StrengthenLv"], blade["MaxLv"]);
    EXPECT_EQ(ask(10607, "75", 10607).toInt(), 0);
    EXPECT_EQ(ask(10114, id, 10114)["NextEquipInfo"]["Rank"].toInt(), blade["Rank"].toInt() + 1);
    // At the level cap the same request raises the rank instead of the level.
    Value better = ask(10113, id + "|0", 10111)[0];
    EXPECT_GT(better["Rank"].toInt(), blade["Rank"].toInt());
    std::set<int> stones;
    // The stone is picked by chance. Twenty draws are enough for both kinds to turn up, and the
    // set keeps each of them once.
    for (int i = 0; i < 20; ++i) stones.insert(captainsRecastStone(*server));
    EXPECT_EQ(stones.size(), 2) << "for the better blade, and for the other items";
    gain(*server, server->goods(42, 1), Told::Silently);
    server->player.set("GameMoney", 5000);
    Value recast = ask(10123, id + "|11|0", 10111)[0];
    EXPECT_GT(recast["EffList"][0]["WashNum"].toInt(), 0);
    // The recast bonus is stored beside the basic value, and the strengthening screen shows their
    // sum.
    int worth = recast["EffList"][0]["EffNum"].toInt() + recast["EffList"][0]["WashNum"].toInt();
    EXPECT_EQ(ask(10112, id, 10112)["EffList"][0]["NowNum"].toInt(), worth);

    Value gem = find(ask(10120, "", 10120), "EffId", 1);
    Value set = ask(10118, id + "|" + gem["UserBagId"].toText() + "|1", 10111)[0];
    EXPECT_EQ(set["EffList"][0]["EffNum"].toInt(), recast["EffList"][0]["EffNum"].toInt() + gem["EffNum"].toInt());
    // The last field is the slot. The second gem goes to a free one, so it is refused for its
    // effect alone.
    Value second = find(ask(10120, "", 10120), "EffId", 1);
    EXPECT_EQ(ask(10118, id + "|" + second["UserBagId"].toText() + "|2", 10118).toInt(), -4) << "the same sort twice";
    EXPECT_EQ(ask(10119, id + "|1", 10119).toInt(), 1);
    // Taking the gem out gives back the same stack, with the UserBagId it had before.
    EXPECT_TRUE(stack(*server, gem["UserBagId"].toInt()).isRecord());

    // Two other gems improve the first one.
    Value gems = ask(10120, "", 10120);
    int before = gems.size();
    std::string fed = gems[1]["UserBagId"].toText() + "," + gems[2]["UserBagId"].toText();
    EXPECT_EQ(ask(10117, gems[0]["UserBagId"].toText() + "|" + fed, 10117).toInt(), 0);
    // The list has to be asked for again, since the two gems fed to the first one are gone and its
    // rank has changed.
    gems = ask(10120, "", 10120);
    EXPECT_EQ(gems.size(), before - 2);
    EXPECT_EQ(gems[0]["Rank"].toInt(), 2);
    EXPECT_GT(total(*server, captain(*server), "Atk"), atk);

    // The tenth rank is the last.
    stack(*server, gems[0]["UserBagId"].toInt()).merge(Value::record({{"GoodsId", 519}, {"JewelExp", 5119}}));
    // These are the food for the loop below. The gem is at rank 9 and close to the next, so the
    // first one lifts it to rank 10 and the second is refused with -4.
    gain(*server, Value::record({{"goods", 511}, {"Num", 2}}), Told::Silently);
    for (int status : {0, -4}) {
        fed = ask(10120, "", 10120).back()["UserBagId"].toText();
        EXPECT_EQ(ask(10117, gems[0]["UserBagId"].toText() + "|" + fed, 10117).toInt(), status);
        Value best = ask(10120, "", 10120)[0];
        EXPECT_EQ(best["Rank"].toInt(), 10);
        // One past 519 is 520, whose tens digit no longer fits effect 1. The effect must not
        // change with the rank all the same.
        EXPECT_EQ(best["EffId"].toInt(), 1);
    }
}

TEST_F(Caller, aStrengtheningTaskCountsTheLevelAndNotTheSteps)
{
    signIn();
    reachTask(*server, 75); // the task wants a weapon of a certain level
    for (int hero : {12, 13}) {
        // The loop variable hides the function of the same name, so the call needs the leading
        // "::".
        Value weapon = ::hero(*server, hero)["Equips"][0];
        weapon.set("StrengthenLv", 0);
        // Both weapons go from 0 to 8. Counting steps would give 16, but the task wants the level
        // reached, which is 8.
        for (int i = 0; i < 8; ++i) ask(10113, weapon["UserBagId"].toText() + "|0", 10111);
    }
    EXPECT_EQ(find(ask(10604, "", 10604), "TaskId", 75)["NowNum"].toInt(), 8);
}

/// Old accounts stored how many tasks were done, but the tasks have changed since. Nobody gets a task twice or misses a
/// new one.
TEST_F(Caller, oldAccountsContinueAtTheRightTask)
{
    constexpr int kRing = 64, kTale = 87, kGate = 77, kTower = 78;
    // Each pair has the old number of finished tasks and the task to go on with. Each number gets
    // an account of its own, so no case sees the progress of another.
    for (auto [done, next] : {std::pair{0, 1}, {5, 11}, {20, kTale}, {23, kTale}, {31, kTale}}) {
        server->play("left after " + std::to_string(done));
        server->player.set("Task", done);
        EXPECT_EQ(mainTask(*server), next) << done;
    }
    server->play("left after 23"); // he has done the ring and an elite stage, which come later now
    constexpr int kTeller = 504, kHost = 103;
    for (int listener : {kTeller, kHost}) recordDeed(*server, TaskSort::ID_2_Talk, listener);
    // Task numbers don't give the order: 87 is followed by 77 here. What he did under the old
    // order is passed over.
    EXPECT_EQ(mainTask(*server), kGate);
    recordDeed(*server, TaskSort::ID_20_MoveToNext, 397);
    recordDeed(*server, TaskSort::ID_2_Talk, kHost);
    EXPECT_EQ(mainTask(*server), kTower);
    reachTask(*server, kRing);
    EXPECT_EQ(mainTask(*server), kRing);
}

/// A task is handed in by its number alone, so the numbers must differ.
TEST_F(Caller, mainAndSideTasksHaveDifferentNumbers)
{
    for (const char* line : {"tasks", "beginnersTasks"})
        for (const Value& task : server->data(line))
            EXPECT_FALSE(find(server->data("sideTasks"), "TaskId", task["TaskId"]).isRecord()) << task["Title"].text();
}

/// The rewards of the tasks are enough, without the daily gold run.
TEST_F(Caller, taskRewardsPayForTheStrengtheningThatTasksWant)
{
    constexpr int kLv = 16; // the player's level by then
    signIn("newcomer");
    setLevel(*server, captain(*server), kLv);
    for (const Value& own : server->data("beginnersTasks")) {
        // An entry with "Like" stands for a task of the main list and takes its target, number and
        // rewards from there.
        Value task = own.has("Like") ? find(server->data("tasks"), "TaskId", own["Like"]) : own;
        int sort = task["TargetId"].toInt();
        bool wantsLevel = task["TaskSortId"].toInt() == TaskSort::ID_38_EquipUp;
        if (wantsLevel || task["TaskSortId"].toInt() == TaskSort::ID_4_Intensify) {
            Value item = find(captain(*server)["Equips"], "EquipSortId", sort);
            // One sort of task asks for a level, the other for a number of steps. With an item at
            // level 3 and NeedNum 5, the first ends at 5 and the second at 8.
            int before = wantsLevel ? 0 : item["StrengthenLv"].toInt();
            // ASSERT_EQ leaves the test at the first refusal. With EXPECT_EQ the level would stay
            // where it is and the loop would never end.
            while (item["StrengthenLv"].toInt() < before + task["NeedNum"].toInt())
                ASSERT_EQ(ask(10113, item["UserBagId"].toText() + "|0", 10113).toInt(), 0) << task["Title"].text();
        }
        // The reward comes after the work, so each task has to be paid for with what the earlier
        // ones brought.
        earn(*server, "GameMoney", task["Gold"].toInt());
        gain(*server, task["Goods"], Told::Silently);
    }
    EXPECT_GT(server->player["GameMoney"].toInt(), 0);
}

TEST_F(Caller, theSetBonusFollowsTheLowestRankWorn)
{
    constexpr int kRing = 1130; // doesn't raise HP itself
    signIn();
    Value hero = captain(*server), worn = Value::list();
    // The other three pieces have rank 3, so the ring alone decides whether the lowest rank is
    // below 3.
    for (int kind : {kRing, 1110, 1120, 1140}) worn.push(Value::record({{"UserBagId", kind}, {"GoodsId", kind + 3}}));
    auto life = [&](int rank) {
        worn[0].set("GoodsId", kRing + rank);
        hero.set("Equips", worn);
        refresh(*server);
        return hero["EquipHp"].toInt();
    };
    auto bonus = [&](int rank) {
        // The bonuses of the ranks add up: a set whose lowest rank is 3 gets the rows for ranks 1,
        // 2 and 3.
        return server
            ->row("SELECT sum(Hp) AS Hp FROM equipset WHERE RoleId = 1 AND Rank <= :rank", {{"rank", rank}})["Hp"]
            .toInt();
    };
    int plain = life(1) - bonus(1);
    EXPECT_GT(bonus(1), 0);
    // A ring of rank 2 pulls the whole set down to 2. One of rank 5 doesn't lift it above 3,
    // because the other pieces stay there.
    for (auto [ring, lowest] : {std::pair{2, 2}, {3, 3}, {5, 3}}) EXPECT_EQ(life(ring) - plain, bonus(lowest)) << ring;
    // The later index goes first, since removing index 1 would move the piece at 3 to 2.
    worn.removeAt(3);
    worn.removeAt(1);
    EXPECT_EQ(life(3), 0) << "something is missing";
}

TEST_F(Caller, skillsAreTaughtByLevel)
{
    signIn();
    server->play("somebody new");
    auto known = [&] { return captain(*server)["Skills"].size(); };
    EXPECT_EQ(known(), 1);
    EXPECT_EQ(captain(*server)["Skills"][0]["HandsLv"].toInt(), 1) << "its combo comes with it";
    // The VIP level opens one skill ahead of its hero level, so the count rises from 1 to 2 while
    // the captain's level stays the same.
    change(*server, {{"VipLv", 5}});
    refresh(*server);
    EXPECT_EQ(known(), 2) << "one comes early";
    setLevel(*server, captain(*server), 10);
    EXPECT_EQ(known(), 8);
}

TEST_F(Caller, skillsAndCombosCanBeUpgraded)
{
    signIn();
    // The rows run in this order on one account. "again" fails only because "partner" has
    // succeeded, and the two moves at the end decide the positions that are checked afterwards.
    // With the flag 1 a request returns the price and changes nothing.
    struct {
        const char* what;
        int code;
        const char* fields;
        int status;
    } cases[] = {
        {"another class's", 11101, "209|11", -1},
        {"up to a breakthrough", 11101, "8|11", 0},
        {"taught by the level", 11101, "115|11", 0},
        {"combo", 11131, "8|11", 0},
        {"partner's price", 11133, "8|11|1|4", 50},
        {"partner", 11133, "8|11|0|4", 0},
        {"again", 11133, "8|11|0|4", -3},
        {"points' price", 11107, "1|1", 20},
        {"points", 11107, "1|0", 0},
        {"captain to standby", 11600, "11|0", -1},
        {"standby to the team", 11600, "14|3", 0},
        {"another captain", 11601, "14", 0},
    };
    for (auto [what, code, fields, status] : cases) EXPECT_EQ(ask(code, fields, code).toInt(), status) << what;
    EXPECT_EQ(captain(*server)["Id"].toInt(), 14);
    // Hero 14 first took place 3 from 13, who went to standby. When 14 became captain, he and 11
    // changed places.
    EXPECT_EQ(hero(*server, 11)["Position"].toInt(), 3);
    EXPECT_EQ(hero(*server, 13)["Position"].toInt(), 0);
    Value army = fighter(*server, hero(*server, 11));
    EXPECT_EQ(find(army["SkillInfos"], "SkillId", 8)["OpenRoleIdArr"].text(), "2,3,4");
    EXPECT_EQ(find(army["SkillInfos"], "SkillId", 115)["SkillLv"].toInt(), 2);

    EXPECT_EQ(ask(10152, "11|13", 20001).text(), "您还没有这套时装");
    EXPECT_TRUE(ask(10151, "13", 10151).isList());
    EXPECT_EQ(ask(10151, "13", 10151).toInt(), -3) << "it is his already";
    // The number of an outfit is class * 10 + FashionId, so 13 is the third outfit of class 1.
    EXPECT_EQ(ask(10152, "11|13", 20011)[0]["FashionId"].toInt(), 3);
}

TEST_F(Caller, theHighestLevelOfASkillNeedsNoBreakthrough)
{
    signIn();
    setLevel(*server, captain(*server), 60);
    // Enough of both currencies for two upgrades, so that neither is refused for its price.
    change(*server, {{"GameMoney", 9000000}, {"NowSp", 100}});
    Value skill = find(captain(*server)["Skills"], "SkillId", 8);
    // From 14 the skill reaches 15, where a breakthrough is due before it can go on. From 19 it
    // reaches 20, the last level, where nothing is left to break through to.
    for (auto [lv, breaks] : {std::pair(14, true), {19, false}}) {
        skill.merge(Value::record({{"Lv", lv}, {"IsUp", false}}));
        EXPECT_EQ(ask(11101, "8|11", 11101).toInt(), 0);
        EXPECT_EQ(skill["IsUp"].toBool(), breaks) << lv + 1;
    }
}

TEST_F(Caller, outfitsCanBeLentForAWhile)
{
    Clock::hold(1700000000);
    featureState(*server, "Outfits").push(Value::record({{"EquipFashionId", 13}, {"Minutes", 50}}));
    EXPECT_EQ(ask(10150, "1", 10150).size(), 3);
    EXPECT_EQ(ask(10150, "4", 10150)[0]["EquipFashionId"].toInt(), 41) << "every hero owns what he came in";
    EXPECT_EQ(ask(10152, "11|12", 20011)[0]["FashionId"].toInt(), 2);
    int crystals = server->player["Money"].toInt();
    // Goods 2013 are outfit 13. The first turns the loan into property and pays nothing, and only
    // the next is exchanged for crystals.
    gain(*server, server->goods(2013)); // the lent outfit becomes his own
    EXPECT_EQ(server->player["Money"].toInt(), crystals);
    gain(*server, server->goods(2013));
    EXPECT_GT(server->player["Money"].toInt(), crystals) << "a second one is worth something, too";
    // This is one minute more than outfit 13 was lent for, but that one is his by now. The outfit
    // that runs out is 12, which he wears.
    Clock::step(51 * 60e3);
    ask(12500, "", 12500);
    EXPECT_EQ(hero(*server, 11)["FashionId"].toInt(), 2) << "he isn't in the town yet";
    // Entering the town is what takes the expired outfit off and sends the notice. Other requests,
    // like the one before, leave it on.
    ask(10601, "0", 10601);
    EXPECT_EQ(next(20001).text(), "试穿的【赤焰战铠】已到期");
    EXPECT_EQ(hero(*server, 11)["FashionId"].toInt(), 1) << "an expired outfit isn't worn";
    // Outfit 12 has left the list, so 13 has moved up to the second place and is still there after
    // its 50 minutes.
    EXPECT_EQ(ask(10150, "1", 10150)[1]["EquipFashionId"].toInt(), 13);
}
