// How windows open and close.
#include "data/Common.h"
#include "kestor/Kestor.h"
#include "kit/BaseUI.h"
#include "native/update/UpdateManager.h"
#include "stage/MainRender.h"

#include <algorithm>

void openWindow(const char* layout, std::initializer_list<Value> arguments)
{
    const WindowRow& row = *windowRow(layout);
    MainRender* root = Common::gameMain->root();
    if (!root || *row.slot || (row.lock == Lock::Honour && Common::isLockUI)) return;
    bool wasLocked = Common::isLockUI;
    if (row.lock != Lock::None) Common::isLockUI = true;
    Ref<BaseUI> window = WindowMaker::makeWindow(row.layout, Value::list(arguments));
    if (!window) return void(Common::isLockUI = wasLocked);
    row.slot->set(window);
    root->add(window);
}

void Kestor::openTipBox(const std::string& message, Call callback, Call cancelCallBack, bool isAllowClose,
                        bool isShowCanel, int state)
{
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
