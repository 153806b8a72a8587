/*
 * Asks the server for its notices, lists their titles and shows the text of the selected one. The
 * reply fills the list and selects the first row; from then on the list's change event leads to
 * showNotice().
 */
#include "windows/goals/Newssign.h"

#include "data/Game.h"
#include "kit/Ask.h"
#include "kit/BaseListItemRender.h"
#include "kit/Texts.h"

static WindowMaker
    maker({.layout = "Newssign", .slot = &Common::newssignWin, .codes = {13100, 13198}, .closeOrder = 23},
          [](const Value&) { return make<Newssign>(); });
void openNewssignWindow() { openWindow("Newssign"); }

constexpr unsigned kInk = 0x3A2508;

/// The title of a notice in the list.
class NoticeItem : public BaseListItemRender
{
public:
    NoticeItem()
    {
        _title->setMarkup(true);
        _title->setWrap(true);
        selectOnTap();
    }

private:
    void reDrawWithDataChanged() override
    {
        // Sets the background first, because the title takes its width and vertical place from the
        // size of that picture.
        selectedStateChanged();
        _title->setWidth(_ground->width() - 10);
        _title->setText(_data["Title"]);
        _title->setY(int(_ground->height() - _title->height()) / 2);
    }
    void selectedStateChanged() override { _ground->setTexture(picture(_isSelected ? "newsListBg1" : "newsListBg2")); }

    Ref<Image> _ground = put(make<Image>());
    Ref<Label> _title = addLabel(5, 0, 0, {.size = 16, .color = kInk, .bold = true, .align = Align::Center});
};

void Newssign::initialize()
{
    _newsList->setRow<NoticeItem>();
    _newsList->setLayout(ListLayout::vertical(4));
    _newsList->showBars = _newsInfo->showBars = true;
    // Attached before the request, so that the selection made by the reply already finds its
    // listener.
    listen(_newsList.get(), "change", this, &Newssign::showNotice);
    ask(this, 13100, {Common::serverId}, [this](const Value& notices) {
        _newsList->setItems(notices);
        // An empty list has no row 0 to select.
        if (!notices.empty()) _newsList->setSelectedIndex(0);
    });
}

void Newssign::showNotice()
{
    Value notice = _newsList->selectedItem();
    // Nothing is selected, so the text shown before stays.
    if (notice.isAbsent()) return;
    _newsTitle->setText(notice["StrTitle"]);
    showLongText(_newsInfo, notice["StrInfo"].toText(), {.size = 18, .color = kInk, .leading = 6});
}
