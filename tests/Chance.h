#pragma once

#include "data/Game.h"
#include "data/LocalStorageSession.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/assets/SoundAction.h"
#include "platform/text/TextNode.h"
#include "platform/ui/Button.h"
#include "screen/Phone.h"
#include "server/State.h"
#include "windows/social/Mail.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <set>

/// The choices of a random player, and what others and his phone do meanwhile; the same seed repeats them. The variable
/// SEED=1 replaces all seeds by others.
class Chance
{
protected:
    /// Some of them meet a server with other habits.
    Chance(int seed, Phone& phone, std::string& habits) : _phone(phone)
    {
        constexpr unsigned kMost = 100000; // players in one run
        const char* others = std::getenv("SEED");
        _random.seed(unsigned(seed) + (others ? unsigned(std::atoi(others)) * kMost : 0));
        phone = Phone(unsigned(_random()));
        if (habits.empty() && oneIn(4)) habits = std::to_string(pick(int(kMost)));
        if (oneIn(4)) habits += " apart";
        if (seed % 4 == 1) habits += " strict";
    }

    int pick(int count) { return int(_random() % unsigned(count)); }
    bool oneIn(int count) { return pick(count) == 0; }
    template <class List> auto one(const List& list) { return list[size_t(pick(int(std::size(list))))]; }

    /// Something that may happen at any moment without the player. Returns what it was.
    std::string happen(GameServer& server)
    {
        static constexpr struct {
            const char* name;
            void (*happens)(Chance& my, GameServer& server);
        } kEvents[] = {
            {"some come", [](auto& my, auto& server) { server.push(10600, my.passers(server)); }},
            {"some leave", [](auto& my, auto& server) { server.push(10603, my.passers(server)); }},
            {"some walk", [](auto& my, auto& server) { server.push(10699, my.passers(server)); }},
            {"some change clothes",
             [](auto& my, auto& server) {
                 Value all = my.passers(server);
                 for (int code : {10603, 10600}) server.push(code, all);
             }},
            {"somebody speaks", [](auto& my, auto& server) { server.push(11701, my.line(server, my.pick(2))); }},
            {"somebody whispers", [](auto& my, auto& server) { server.push(20014, my.line(server, 2)); }},
            {"a mail comes",
             [](auto& my, auto& server) {
                 if (Common::mailWin) return; // the open mailbox doesn't list it
                 Value goods = my.oneIn(2) ? Value::list({Value::record({{"goods", 28}, {"Num", 1}})}) : Value::list();
                 sendMail(server, Value::record({{"Title", "信"}, {"Info", "…"}, {"Goods", goods}}));
             }},
            {"a guild takes or expels him",
             [](auto& my, auto& server) {
                 Value all = guilds(server);
                 ownGuild(server).isRecord() ? leaveGuild(server) : joinGuild(server, all[my.pick(all.size())]);
             }},
            {"a member gets another post", [](auto& my, auto& server) { my.changePost(server); }},
            {"a payment arrives", [](auto&, auto& server) { server.pay(0, 60), gainVip(server, 60, 0); }},
            {"heroes learn", [](auto& my, auto& server) { gainExp(server, my.pick(2000)); }},
            {"a day begins", [](auto&, auto& server) { server.beginDay(); }},
            {"there is news", [](auto&, auto& server) { server.push(20100, server.data("news")[0]); }},
            {"there is a notice", [](auto&, auto& server) { showMessage(server, "服务器即将维护"); }},
        };
        const auto& event = one(kEvents);
        event.happens(*this, server);
        return event.name;
    }

    /// The other thumb goes down, mostly on a button, slides on, or is lifted there.
    void fidget()
    {
        Root* stage = Screen::instance().gameStage();
        Point place;
        for (int tries = 0; tries < 30; ++tries) {
            place = {double(pick(int(stage->stageWidth()))), double(pick(int(stage->stageHeight())))};
            if (dynamic_cast<Button*>(stage->hitTest(place))) break;
        }
        bool wasDown = std::exchange(_isDown, !_isDown || oneIn(2));
        TouchPhase phase = !wasDown ? TouchPhase::Began : _isDown ? TouchPhase::Moved : TouchPhase::Ended;
        _phone.touch(kThumb, phase, stage->toScreen().apply(place));
    }
    /// A call comes: the game is in the background for a second or an hour, and may lose all pictures there.
    void takeCall()
    {
        App& app = App::instance();
        app.raise("deactivate");
        for (int frames = pick(30); frames > 0; --frames) _phone.frame(0.25);
        Clock::step(oneIn(2) ? 1000 : 3600000);
        if (oneIn(2)) Screen::instance().loseContext();
        app.raise("activate");
        _isDown = false;
    }
    void lift() { _phone.touch(kThumb, TouchPhase::Ended, {}), _isDown = false; }

private:
    Value somebody(GameServer& server) { return people(server)[pick(30)]; }
    /// Some other players in any clothes, or their pets, with the values of all three kinds of messages.
    Value passers(GameServer& server)
    {
        Value all = Value::list();
        for (int count = 1 + pick(4); count > 0; --count) {
            Value hero = somebody(server)["Heroes"][0];
            int id = hero["Id"].toInt(), pet = oneIn(4) ? 1 + pick(5) : 0;
            all.push(Value::record({{"UserId", hero["UserId"]},
                                    {"Name", hero["Name"]},
                                    {"HeroId", pet ? id + 9 : id},
                                    {"RoleId", pet ? Value(700 + pet) : hero["RoleId"]},
                                    {"FashionId", pet ? 1 : 1 + pick(3)},
                                    {"PetSortId", pet},
                                    {"IsPet", pet > 0},
                                    {"RoleSpeed", 6},
                                    {"MapX", pick(2000)},
                                    {"X", pick(2000)},
                                    {"IsDel", true}}));
        }
        return all;
    }
    std::string line(GameServer& server, int channel)
    {
        Value speaker = somebody(server);
        return fmt::format("{}&3-05 9:07&在吗&{}&19&3&{}", speaker["UserId"].toInt(), speaker["Name"].text(), channel);
    }
    void changePost(GameServer& server)
    {
        constexpr int kLeader = 10;
        Value members = ownGuild(server)["Members"];
        if (members.empty()) return;
        Value member = members[pick(members.size())], shown = card(server, member["UserId"].toInt());
        if (member["Post"] != kLeader) member.set("Post", 1 + pick(2));
        shown.merge(member);
        server.push(13013, Value::list({shown}));
    }

    static constexpr int kThumb = 9;
    bool _isDown = false;
    Phone& _phone;
    std::mt19937 _random;
};

/// How many random players a test has: four, or as many as this environment variable says.
inline int players(const char* variable, int visitsOfEach = 1)
{
    const char* visits = std::getenv(variable);
    return visits ? std::atoi(visits) / visitsOfEach : 4;
}

using Seen = std::multiset<std::string>; ///< what is on the screen: texts, and controls with their state

/// All visible texts without clocks, and the state of all buttons.
inline Seen seenIn(Node* node)
{
    Seen all;
    if (!node->visible()) return all;
    auto* text = dynamic_cast<TextNode*>(node);
    if (text && text->text().find(':') == std::string::npos) all.insert(text->text());
    if (dynamic_cast<Button*>(node))
        all.insert(fmt::format("{} {:.1f} {}", node->name(), node->alpha(), node->touchable()));
    auto* box = dynamic_cast<Container*>(node);
    for (int i = 0; box && i < box->count(); ++i) all.merge(seenIn(box->childAt(i)));
    return all;
}

/// Checks that what was shown is still so when it is shown anew.
inline void expectSame(const Seen& before, const Seen& after)
{
    std::vector<std::string> old, fresh;
    std::ranges::set_difference(before, after, std::back_inserter(old));
    std::ranges::set_difference(after, before, std::back_inserter(fresh));
    EXPECT_TRUE(old == fresh) << fmt::format("shown: {}\nis so: {}", fmt::join(old, ", "), fmt::join(fresh, ", "));
}

/// Checks that once all fingers are lifted, nobody steers the leader, and the music plays if it is on in the settings.
inline void expectPeace()
{
    EXPECT_EQ(Common::mainUIWin->jobs->input.heading(), 0);
    Value isOn = LocalStorageSession::localStorageSession().getLocalObject(Kestor::ISHAVEMUSIC);
    EXPECT_EQ(bool(SoundAction::mainChanel), isOn.isAbsent() || isOn.toBool()) << SoundAction::musicType;
}
