#include "windows/goals/First.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Goods.h"
#include "windows/goods/Vip.h"

static WindowMaker maker({.layout = "First", .slot = &Common::firstWin, .codes = {13300, 13398}, .closeOrder = 18},
                         [](const Value&) { return make<First>(); });
void openFirstWindow() { openWindow("First"); }

void First::initialize() { setIsEveryDayFirst(Common::firstStatus == FirstStatus::Daily); }

void First::setIsEveryDayFirst(bool daily)
{
    _isEveryDayFirst = daily;
    _container_firstBox->setVisible(!daily);
    _container_dayFirstBox->setVisible(daily);
    if (!daily) {
        _movie_roleEffect->setFps(6);
        return _movie_roleEffect->play();
    }
    _movie_roleEffect->stop();
    ask(this, 13300, {Common::firstStatus},
        [this](const Value& goods) { showGoods(_giftBox, goods, {.width = 496, .step = 81}); });
}

void First::claim(Node* pressed)
{
    enum { Taken = 0, TopUpFirst = 1 };
    // Sent in the name of the town, whose button for the gift goes even if the player has closed this window meanwhile.
    // During a fight there is none.
    BaseUI* asker = Common::cityWin ? Common::cityWin.window() : this;
    auto then = [window = Weak<First>(this)](const Value& status) {
        // If the gift was taken before, only the answer was lost.
        bool isGiven = refused(13301, status) ? Common::firstStatus == FirstStatus::Given : status.toInt() == Taken;
        if (isGiven) Common::firstStatus = FirstStatus::Given;
        if (isGiven && Common::cityWin) Common::cityWin->jobs->bar.removeFirstButton();
        if (window && status.toInt() == TopUpFirst) follow([] { openVipWindow(false); });
        if (window && isGiven) window->closeWin();
    };
    askOnce(asker, pressed, 13301, {Common::firstStatus}, then);
}
