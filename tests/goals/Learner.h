#pragma once

#include "data/NewGuideSort.h"
#include "GuideTest.h"
#include "server/State.h"

#include <span>

struct Lesson {
    int sort;
    const char* done; ///< what was touched, and what each touch asked of the server and opened
    int level = 0;    ///< with which a new function brings it
    void (*prepare)(Peer& peer) = nullptr;
    int step = 1;                                       ///< where it begins; 0: it comes by itself
    void (*before)(Kestor& main, Peer& peer) = nullptr; ///< what the player does by himself
    int follows = 0;                                    ///< another one, which leads to it
};
inline void PrintTo(const Lesson& lesson, std::ostream* out) { *out << lesson.sort; }
/// All but the first guide.
std::span<const Lesson> allLessons();

/// Somebody who follows the lessons.
class Learner : public GuideTest
{
protected:
    /// In the town, or wherever the lesson belongs.
    void start(const Lesson& lesson)
    {
        int first = lesson.follows ? lesson.follows : lesson.sort;
        for (const Value& hero : peer->player["RoleList"])
            if (lesson.level) hero.set("Lv", lesson.level - 1);
        if (lesson.prepare) lesson.prepare(*peer);
        enterTown();
        if (lesson.level)
            setLevel(*peer, captain(*peer), lesson.level);
        else if (lesson.step)
            change(*peer, {{"NewGuideSortId", first}, {"Step", lesson.step}});
        if (lesson.before) step(1), lesson.before(*main, *peer);
        ASSERT_TRUE(wait([&] { return Common::newGuideWin && Common::newGuideSortId == first; }));
    }
    int row() { return Common::newGuideWin ? Common::newGuideSortId * 1000 + Common::step : 0; }
    /// What the windows and fights have asked of the server.
    std::string news()
    {
        std::string text;
        for (const Request& request : peer->sent())
            if (request.code >= 10100 && request.code < 20000 && request.code / 100 != 106 && request.code != 10153 &&
                request.code != 10253) // his partners strike, too
                text += fmt::format(" {}", request.code);
        peer->forget();
        return text;
    }
    void press(std::string& log);
    void reach(int row); ///< by what the finger shows
    std::string walk();
};
