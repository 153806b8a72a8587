/*
 * Follows windows through their whole life: loading, fading in, answering touches, closing and
 * giving their memory back. The gallery window writes what its controls do into a string that the
 * test hands over, such as "press3 " or "choose1+ ", and the tests compare that string after each
 * touch. The string is declared before the window because the window keeps writing to it. Other
 * tests put changed or broken layouts in place of the packaged ones and check which layout is
 * used, or that the window closes itself.
 */
#include "engine/EngineTest.h"
#include "engine/GalleryWindow.h"
#include "kit/assets/SoundAction.h"
#include "platform/base/Log.h"
#include "platform/time/Loop.h"
#include "windows/adventure/Rank.h"
#include "windows/goods/Bag.h"
#include "windows/heroes/skill/Skill.h"

TEST_F(SceneTest, aWindowAnswersItsTouchesAndLeavesNothingBehind)
{
    std::string log;
    auto open = [&] {
        auto window = make<GalleryWindow>(log);
        root()->add(window);
        settle();
        EXPECT_TRUE(window->isReady());
        return window;
    };
    // Creates what is never freed: drawn letters and loaded sounds.
    auto first = open();
    Screen::instance().picture();
    SoundAction::playSound("button");
    first->closeWin();
    // The closed window would still count as a live object as long as this reference holds it.
    first = nullptr;
    step(1);
    int before = Object::liveCount();
    {
        auto window = open();
        // Notes touches that end after reaching the window itself, which shows whether a control
        // has taken them before.
        listen(window.get(), "touch", window, [&](TouchEvent& event) {
            if (event.touch(window, TouchPhase::Ended)) log += "window ";
        });
        step(0.5);
        look("window");
        EXPECT_NE(window->control<Label>("titleLab")->text(), "");
        EXPECT_EQ(window->control<Label>("textLab")->text(), GalleryWindow::kText);

        // Touches the middle of one control, lifts the finger on the middle of another and returns
        // what was logged meanwhile. The middle is worked out anew for each press, so it stays
        // right after a control has moved.
        auto press = [&](const char* began, const char* ended) {
            auto centre = [&](const char* name) {
                Node* node = find(name);
                return node->toScreen({node->localBounds().width / 2, node->localBounds().height / 2});
            };
            log.clear();
            Screen::instance().forgetTaps();
            touch(TouchPhase::Began, centre(began));
            touch(TouchPhase::Ended, centre(ended));
            return log;
        };
        EXPECT_EQ(press("okBt", "okBt"), "press3 ");
        EXPECT_EQ(press("okBt", "tabBt1"), "window ") << "the window gets touches that no control took";
        EXPECT_EQ(press("tabBt1", "okBt"), "window ");
        EXPECT_EQ(press("tabBt1", "tabBt1"), "choose1+ ");
        EXPECT_EQ(press("tabBt1", "tabBt1"), "window ") << "a selected tab takes no touches";
        EXPECT_EQ(press("tabBt2", "tabBt2"), "choose2+ ");
        // The button moves into the scroll container, where a press must still reach it although
        // the container also watches for swipes.
        auto* box = dynamic_cast<ScrollContainer*>(find("scroll"));
        box->addContent(find("okBt"));
        find("okBt")->move(0, 0);
        EXPECT_EQ(press("okBt", "okBt"), "press3 ");
        log.clear();
        // The finger slides 30 to the left before it lifts, which makes this a swipe and no press.
        touch(TouchPhase::Began, box->toScreen({70, 20}));
        touch(TouchPhase::Moved, box->toScreen({40, 20}));
        touch(TouchPhase::Ended, box->toScreen({40, 20}));
        EXPECT_EQ(log, "window ") << "a swipe presses nothing";
        find("okBt")->setVisible(false);
        // tabBt1 takes touches again, because tabBt2 has been selected since its last press.
        EXPECT_EQ(press("tabBt1", "tabBt1"), "choose1+ ");
        press("closeBt", "closeBt");
        EXPECT_TRUE(window->disposed());
        EXPECT_TRUE(window->_bigTexture->base()->released());
    }
    // The block has dropped the second window, and this second lets what is still running end.
    // Then the count must be back at the value taken after the first window, so anything a window
    // leaks shows up here.
    step(1);
    EXPECT_EQ(Object::liveCount(), before);
}

TEST_F(SceneTest, theSmallestButtonsTakeTouchesBesideThemThatNothingElseTakes)
{
    std::string log;
    auto window = make<GalleryWindow>(log);
    root()->add(window);
    settle();
    Node *plus = find("okBt"), *tab = find("tabBt2");
    for (Node* button : {plus, tab}) button->setWidth(28), button->setHeight(28);
    // Both buttons are 28 wide with a gap of 12 between them. Seen from the corner of okBt, the
    // tab reaches from -40 to -12.
    plus->move(tab->x() + tab->width() + 12, tab->y());
    // A touch 15 beside or above the button still presses it ({43, 14} and {14, -15}), one 18
    // beside it doesn't ({46, 14}). In the gap the nearer button wins: -3 is 3 from okBt and 9
    // from the tab, -9 the other way round. The order counts, since the touch at -9 selects the
    // tab on which the last one lands.
    const struct {
        Point at; // from the button's upper left corner
        const char* pressed;
    } cases[] = {{{14, 14}, "press3 "},   {{43, 14}, "press3 "}, {{14, -15}, "press3 "},
                 {{38, 38}, "press3 "},   {{46, 14}, ""},        {{-3, 14}, "press3 "},
                 {{-9, 14}, "choose2+ "}, {{-13, 14}, ""}}; // the last one is on the selected tab
    for (const auto& [at, pressed] : cases) {
        log.clear();
        Screen::instance().forgetTaps();
        tapAt(plus->toScreen(at));
        EXPECT_EQ(log, pressed) << at.x << ", " << at.y;
    }
}

TEST_F(SceneTest, aWindowFadesInAndTakesTouchesMeanwhile)
{
    std::string log;
    auto window = make<GalleryWindow>(log);
    root()->add(window);
    while (!window->isReady()) { // loading takes time, and the screen goes on
        Loop::waitForWork();
        Clock::step(100);
        App::instance().frame(0.1);
    }
    Point middle = find("okBt")->toScreen({find("okBt")->width() / 2, 8});
    auto seen = [&](double seconds) { // draws every frame, as on a device
        // Rounding keeps a product that comes out just below a whole number from losing a frame:
        // 0.2 seconds are 12 frames.
        for (int frames = int(std::lround(seconds * 60)); frames > 0; --frames) {
            Clock::step(1000 / 60.0);
            App::instance().frame(1 / 60.0);
        }
        // Only the lowest byte, one colour channel, is compared as the brightness.
        return Screen::instance().picture()->pixel(int(middle.x), int(middle.y)) & 255;
    };
    // Two frames after loading the button is still faint. The tap that follows must work all the
    // same, and 12 frames later the same point has to be brighter.
    unsigned coming = seen(2 / 60.0);
    tap("okBt");
    EXPECT_EQ(log, "press3 ");
    unsigned whole = seen(0.2);
    EXPECT_GT(whole, 40u);
    EXPECT_LT(coming, whole);

    window->closeWin();
    EXPECT_TRUE(window->disposed());
    // One frame after closing nothing is left at this point, so there is no fading out.
    EXPECT_EQ(seen(1 / 60.0), 0u);
}

TEST_F(SceneTest, aLayoutFromAnUpdateIsUsedUnlessTheWindowCantWorkWithIt)
{
    const std::string file = "xml/ui/Gallery.xml", end = "</container>";
    // Moving one control from 77 to 76 marks the updated layout: the place of "box" tells later
    // which of the two the window has used.
    const std::string updated = replaceAll(*Files::readPackagedNow(file), "mapx=\"77\"", "mapx=\"76\"");
    // Expects the text to be there before replacing it; otherwise a case could pass with an
    // unchanged layout.
    auto with = [&](const std::string& old, const std::string& fresh) {
        EXPECT_NE(updated.find(old), updated.npos) << old;
        return replaceAll(updated, old, fresh);
    };
    const struct {
        const char* change;
        bool isUsed;
        std::string layout;
    } cases[] = {
        {"other places", true, updated},
        {"more controls", true,
         with(end, "<info type='3'/><info type='99'/><info type='2' eventtype='ended' fun='press' arg='3'/>" + end)},
        {"a missing control", false, with("\"okBt\"", "\"noBt\"")},
        {"another type", false, with("type=\"4\" name=\"titleLab\"", "type=\"3\" name=\"titleLab\"")},
        {"an unknown function", false, with("\"press\"", "\"pres\"")},
        {"an unknown argument", false, with("arg=\"2\"", "arg=\"230\"")},
        {"half a file", false, updated.substr(0, updated.size() / 2)},
        {"a missing atlas", false, with("image/ui/gallery.ktx", "image/ui/absent.ktx")},
    };
    texture(std::string(kOverride) + "/image/ui/gallery.ktx");
    for (const auto& [change, isUsed, layout] : cases) {
        SCOPED_TRACE(change);
        Files::setRoots(kPackage, folder.storage()); // forgets which files were refused
        text(std::string(kOverride) + "/" + file, layout);
        int lines = 0;
        // Counts the log lines that end with the name of the layout. A refused layout has to be
        // reported once, a used one not at all.
        setLogSink([&](const std::string& line) { lines += line.ends_with(file); });
        std::string log;
        auto window = make<GalleryWindow>(log);
        root()->add(window);
        while (!window->isReady()) {
            EXPECT_FALSE(window->_bigTexture && window->_bigTexture->base()->released()) << "null while it loads";
            Loop::waitForWork();
            App::instance().frame(0.1);
        }
        // The sink refers to a counter that ends with this round of the loop, so it is taken away
        // first.
        setLogSink({});
        EXPECT_TRUE(window->isReady());
        EXPECT_EQ(find("box")->x(), isUsed ? 76 : 77);
        // The atlas of the update is 16 wide and the packaged one isn't, so the width shows where
        // the layout's texture came from.
        EXPECT_EQ(window->_layoutTexture->width() == 16, isUsed) << "layout and atlas belong together";
        EXPECT_EQ(window->_bigTexture->width(), 16) << "the update's data describe pictures in its own atlas";
        EXPECT_EQ(lines, isUsed ? 0 : 1);
        // Whichever layout was used, the window has to work with it.
        tap("tabBt2");
        EXPECT_EQ(log, "choose2+ ");
        window->closeWin();
        EXPECT_TRUE(window->_bigTexture->base()->released() && window->_layoutTexture->base()->released());
    }
}

TEST_F(SceneTest, aWindowThatCantBeLoadedClosesItself)
{
    // Two ways to fail after the layout was found: it names no atlas, or one that doesn't exist.
    // The window "absent" further down has no layout at all.
    text("package/xml/ui/Bag.xml", "<container url=''/>");
    text("package/xml/ui/Rank.xml", "<container url='image/ui/absent.ktx'/>");
    Files::setRoots(folder.path / "package", folder.storage());
    const std::pair<const char*, WindowSlot*> windows[] = {{"Bag", &Common::bagWin}, {"Rank", &Common::rankWin}};
    for (const auto& [layout, slot] : windows) {
        auto window = make<BaseUI>(layout, true);
        slot->set(window);
        root()->add(window);
        // Set as if the game were waiting for the window. A window that closes itself has to
        // release this lock as well as its slot.
        Common::isLockUI = true;
        settle();
        EXPECT_TRUE(window->disposed()) << layout;
        EXPECT_FALSE(*slot) << layout;
        EXPECT_FALSE(Common::isLockUI) << layout;
    }
    auto absent = make<BaseUI>("absent", true);
    settle();
    EXPECT_TRUE(absent->disposed());
    Files::setRoots(kPackage, folder.storage());
    // Closing the first window late doesn't clear the slot of the next one.
    auto first = make<BaseUI>("Skill", true), second = make<BaseUI>("Skill", true);
    Common::skillWin.set(second);
    first->closeWin();
    EXPECT_EQ(Common::skillWin.window(), second);
    second->closeWin();
    EXPECT_FALSE(Common::skillWin);
}
