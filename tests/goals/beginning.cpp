// The first minutes of a new account, on the real client, town and fights.
#include "GuideTest.h"

#include <fmt/format.h>

class Beginnings : public GuideTest
{
protected:
    static std::string place()
    {
        return fmt::format("task{:02}_guide{:02}_{:02}", Common::nowTaskId, Common::newGuideSortId, Common::step);
    }
    /// Plays on until it holds, with a picture of every row; gives the place where nothing has gone on for a minute.
    template <class F> std::string playUntil(F holds)
    {
        constexpr double kReads = 0.6, kStuck = 60;
        std::string last;
        for (double since = 0; !holds(); since += 0.1) {
            step(0.1);
            settle();
            if (std::string now = place(); now != last) last = now, since = 0;
            if (since > kStuck) return last;
            if (since < kReads) continue;
            if (since < kReads + 0.1) look("first_" + last);
            play();
        }
        return "";
    }
};

/// It touches only what the finger shows, and fights where it is free.
TEST_F(Beginnings, leadFromTheFilmIntoTheFirstStage)
{
    enterAnew();
    EXPECT_EQ(playUntil([] { return Common::isLoginFinish && !Common::newGuideWin; }), "");
    EXPECT_EQ(peer->player["Step"].toInt(), 0) << "it is over for good";
    EXPECT_NE(Common::userName, "初心少侠") << "it has a name";
    EXPECT_EQ(playUntil([&] { return inFight() && Common::streetId == 7; }), "");
    EXPECT_FALSE(Common::newGuideWin);
}
