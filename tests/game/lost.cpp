// The answer to a payment is lost. Afterwards each window shows what is so, of that which the player looked at.
#include "goods/GoodsTest.h"
#include "server/State.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/Pet.h"
#include "windows/events/Activities.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "wire/ClientSocket.h"

#include <fmt/format.h>

class LostAnswers : public GoodsTest
{
protected:
    void press(const char* name)
    {
        tap(name);
        settle();
        step(0.4);
    }
    /// Until the line stands again, and everything was read anew.
    void pass(double seconds)
    {
        for (int i = 0; i < seconds * 4; ++i) {
            if (Common::socketConn->isAlertTip()) tap("confirm");
            step(0.25);
            settle();
        }
    }
    /// What was last asked with that code.
    std::string asked(int code)
    {
        std::string last;
        for (const Request& request : peer->sent())
            if (request.code == code) last = request.text();
        peer->forget();
        return last;
    }
};

TEST_F(LostAnswers, changeNothingButWhatHasBecomeTrue)
{
    enterTown();
    peer->player.set("GameMoney", 900000);
    peer->player.set("NowSp", 100);
    part(*peer, "Pets")[1].merge(Value::record({{"Lv", 20}, {"NowExp", 0}}));
    for (const Value& worn : ::heroOfClass(*peer, 2)["Equips"]) worn.set("StrengthenLv", 3);
    Common::gameMoney = 900000;
    const struct {
        const char* name;
        int code;
        std::function<void()> open; ///< and choose something else than what shows first
        const char* press;
        std::function<std::string()> seen, kept; ///< what he sees of it, and what the server has
    } deeds[] = {
        {"a pet is fed", 13802,
         [&] {
             openPetWindow();
             settle();
             tap(list("list_petHeadList").row(1));
             press("btn_petLvUp");
         },
         "btn_petLvUpBt", [&] { return text("lbl_petName") + text("lbl_petLvUpExp"); },
         [&] { return fmt::format("玉兔{}/420", part(*peer, "Pets")[1]["NowExp"].toInt()); }},
        {"a skill is raised", 11101,
         [&] {
             openSkillWindow();
             settle();
             press("skill_127");
         },
         "upSkillBt",
         [&] {
             const Value& skill = static_cast<SkillItem_Skill*>(find("skill_127"))->_data;
             bool isChosen = text("skillName") == skill["Name"].text();
             return fmt::format("{}{}", isChosen ? "Lv." : "another one, ", skill["Lv"].toInt());
         },
         [&] { return "Lv." + ::find(captain(*peer)["Skills"], "SkillId", 127)["Lv"].toText(); }},
        {"a combo is raised", 11131,
         [&] {
             openSkillWindow();
             settle();
             press("frendSkillBt");
             press("heroHead_2");
         },
         "frendSkillUpBt", [&] { return text("frendSkillName") + text("frendSkillLv"); },
         [&] {
             Value skill;
             for (const Value& known : ::heroOfClass(*peer, 2)["Skills"])
                 if (known.has("HandsLv")) skill = known;
             return peer->row("SELECT HandsName FROM skill WHERE Id = :id", {{"id", skill["SkillId"]}})["HandsName"]
                        .text() +
                    skill["HandsLv"].toText();
         }},
        {"an item is strengthened", 10113,
         [&] {
             openRoleWindow(2);
             settle();
             press("clothesImg_1");
             press("btn_goStrengthenBt");
         },
         "btn_strengthenBt",
         [&] {
             Value item = static_cast<Container*>(find("clothesImg_1"))->data;
             return text("lbl_equipName") + item["StrengthenLv"].toText();
         },
         [&] {
             std::string armour;
             for (const Value& worn : ::heroOfClass(*peer, 2)["Equips"])
                 if (Value item = ::shown(*peer, worn); item["EquipSortId"].toInt() == 2)
                     armour = item["Name"].toText() + item["StrengthenLv"].toText();
             return armour;
         }},
        {"a day is signed", 12610, [] { openActivitiesWindow(UI_SIGN_WINDOW); }, "writeOldBt",
         [&] { return text("nowWriteTimes"); }, [&] { return part(*peer, "Signs")["Days"].toText(); }},
    };
    for (const auto& deed : deeds)
        for (auto cut : {Peer::Cut::After, Peer::Cut::Before}) {
            SCOPED_TRACE(fmt::format("{}, {}", deed.name, cut == Peer::Cut::After ? "but not told" : "but not heard"));
            deed.open();
            settle();
            step(0.5);
            std::string before = deed.kept();
            EXPECT_EQ(deed.seen(), before);
            peer->cut(deed.code, cut);
            press(deed.press);
            std::string first = asked(deed.code);
            pass(10);
            EXPECT_EQ(deed.kept() != before, cut == Peer::Cut::After);
            EXPECT_EQ(deed.seen(), deed.kept());
            press(deed.press);
            if (cut == Peer::Cut::After) EXPECT_EQ(asked(deed.code), first) << "he goes on with the same";
            pass(1);
            EXPECT_EQ(deed.seen(), deed.kept());
            main->closeAllWinodws();
            step(1);
        }
}

TEST_F(LostAnswers, bringNoPanelBackThatWasLeft)
{
    enterTown();
    openActivitiesWindow();
    settle();
    step(0.5);
    for (int kind : {1, 13}) { // signing in, and a gift code
        tapRow(list("actList"), "ActivityId", kind);
        step(0.5);
        if (kind == 1) Common::activitiesWin->backToRoom();
        step(0.5);
    }
    static_cast<TextInput*>(find("theInputBox"))->setText("QINGLAN");
    peer->reply(12624, Value()); // never answered
    press("enterNumBt");
    push(20000, Value::record({{"gameMoney", 5}})); // the line stands
    pass(16);
    EXPECT_FALSE(isShown("dailyWriteBox"));
    EXPECT_EQ(static_cast<TextInput*>(find("theInputBox"))->text(), "QINGLAN");
}

/// What the window has shown already, as if it were done, is taken back, or stays.
TEST_F(LostAnswers, leaveGemsWhereTheyAre)
{
    enterTown();
    for (auto cut : {Peer::Cut::Before, Peer::Cut::After}) {
        openRoleWindow();
        settle();
        press("btn_goInsertStone");
        press("img_addInsertStone1");
        peer->cut(10118, cut);
        tap(list("list_allStoneList").row(0));
        settle();
        std::string name = text("lbl_stoneName1");
        EXPECT_NE(name, "");
        pass(10);
        EXPECT_EQ(text("lbl_stoneName1"), cut == Peer::Cut::After ? name : "");
        main->closeAllWinodws();
        step(1);
    }
}

TEST_F(LostAnswers, endTheReplacingOfCards)
{
    enterTown();
    openCardWindow();
    settle();
    tapRow(list("cardList"), "CardName", "云伯");
    step(0.4);
    press("equipBt"); // the same property: one of the equipped gives its place
    peer->cut(11807, Peer::Cut::After);
    tapRow(list("cardList"), "CardName", "青泥怪");
    pass(10);
    peer->forget();
    tapRow(list("cardList"), "CardName", "云伯");
    EXPECT_EQ(asked(11807), "");
    EXPECT_EQ(text("cardName"), "云伯");
}
