/*
 * Tests single controls of the game inside the real render tree, by taps, touches, keys and time.
 * put() hangs a control into the root, where it can be drawn and touched, and step() or settle()
 * then lets deferred work happen before a result is checked. Pictures stands in for a battle
 * window wherever a control needs its textures or its phase, without starting a fight.
 */
#include "battle/Battle.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/GoodsSort.h"
#include "engine/EngineTest.h"
#include "kit/BaseListItemRender.h"
#include "kit/DigitStrip.h"
#include "kit/GoodsItem.h"
#include "kit/MyButton.h"
#include "kit/MyControls.h"
#include "kit/NumLabel.h"
#include "kit/Visual.h"
#include "stage/actors/HeroClip.h"

class GameControls : public SceneTest
{
protected:
    // The tree keeps the control alive, so the returned pointer holds only until the control is
    // removed from it.
    template <class T> T* put(Ref<T> control)
    {
        root()->add(control);
        return control;
    }
    struct Pictures : Battle {
        Pictures() : Battle() {}
        // Left empty so that the window loads without the set-up that Battle does here.
        void initialize() override {}
    };
    /// An open battle window, for its pictures.
    Ref<Battle> battle()
    {
        auto window = make<Pictures>();
        settle();
        EXPECT_TRUE(window->isReady());
        window->setVisible(false);
        root()->add(window);
        return window;
    }
};

TEST_F(GameControls, aTabIgnoresTapsWhileItIsSelected)
{
    auto tab = put(make<MyToggleButton>());
    tab->setDefaultSkin(make<Quad>(80, 40));
    tap(tab);
    tap(tab);
    EXPECT_TRUE(tab->isSelected());
    tab->setSelected(false);
    // Now each tap toggles: the first selects, the second deselects.
    tab->setIsSelectAble(true);
    tap(tab);
    tap(tab);
    EXPECT_FALSE(tab->isSelected());
}

TEST_F(GameControls, theRedDotAppearsWhenTheTownIsLoaded)
{
    auto button = put(make<MyButton>());
    button->setDefaultSkin(make<Quad>(80, 40));
    auto town = make<BaseUI>("City", false);
    Common::cityWin.set(town);
    button->showTip();
    settle();
    // Asked again because the first call came before the town had settled; the dot is then
    // expected as the last child.
    button->showTip();
    EXPECT_GT(button->childAt(button->count() - 1)->width(), 0);
    town->closeWin();
}

TEST_F(GameControls, aKeyHoldsItsButton)
{
    auto button = put(make<MyButton>());
    button->keyCode = 65;
    auto key = [&](int code, bool down) {
        Screen::instance().key(code, down);
        settle();
    };
    key(66, true);
    EXPECT_FALSE(button->isTouch);
    key(65, true);
    EXPECT_TRUE(button->isTouch);
    Common::battleWin.set(make<Pictures>());
    // The button is still held when the countdown begins: its release gets through, but a new
    // press is refused.
    Common::battleWin->_phase = battle::Phase::CountsDown;
    key(65, false);
    EXPECT_FALSE(button->isTouch) << "releasing a key always counts";
    key(65, true);
    EXPECT_FALSE(button->isTouch);
    key(65, false);
    key(66, false);
    Common::battleWin.clear();
}

struct LoggingRow : BaseListItemRender {
    void reDrawWithDataChanged() override { log += "data "; }
    void selectedStateChanged() override { log += _isSelected ? "selected " : "not "; }
    // Shared by all rows and not cleared between checks, so each expected text contains the
    // earlier ones.
    static inline std::string log;
};

TEST_F(GameControls, aRowRedrawsItsDataBeforeItsSelection)
{
    Value record = Value::record({{"a", 1}});
    auto row = make<LoggingRow>();
    row->setRowData(record);
    row->setIsSelected(true);
    // Both changes wait for this step, which redraws the data first and then the selection.
    step();
    EXPECT_EQ(LoggingRow::log, "data selected ");
    row->setRowData(record);
    step();
    EXPECT_EQ(LoggingRow::log, "data selected ");
    // A copy has equal content but is another record, and that is enough for a redraw. The
    // selection didn't change, so it isn't reported again.
    row->setRowData(record.copy());
    step();
    EXPECT_EQ(LoggingRow::log, "data selected data ");
}

struct Tile : BaseListItemRender {
    Tile() { add(make<Quad>(48, 48)); }
};

TEST_F(GameControls, pagesAndTheirSymbolsFollowEachOther)
{
    auto pages = put(make<PageList>());
    pages->setWidth(325);
    pages->setHeight(336);
    ListLayout layout = ListLayout::tiledRows(15, 15, 10);
    layout.paging = ListLayout::Across;
    pages->setLayout(layout);
    pages->setItemRendererType<Tile>();
    pages->setGap(-20);
    pages->list()->setItems(Value::list(std::vector<Value>(60)));
    step();
    // A page holds 25 tiles: 60 of them need 3 pages, and the 3000 below need 120.
    EXPECT_EQ(pages->pageIndicator()->pageCount(), 3);
    EXPECT_EQ(pages->pageIndicator()->y(), 316);
    pages->list()->scrollToPage(2, 0);
    step(0.6);
    EXPECT_EQ(pages->pageIndicator()->selectedIndex(), 2);
    // This point lies on the first symbol, so the touch goes from the third page straight to the
    // first.
    Point first = pages->pageIndicator()->toScreen({130, 10});
    touch(TouchPhase::Began, first);
    touch(TouchPhase::Ended, first);
    step(0.6);
    EXPECT_EQ(pages->list()->scrollX(), 0);
    pages->list()->setItems(Value::list(std::vector<Value>(3000)));
    step();
    const PageIndicator& symbols = *pages->pageIndicator();
    const Node& last = *symbols.childAt(symbols.count() - 1);
    EXPECT_EQ(symbols.pageCount(), 120);
    // 120 symbols share 325 px, less than 3 px each, so they have to be pushed together.
    EXPECT_LE(last.x() + last.width(), 325) << "they overlap";
}

TEST_F(GameControls, aSlotShowsItsCount)
{
    struct Case {
        int num, sort;
        bool preview;
        const char* text;
        bool shown;
    } cases[] = {{10000, GoodsSort::GameMoney, false, "1万", true},
                 {25, GoodsSort::Item, false, "25", true},
                 {10000, GoodsSort::Item, false, "10000", true},
                 {1, GoodsSort::Item, false, "1", false},
                 {5, GoodsSort::Item, true, "", false}};
    // One slot serves all cases, so each must fully replace the text and visibility left by the
    // one before.
    auto slot = put(make<GoodsItem>());
    Value asked;
    listen(root(), "requestShowGoodsInfo", slot, [&](Event& event) { asked = event.data; });
    for (const Case& c : cases) {
        Value goods = Value::record({{"Pic", "none"}, {"Num", c.num}, {"GoodsSortId", c.sort}, {"IsSp", c.preview}});
        slot->setGoodsData(goods);
        step();
        auto label = dynamic_cast<Label*>(slot->childAt(3));
        // Only money is shortened, 10000 to "1万"; a single item and a preview hide their count.
        EXPECT_EQ(label->text(), c.text);
        EXPECT_EQ(label->visible(), c.shown);
        // The right edge stays at 50 however wide the text is.
        EXPECT_DOUBLE_EQ(slot->childAt(2)->x() + slot->childAt(2)->width(), 50);
        // A tap asks for details only while this is on, which is the last case alone.
        slot->setIsDispatcher(c.preview);
        tap(slot);
        EXPECT_EQ(asked == goods, c.preview);
    }
}

TEST_F(GameControls, digitsStandSideBySide)
{
    auto window = battle();
    // Any texture would do, since only the sizes of the regions matter.
    auto atlas = make<TextureAtlas>(window->_bigTexture);
    atlas->addRegion("w1", {0, 0, 13, 20});
    atlas->addRegion("w2", {20, 0, 26, 20});
    auto label = make<NumLabel>(atlas, "w");
    label->setNum("12a");
    // The first digit takes 10 of its 13 px, the last its full 26, and the "a" without a picture
    // adds nothing.
    EXPECT_DOUBLE_EQ(label->width(), 10 + 26);
    EXPECT_EQ(label->number(), 0);

    auto strip = make<DigitStrip>(window, "skillBt1_2");
    strip->setNumber(-1);
    EXPECT_EQ(strip->pictureCount(), 0);
    strip->setNumber(0);
    EXPECT_EQ(strip->pictureCount(), 1);
    // Given as text, leading zeros are kept.
    strip->setStringNumber("000");
    EXPECT_EQ(strip->pictureCount(), 3);
    EXPECT_EQ(strip->getNumber("00")->pictureCount(), 2);
}

TEST_F(GameControls, aTipMovesRestsAndFades)
{
    auto tip = put(make<Quad>(10, 10));
    moveEffect(tip, 100, 50);
    step(0.5);
    EXPECT_NEAR(tip->x(), 100, 1e-9);
    step(0.95);
    // At 1.45 seconds the tip still rests in full; by 1.75 it is fading and by 2.15 it is gone.
    EXPECT_EQ(tip->alpha(), 1);
    step(0.3);
    EXPECT_LT(tip->alpha(), 1);
    // The tip removes itself, after which the plain pointer must not be used; the weak reference
    // can still be asked.
    Weak<Node> there = tip;
    step(0.4);
    EXPECT_FALSE(there);
}
