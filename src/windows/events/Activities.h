#pragma once

#include "childclass/ActivitiesClass.h"
#include "data/Windows.h"
#include "kit/Money.h"
#include "windows/events/Panels.h"

#include <memory>

class IActivitysSubWindow;

/// The events hub: the list of the player's activities, with a panel or a window for each. The panels are in the other
/// files of this folder; each has a reference to this object.
class Activities : public ActivitiesClass
{
public:
    /// `openSubWindow`: flags of the panels to open; 0 = the list.
    explicit Activities(unsigned openSubWindow);
    ~Activities() override;
    void closeWin() override;
    void dataReceive(int seq, const Value& data) override;

    void openWindow(unsigned flag);
    void visibleWindow(unsigned flag, bool isShow);
    /// Closes the current panel. If the list isn't open below it, closes the hub.
    void backToRoom() override;
    /// Called when the player has chosen a place in the window Guide: returns to the list, or closes the hub if the
    /// place is elsewhere.
    void callBack(int way);
    TooPoor whenTooPoor(); ///< for canPay(): calls callBack() when the player goes to get more

    // The boxes that all panels share
    void initGoodsInfoWindow(const Value& goods);
    /// Shows a list of goods. If `take` is given, there is a button that closes the list and calls it.
    void initGoodsListInfoWindow(unsigned titles, const Value& goods, std::function<void()> take = {});
    void noteTaken(const Value& goods); ///< hides that button if the list shows these goods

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
    static const Part* partOf(const Value& activity); ///< null for a kind without a panel

    void initialize() override;
    void makePanels();
    void showEntries();
    void open(const Part& part, int activityId);
    void initSubWindow(const Part& part, int activityId);
    Container* boxOf(const Part& part) const;
    void leadOut();

    const unsigned _readyOpenWindow;
    unsigned _currentFlag = 0; ///< flags of everything that is shown
    Ref<Container> _subWindowLayer = make<Container>();
    std::map<unsigned, Ref<BaseUI>> _window_RefMap; ///< from the start of loading until they have faded out
    std::function<void()> _getCallBack;             ///< claims the goods in the rewards list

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
