/*
 * Plays the guide through a table of bonus windows and compares what it does with an expected log.
 * Each row of the table gives the sort of guide, the call that opens the window, the controls to
 * touch and the log. For each row the test adds a fresh CountingGuide, opens the window and passes
 * touches to guideProcess, noting the requests and the step count after each. The guide and the
 * windows are closed at the end of a row, because the next one uses the same globals.
 */
#include "BonusTest.h"

#include "data/Identifiers.h"
#include "game/CountingGuide.h"
#include "server/State.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/Feed.h"
#include "windows/bonus/Force.h"
#include "windows/bonus/Magic.h"
#include "windows/bonus/Pet.h"
#include "windows/bonus/PetStore.h"
#include "windows/goals/NewGuide.h"

namespace
{

struct Lesson {
    int sort;
    std::function<void(Kestor&)> open;
    const WindowSlot& window;
    std::vector<const char*> targets; ///< touched one after the other
    // "1 12301 1|0|0; 3" reads: one step once the window is open, then the touch sends 12301 with
    // 1|0|0, and the guide stands at 3. A touch that sends nothing adds only its count, like the 5
    // in the card's row.
    const char* asked;                ///< by each, with the steps of the guide so far
};

} // namespace

TEST_F(BonusTest, theGuideTeachesEachWindow)
{
    const Lesson lessons[] = {
        {NewGuideSort::Force,
         [](Kestor& main) { openForceWindow(); },
         Common::forceWin,
         {"forceBt"},
         "1 12301 1|0|0; 3"},
        {NewGuideSort::Feed, [](Kestor& main) { openFeedWindow(); }, Common::feedWin, {"feedBt"}, "1 12102 1|0; 3"},
        {NewGuideSort::Magic, [](Kestor& main) { openMagicWindow(); }, Common::magicWin, {"img_nounlock1"}, "1 2"},
        {NewGuideSort::Card,
         [](Kestor& main) { openCardWindow(); },
         Common::cardWin,
         {"_takeCardBt", "getitem", "item", "_equipBt"},
         "1 11802; 3 11803 {}; 5 7 11807 801|0; 8"},
        {NewGuideSort::Pet,
         [](Kestor& main) { openPetWindow(); },
         Common::petWin,
         {"btn_petLvUp", "btn_petLvUpBt"},
         "1 13801 92; 3 13802 92|0; 13801 92; 5"},
        {NewGuideSort::PetStore, [](Kestor& main) { openPetStoreWindow(); }, Common::petStoreWin, {"item"}, "1 2"},
    };
    enterTown();
    part(*peer, "Magic").clear();
    part(*peer, "Cards")[0].set("Position", 0);
    for (const Lesson& lesson : lessons) {
        auto guide = make<CountingGuide>();
        main->root()->add(guide);
        Common::newGuideWin.set(guide);
        Common::newGuideSortId = lesson.sort;
        open([&] { lesson.open(*main); });
        std::string log = std::to_string(guide->steps) + " ";
        for (const char* target : lesson.targets) {
            peer->forget();
            ASSERT_TRUE(lesson.window.window()->getUiButton(target)) << target;
            // The touch lands where the guide's finger points, not on the target itself.
            Touch touch{.point = guide->finger};
            lesson.window.window()->guideProcess(&touch);
            settle();
            step(0.5);
            log += asked(windowRow(lesson.window.window()->className())->codes.first / 100) +
                   std::to_string(guide->steps) + " ";
        }
        // Only the card's row contains {}, which stands for an id that is known at run time.
        std::string askedPlayer = part(*peer, "CardAsking")["UserList"][0]["Id"].toText();
        EXPECT_EQ(log, replaceAll(lesson.asked, "{}", askedPlayer) + " ");
        Common::newGuideSortId = 0;
        guide->closeWin();
        main->closeAllWinodws();
        if (Common::feedWin) Common::feedWin.window()->closeWin();
    }
}
