/*
 * Builds one page of controls in varied states, with its art drawn in code, and tests that the
 * picture survives the loss of the graphics context. build() leaves a finger on a button and an
 * input in focus. The test takes a picture, drops the context, draws again and compares the two
 * pixel by pixel. Only then does it lift the finger and clear the focus, to check that a page at
 * rest asks for no redraw.
 */
#include "platform/display/Changes.h"
#include "platform/ui/Button.h"
#include "platform/ui/Callout.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/List.h"
#include "platform/ui/PageIndicator.h"
#include "platform/ui/TextInput.h"
#include "screen/ScreenTest.h"

/// Draws every control on one page and saves it as "gallery.png".
class Gallery : public ScreenTest
{
protected:
    template <class T> T* put(Ref<T> node, double x, double y)
    {
        node->move(x, y);
        native()->add(node);
        return node;
    }
    static Ref<Texture> plate(int width, int height, unsigned color, unsigned edge)
    {
        auto bitmap = make<Bitmap>(width, height);
        // Fills a rounded box from four corner circles and two crossing bars. For a plate of 120
        // by 40, round(0, 6, edge) puts circles at x 6 and 114 and y 6 and 34, then bars of 108 by
        // 40 and 120 by 28.
        auto round = [&](double inset, double radius, unsigned fill) {
            double w = width - 2 * inset, h = height - 2 * inset;
            for (double x : {inset + radius, inset + w - radius})
                for (double y : {inset + radius, inset + h - radius}) bitmap->circle(x, y, radius, fill);
            bitmap->fill({inset + radius, inset, w - 2 * radius, h}, fill);
            bitmap->fill({inset, inset + radius, w, h - 2 * radius}, fill);
        };
        round(0, 6, edge);
        // Drawn over the first box and inset by 2, so that a border 2 pixels wide stays visible.
        round(2, 5, color);
        return bitmap->texture();
    }
    static Ref<Texture> dot(unsigned color)
    {
        auto bitmap = make<Bitmap>(12, 12);
        bitmap->circle(6, 6, 5.5, color);
        return bitmap->texture();
    }
    static Ref<Texture> arrow(unsigned color)
    {
        auto bitmap = make<Bitmap>(16, 10);
        bitmap->polygon({{8, 0}, {16, 10}, {0, 10}}, color);
        return bitmap->texture();
    }
    void build();
};

struct GalleryRow : Control, ListRow {
    explicit GalleryRow(Texture* plate)
    {
        add(make<Image>(plate));
        title->move(12, 4);
        info->move(12, 25);
        // The labels are initialised before the constructor's body runs, though they are declared
        // below it. Added after the plate, they lie on top of it.
        add(title);
        add(info);
        setContentSize(200, 46);
    }
    void setRowData(const Value& value) override
    {
        title->setText(value["name"]);
        info->setText(value["info"]);
    }
    void setRowSelected(bool selected) override { title->setColor(selected ? 0xFFD76B : 0xFFFFFF); }
    Ref<Label> title = make<Label>("", TextFormat{.size = 16, .bold = true});
    Ref<Label> info = make<Label>("", TextFormat{.size = 13, .color = 0xC9B79C});
};

void Gallery::build()
{
    auto gold = plate(120, 40, 0xB8792B, 0xF3D48A), dark = plate(120, 40, 0x7A4D1A, 0xC79B4F);
    auto grey = plate(120, 40, 0x666666, 0x999999), row = plate(200, 46, 0x4A3828, 0x7D6244);
    auto paper = plate(48, 48, 0xF4E7C8, 0x8A6A3C), box = plate(24, 24, 0x2B2118, 0xC79B4F);
    put(make<Quad>(854, 480, 0x2E2620), 0, 0);
    put(make<Label>("控件一览", TextFormat{.size = 26, .color = 0xFFD76B, .bold = true}), 20, 12)
        ->setOutline(1, 0x333333);

    TextFormat caption{.size = 18, .bold = true};
    auto up = put(make<Button>(gold, dark), 20, 60);
    up->setLabel("确定", caption);
    auto down = put(make<Button>(gold, dark), 150, 60);
    down->setLabel("按下", caption);
    auto off = put(make<Button>(gold, dark), 280, 60);
    off->setDisabledSkin(make<Image>(grey));
    off->setLabel("禁用", caption);
    off->setEnabled(false);
    for (int i = 0; i < 3; ++i) {
        auto tab = put(make<ToggleButton>(), 20 + i * 100, 110);
        tab->setDefaultSkin(make<Image>(dark));
        tab->setSelectedSkin(make<Image>(gold));
        tab->setLabel(std::array{"装备", "材料", "宝石"}[i], caption);
        tab->setWidth(95);
        tab->setSelected(i == 1);
    }
    for (bool on : {true, false})
        put(make<CheckBox>(make<Image>(box), make<Image>(dot(0xFFD76B)), on ? "不再提示" : "自动使用"), on ? 20 : 150,
            165)
            ->setSelected(on);

    put(make<Image>(plate(220, 36, 0x1C1610, 0x7D6244)), 20, 205);
    put(make<Image>(plate(220, 36, 0x1C1610, 0x7D6244)), 20, 250);
    auto input = put(make<TextInput>(), 30, 205);
    auto prompt = put(make<TextInput>(), 30, 250);
    for (TextInput* field : {input, prompt}) {
        field->setWidth(200);
        field->setHeight(36);
    }
    prompt->setPrompt("请输入名字", {.color = 0x8A7A64});
    input->type("青石少侠");

    auto group = put(make<LayoutGroup>(ListLayout::tiledRows(8, 8)), 20, 305);
    group->setWidth(220);
    // Four plates of 48 with three gaps of 8 take 216 of the 220 pixels, so the seven fall into
    // rows of four and three.
    for (int i = 0; i < 7; ++i) group->add(make<Image>(paper));

    auto list = put(make<List>(), 430, 60);
    list->setWidth(200);
    list->setHeight(250);
    list->setLayout(ListLayout::vertical(4));
    list->setRowFactory([row] { return make<GalleryRow>(row); });
    Value items = Value::list();
    for (const char* name : {"村长", "铁匠", "药师", "守卫", "裁缝", "说书人", "灵兽师"})
        items.push(Value::record({{"name", name}, {"info", "青石街 (0/1)"}}));
    list->setItems(items);
    list->setSelectedIndex(2);
    list->showBars = true;
    // Seven rows of 46 with gaps of 4 are 346 high in a view of 250. An offset of 30 cuts through
    // the first row.
    list->setScrollY(30);

    auto pages = put(make<List>(), 650, 60);
    pages->setWidth(180);
    pages->setHeight(180);
    auto tiles = ListLayout::tiledRows(8, 8, 10);
    tiles.paging = ListLayout::Across;
    pages->setLayout(tiles);
    pages->setRowFactory([paper] { return make<Button>(paper); });
    pages->setItems(Value::list(std::vector<Value>(22)));
    auto indicator = put(make<PageIndicator>(dot(0x7D6244), dot(0xFFD76B)), 650, 240);
    indicator->setWidth(180);
    // The number of pages follows from size, layout and items, so it is read after these are set.
    indicator->setPageCount(pages->pageCountX());
    // Nothing here links the indicator with the list; both are put on page 1 by hand.
    indicator->setSelectedIndex(1);
    pages->scrollToPage(1, 0, 0);

    // The button covers x 150 to 270 and y 60 to 100. The finger stays down until the test ends
    // the touch at the same point.
    touch(TouchPhase::Began, {200, 80}); // holds the second button
    input->setFocus();
    // The slice keeps 15 pixels on each side of the 48 pixel plate (15 + 18 + 15), which covers
    // its rounded corners.
    Callout::skin = {.background =
                         [paper] {
                             return make<SliceImage>(paper, Rect{15, 15, 18, 18});
                         },
                     .arrowUp = arrow(0xF4E7C8)};
    auto text = make<Label>("打开宝箱可得<font color='#C03020'>紫色装备</font>,每日三次。",
                            TextFormat{.size = 14, .color = 0x733A1C, .align = Align::Center});
    text->setMarkup(true);
    text->setWrap(true);
    text->setWidth(200);
    auto anchor = put(make<Image>(box), 600, 340);
    Callout::show(text, anchor);
    // The skin is static and would otherwise stay for later tests of the same run.
    Callout::skin = {};

    step(0.1);
}

TEST_F(Gallery, looksTheSameAfterALostContext)
{
    build();
    auto before = Screen::instance().picture();
    before->savePng("gallery.png");
    Screen::instance().loseContext();
    step();
    auto after = Screen::instance().picture();
    int different = 0;
    for (int y = 0; y < 480; ++y)
        for (int x = 0; x < 854; ++x) different += before->pixel(x, y) != after->pixel(x, y);
    EXPECT_EQ(different, 0);
    touch(TouchPhase::Ended, {200, 80});
    TextInput::focused()->clearFocus(); // or its caret would blink
    step(0.1);
    // The step before lets the effects of the lift and the lost focus settle; the count must then
    // stand still over the next one.
    uint64_t changes = redrawRequests;
    step(0.1);
    EXPECT_EQ(redrawRequests, changes) << "controls at rest ask for no new picture";
}
