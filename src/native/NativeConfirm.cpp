/*
 * Builds a modal dialog, reports the answer as an event and removes itself. The constructor counts
 * the dialog in _open and loads the pictures; build() runs when they have been handled. A button
 * or the end of the countdown leads to answer(), and disposal lowers the count again. _open is
 * shared by all dialogs, so each must be counted down exactly once.
 */
#include "native/NativeConfirm.h"

#include "data/Format.h"
#include "data/Game.h"
#include "kestor/Kestor.h"
#include "native/NativeButton.h"
#include "platform/display/Screen.h"

int NativeConfirm::_open = 0;

// Without a main object there is nothing to refresh; the count in _open is right all the same.
static void refreshTouches()
{
    if (Kestor* main = Common::gameMain.get()) main->refreshTouches();
}

NativeConfirm::NativeConfirm(std::string title, std::string content, unsigned buttonFlag)
    : _title(std::move(title)), _content(std::move(content)), _buttonFlag(buttonFlag)
{
    setName("NativeConfirm");
    // The count changes before the refresh, so that isAnyOpen() already gives the new answer
    // during it. onDispose() keeps the same order.
    ++_open;
    refreshTouches();
    load({{RESOURCE_ID, "qrk"}}, [this] { build(); });
}

NativeConfirm::~NativeConfirm()
{
    // Only a dialog that was never disposed is still counted here. Lowering the count twice would
    // make isAnyOpen() false while another dialog is open.
    if (!disposed()) --_open;
}

void NativeConfirm::onDispose()
{
    Container::onDispose();
    --_open;
    refreshTouches();
}

void NativeConfirm::build()
{
    add(nativeMask(0.5));
    Screen::instance().appeared(this);

    auto box = make<Container>();
    Ref<Node> window = NativeResourceManager::instance().getBitmapByName(RESOURCE_ID, "confirmWin");
    if (!window) window = make<Quad>(399, 233, 0xD9C49A); // the pictures are missing
    box->add(window);
    double width = window->width(), height = window->height();
    box->move(middle(Common::screenWidth, width), middle(Common::screenHeight, height));
    add(box);

    auto row = make<Container>();
    // The flags are bits: 1 shows the first button, 2 the second, 3 both. With neither, only a
    // countdown or removeMe() ends the dialog.
    if (_buttonFlag & ALERT_CONFIRM) row->add(button("confirm", "确定", 0xB5651D, "complete"));
    if (_buttonFlag & ALERT_CANCEL) row->add(button("cancel", "取消", 0x3A6EA5, "cancel"));
    // Each place comes from the button's own width, which suits buttons of equal width: at 132 the
    // second one starts at 177.
    for (int i = 0; i < row->count(); ++i) row->childAt(i)->setX((row->childAt(i)->width() + 45) * i);
    row->move(middle(width, row->width()), height - row->height() - 20);
    box->add(row);

    box->add(nativeText(_title, 95, 15, 210, {.size = 22, .color = 0xF1CA9F, .bold = true}));
    _contentText = nativeText(_content, 18, 0, 360, {.size = 18, .color = 0x352800});
    _contentText->setMarkup(true);
    _contentText->setWrap(true);
    // Markup and wrapping are set first because they decide the height. The text is centred in a
    // band of 90 that begins at 65: a height of 40 gives y = 90.
    _contentText->setY(65 + (90 - _contentText->textHeight()) / 2);
    box->add(_contentText);

    _isInit = true;
    // A countdown that was asked for before the dialog was built starts now, since tick() needs
    // _contentText.
    if (_countDownSecond) startCountDown();
    present();
}

Ref<Node> NativeConfirm::button(const char* name, const char* text, unsigned color, const char* answerType)
{
    // The handler keeps only the pointer to answerType, so it must outlive the button; string
    // literals do.
    auto button = nativeButton(RESOURCE_ID, name, this, [this, answerType] { answer(answerType); });
    if (!button->defaultSkin()) {
        button->setDefaultSkin(make<Quad>(132, 49, color));
        button->setLabel(text);
    }
    return button;
}

void NativeConfirm::answer(const char* type)
{
    // The event goes out before the removal, so listeners still find the dialog in place.
    dispatch(type);
    removeMe();
}

void NativeConfirm::appendCountDown(int second)
{
    _countDownSecond = second;
    if (_isInit) startCountDown();
}

void NativeConfirm::startCountDown()
{
    _startTimestamp = Clock::now();
    // A second call replaces the running timer, so two never tick side by side.
    cancel(_timer);
    _timer = every(this, 1s, [this] { tick(); });
    // Shows the first number at once and not after a second.
    tick();
}

void NativeConfirm::tick()
{
    // The rest is taken from the clock, so late ticks don't lengthen the countdown. The fraction
    // is cut off: of 10 seconds, 6 are shown after 3.2. Zero stays until a whole second past the
    // end, when -1 gives the answer.
    int remaining = int(_countDownSecond - (Clock::now() - _startTimestamp) / 1000);
    if (remaining < 0) return answer("complete");
    // Starts from _content each time, because the text on show has already lost its "{0}".
    _contentText->setText(strReplace(_content, remaining));
}
