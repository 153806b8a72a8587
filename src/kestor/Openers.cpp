// How windows open and close.
#include "data/Common.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "native/update/UpdateManager.h"
#include "platform/display/Screen.h"
#include "stage/MainRender.h"
#include "windows/TipBox.h"

#include <algorithm>

static bool isLink = false;     ///< the player has followed a link to the next window that opens
static Weak<BaseUI> lastOpened; ///< by openWindow()

BaseUI* follow(const std::function<void()>& open)
{
    lastOpened = nullptr;
    isLink = !isGuided(); // a lesson points at the windows as they are
    open();
    isLink = false;
    return lastOpened.get();
}

/// Brings a window that lies below others to the top. One without arguments has a single page and stays as the player
/// has left it. All others are closed, to be opened anew on the page that the link leads to.
static void bringUp(Ref<BaseUI> window, bool hasPages)
{
    if (hasPages) return window->closeWin();
    Common::gameMain->root()->add(window);
    Screen::instance().appeared(window);
    readViewsAgain(); // the player may have bought something in the windows above
    lastOpened = window;
}

void openWindow(const char* layout, std::initializer_list<Value> arguments)
{
    const WindowRow& row = *windowRow(layout);
    MainRender* root = Common::gameMain->root();
    if (std::exchange(isLink, false) && *row.slot) bringUp(row.slot->window(), arguments.size());
    if (!root || *row.slot || (row.lock == Lock::Honour && Common::isLockUI)) return;
    bool wasLocked = Common::isLockUI;
    if (row.lock != Lock::None) Common::isLockUI = true;
    Ref<BaseUI> window = WindowMaker::makeWindow(row.layout, Value::list(arguments));
    if (!window) return void(Common::isLockUI = wasLocked);
    row.slot->set(window);
    root->add(window);
    lastOpened = window;
}

void Kestor::openTipBox(const std::string& message, Call callback, Call cancelCallBack, bool isAllowClose,
                        bool isShowCanel, int state)
{
    if (Common::tipBoxWin) return; // an open question stays, even if a link asks another one
    openWindow("TipBox", {message, Callback::of(std::move(callback)), Callback::of(std::move(cancelCallBack)),
                          isAllowClose, isShowCanel, state});
}

void Kestor::closeAllWinodws()
{
    static const auto rows = [] {
        std::vector<WindowRow> rows;
        for (const WindowRow& row : windowRows())
            if (row.closeOrder) rows.push_back(row);
        std::ranges::sort(rows, {}, &WindowRow::closeOrder);
        return rows;
    }();
    for (const WindowRow& row : rows)
        if (*row.slot && !(row.staysInGuide && row.staysInGuide == Common::newGuideSortId))
            Ref<BaseUI>(row.slot->window())->closeWin(); // keeps the window alive until closeWin() has ended
    UpdateManager::updateManager().closeUpdateWindow();
}
