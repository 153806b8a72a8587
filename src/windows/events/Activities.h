#pragma once

#include "childclass/ActivitiesClass.h"
#include "data/Windows.h"
#include "kit/Money.h"
#include "windows/events/Panels.h"

#include <memory>

class IActivitysSubWindow;

/// The events hub: the list of what runs for the player, and a panel or a window for each. Its panels stand beside this
/// file, each with a reference to this object.
class Activities : public ActivitiesClass
{
public:
    /// Opens on the panels of these flags, or on the list.
    explicit Activities(unsigned openSubWindow);
    ~Activities() override;
    void closeWin() override;
    void dataReceive(int seq, const Value& data) override;

    void openWindow(unsigned flag);
    void visibleWindow(unsigned flag, bool isShow);
    /// From a panel to the list; without a list beneath it the hub closes.
    void backToRoom() override;
    /// The player comes back from the where-to-get window, by one of its ways.
    void callBack(int way);
    TooPoor toMore(); ///< for canPay(): leads there and back

    // The boxes that all panels share
    void initGoodsInfoWindow(const Value& goods);
    /// With a button that closes it and takes them, if there is something to take.
    void initGoodsListInfoWindow(unsigned titles, const Value& goods, std::function<void()> take = {});

    // The windows that it hosts
    IActivitysSubWindow* getSubWindowInstance(unsigned windowDefined) const;
    void setSubWindowInstance(unsigned windowDefined, BaseUI* window);

    // Buttons of the panels
    void pickWriteGift() override;
    void dailyWrite() override;
    void writeOld() override;
    void pickGiftAct4() override;
    void stoneGiftBag() override;
    void buyStoneGoods() override;
    void activationNum() override;
    void receiveFatigue() override;
    void closeMinWin() override { backToRoom(); }
    void closeFatigueActBox() override { backToRoom(); }

private:
    struct Part;
    class Panel;
    class Sign;
    class SectionPass;
    class FightRank;
    class Steps;
    class LightStone;
    class GiftCode;
    class Fatigue;
    class OnlineGift;
    static const std::vector<Part>& parts();
    static const Part* partOf(const Value& activity); ///< none for a kind without a panel

    void initialize() override;
    void makePanels();
    void showEntries();
    void open(const Part& part, int activityId);
    void initSubWindow(const Part& part, int activityId);
    Container* boxOf(const Part& part) const;
    void leadOut();

    const unsigned _readyOpenWindow;
    unsigned _currentFlag = 0; ///< what is shown
    Ref<Container> _subWindowLayer = make<Container>();
    std::map<unsigned, Ref<BaseUI>> _window_RefMap; ///< from before they have loaded until they have faded
    std::function<void()> _getCallBack;             ///< takes what the rewards list shows

    std::unique_ptr<Sign> _sign;
    std::unique_ptr<SectionPass> _pass;
    std::unique_ptr<FightRank> _rank;
    std::unique_ptr<Steps> _levels, _powers, _cards;
    std::unique_ptr<LightStone> _stones;
    std::unique_ptr<GiftCode> _code;
    std::unique_ptr<Fatigue> _fatigue;
    std::unique_ptr<OnlineGift> _online;
};

namespace Common
{
inline Slot<Activities> activitiesWin;
}
void openActivitiesWindow(unsigned openSubWindow = 0);
