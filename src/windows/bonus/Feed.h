#pragma once

#include "childclass/FeedClass.h"
#include "data/Windows.h"
#include "kit/Rows.h"

/// Four bonuses for the whole team. The player raises them with origin power or crystals.
class Feed : public FeedClass
{
public:
    void changeFeedType(int tab) override;
    void goToFeed() override;
    void gotoPvpShop() override;
    void gotoshop() override;
    void gotoVipWin() override;
    void closeVipBox() override;
    void dataReceive(int code, const Value& body) override;

private:
    void initialize() override;
    void showList(const Value& reached);
    void turnTo(int tab);
    void fetch();
    void told(int tab, const Value& info);
    void showInfo(const Value& info, bool hasRisen);
    void setLevel(int tab, int lv);
    void rise(int tab, bool paysCrystals);

    Tabs _tabs;
    std::map<int, int> _levels; ///< by bonus; empty until the list arrives
    int _raised = 0;            ///< the one whose new level is awaited
    int _owned = 0, _needed = 0;
};

namespace Common
{
inline Slot<Feed> feedWin;
}
void openFeedWindow();
