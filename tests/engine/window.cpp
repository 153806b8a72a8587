#include "engine/EngineTest.h"
#include "engine/GalleryWindow.h"
#include "kit/assets/SoundAction.h"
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
    first = nullptr;
    step(1);
    int before = Object::liveCount();
    {
        auto window = open();
        listen(window.get(), "touch", window, [&](TouchEvent& event) {
            if (event.touch(window, TouchPhase::Ended)) log += "window ";
        });
        step(0.5);
        look("window");
        EXPECT_NE(window->control<Label>("titleLab")->text(), "");
        EXPECT_EQ(window->control<Label>("textLab")->text(), GalleryWindow::kText);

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
        auto* box = dynamic_cast<ScrollContainer*>(find("scroll"));
        box->addContent(find("okBt"));
        find("okBt")->move(0, 0);
        EXPECT_EQ(press("okBt", "okBt"), "press3 ");
        log.clear();
        touch(TouchPhase::Began, box->toScreen({70, 20}));
        touch(TouchPhase::Moved, box->toScreen({40, 20}));
        touch(TouchPhase::Ended, box->toScreen({40, 20}));
        EXPECT_EQ(log, "window ") << "a swipe presses nothing";
        find("okBt")->setVisible(false);
        EXPECT_EQ(press("tabBt1", "tabBt1"), "choose1+ ");
        press("closeBt", "closeBt");
        EXPECT_TRUE(window->disposed());
        EXPECT_TRUE(window->_bigTexture->base()->released());
    }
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
    plus->move(tab->x() + tab->width() + 12, tab->y());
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
        for (int frames = int(std::lround(seconds * 60)); frames > 0; --frames) {
            Clock::step(1000 / 60.0);
            App::instance().frame(1 / 60.0);
        }
        return Screen::instance().picture()->pixel(int(middle.x), int(middle.y)) & 255;
    };
    unsigned coming = seen(2 / 60.0);
    tap("okBt");
    EXPECT_EQ(log, "press3 ");
    unsigned whole = seen(0.2);
    EXPECT_GT(whole, 40u);
    EXPECT_LT(coming, whole);

    window->closeWin();
    EXPECT_TRUE(window->disposed());
    EXPECT_EQ(seen(1 / 60.0), 0u);
}

TEST_F(SceneTest, aWindowThatCantBeLoadedClosesItself)
{
    text(std::string(kOverride) + "/xml/ui/Bag.xml", "<container url=''/>");
    text(std::string(kOverride) + "/xml/ui/Rank.xml", "<container url='image/ui/absent.ktx'/>");
    const std::pair<const char*, WindowSlot*> windows[] = {{"Bag", &Common::bagWin}, {"Rank", &Common::rankWin}};
    for (const auto& [layout, slot] : windows) {
        auto window = make<BaseUI>(layout, true);
        slot->set(window);
        root()->add(window);
        Common::isLockUI = true;
        settle();
        EXPECT_TRUE(window->disposed()) << layout;
        EXPECT_FALSE(*slot) << layout;
        EXPECT_FALSE(Common::isLockUI) << layout;
    }
    auto absent = make<BaseUI>("absent", true);
    settle();
    EXPECT_TRUE(absent->disposed());
    // If the update of a layout is damaged, the packaged one is used.
    text(std::string(kOverride) + "/xml/ui/Team.xml", "no layout");
    auto team = make<BaseUI>("Team", true);
    settle();
    EXPECT_TRUE(team->isReady());
    team->closeWin();
    // Closing the first window late doesn't clear the slot of the next one.
    auto first = make<BaseUI>("Skill", true), second = make<BaseUI>("Skill", true);
    Common::skillWin.set(second);
    first->closeWin();
    EXPECT_EQ(Common::skillWin.window(), second);
    second->closeWin();
    EXPECT_FALSE(Common::skillWin);
}
