#pragma once

#include "data/NewGuideSort.h"
#include "GuideTest.h"
#include "server/State.h"

#include <span>

struct Lesson {
    int sort;
    const char* done; ///< the expected touches, each with the codes of the requests that it sent
    int level = 0;    ///< the level at which a new function starts it
    void (*prepare)(GameServer& server) = nullptr;
    int step = 1;                                               ///< its first step; 0 = it starts by itself
    void (*before)(Kestor& main, GameServer& server) = nullptr; ///< what the player does to start it
    int follows = 0;                                            ///< the lesson that leads to this one
};
inline void PrintTo(const Lesson& lesson, std::ostream* out) { *out << lesson.sort; }
/// All lessons except the first guide.
std::span<const Lesson> allLessons();

/// A player who follows the lessons.
class Learner : public GuideTest
{
protected:
    /// Enters the game and starts a lesson.
    void start(const Lesson& lesson)
    {
        int first = lesson.follows ? lesson.follows : lesson.sort;
        for (const Value& hero : server->player["RoleList"])
            if (lesson.level) hero.set("Lv", lesson.level - 1);
        if (lesson.prepare) lesson.prepare(*server);
        enterTown();
        if (lesson.level)
            setLevel(*server, captain(*server), lesson.level);
        else if (lesson.step)
            change(*server, {{"NewGuideSortId", first}, {"Step", lesson.step}});
        if (lesson.before) step(1), lesson.before(*main, *server);
        ASSERT_TRUE(wait([&] { return Common::newGuideWin && Common::newGuideSortId == first; }));
    }
    int row() { return Common::newGuideWin ? Common::newGuideSortId * 1000 + Common::step : 0; }
    /// The codes of the requests of windows and fights since the last call.
    std::string news()
    {
        std::string text;
        for (const Request& request : server->requests())
            if (request.code >= 10100 && request.code < 20000 && request.code / 100 != 106 && request.code != 10153 &&
                request.code != 10253) // partners use skills, too
                text += fmt::format(" {}", request.code);
        server->clearRequests();
        return text;
    }
    void press(std::string& log);
    void reach(int row); ///< follows the finger up to this row
    std::string walk();
};
