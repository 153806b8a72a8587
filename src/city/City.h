#pragma once

#include "childclass/CityClass.h"
#include "data/Windows.h"

class City;
class Hero;
class TalkTip;

namespace city
{
struct Jobs;
std::vector<Node*> controls(const City& city, int groups);
} // namespace city

/// The town: one street at a time, the people in it, and the HUD above. What it does stands in its jobs (city/Jobs.h);
/// here is what several of them share.
class City : public CityClass
{
public:
    using Heroes = std::vector<Kept<Hero>>;

    City();
    ~City() override;
    void dataReceive(int code, const Value& body) override;
    void refreshData() override;
    void closeWin() override;
    Node* getUiButton(const std::string& name) override;

    void guideTouched(const MyButton& button, const Touch& touch) override;

    // What the buttons open (city/Openers.cpp)
    void automatic() override;
    void changeButton() override;
    void mapBackCity() override;
    void openAchieve() override;
    void openActWin() override;
    void openBag() override;
    void openBigMap() override;
    void openBtGroup() override;
    void openBtGroup2() override;
    void openBtSystem() override;
    void openBuyFatigueBox() override;
    void openCard() override;
    void openChannelEntry() override;
    void openChatWin() override;
    void openDaily() override;
    void openDoubleHitWin() override;
    void openDownWin() override;
    void openFatigueInfo() override;
    void openFeedWin() override;
    void openFirstGift() override;
    void openForceWin() override;
    void openFunctionClose() override;
    void openFunctionGoto() override;
    void openGuildWin() override;
    void openHelper() override;
    void openLvUi() override;
    void openMagicBox() override;
    void openMailWin() override;
    void openMazeWin() override;
    void openMoneyTree() override;
    void openOfflineBox() override;
    void openPetWin() override;
    void openPvpWin() override;
    void openRaidWin() override;
    void openRole() override;
    void openShopWin() override;
    void openSkill() override;
    void openTeamWin() override;
    void openTower() override;
    void openTreasureWin() override;
    void openVipWin() override;
    void outRaid() override;
    void pickEquip() override;
    void pickTimeGift() override;
    void talkToNpc() override;
    void goToPetStore();
    void openRank();
    void openDownloadWindow();
    void openRaidWin2(int chooseRaid = -1);
    void openRecastingWin();

    // Who is on the street
    Weak<Hero> _myHero;   ///< the leader, once the street has its heroes
    Weak<Hero> _myPet;    ///< the player's own
    Heroes _myHeroArr;    ///< the leader's partners
    Heroes _otherHeroArr; ///< all that the frame step moves: partners, pets, other players, patrols, story actors
    Heroes _allHeroArr;   ///< everybody but pets and passers-by, exits too
    Ref<TalkTip> _myPetTalk;

    bool _isinitComplete = false;       ///< the town takes its replies
    bool _isLeaving = false;            ///< a fight or the runner takes over: nobody comes back to this town
    bool _isLoading = true;             ///< until everybody has stood for a second; the scene mask stays as long
    int _loadingNum = 0;                ///< frames for which it has
    int _npcId = 0;                     ///< `citylayout`: where the first street places the party, 0 = where he is
    Value _taskInfoArr = Value::list(); ///< the tasks last heard of; after a choice the chosen one alone
    Ref<Label> _userName, _headLv;
    Ref<Image> _headPic;

    const std::unique_ptr<city::Jobs> jobs;

    Ref<Container> _groupBtBigBox, _groupBt2BigBox; ///< the boxes that open over the bar
    Ref<Image> _redDot;                             ///< there are skill points to spend

    // The street's bounds
    int _minWidth = 0, _maxWidth = 0; ///< how far the leader walks
    int _mapWidth = 0;                ///< how far the camera goes

    int _tempNpcId = 0;           ///< the arrival point last asked for
    int _tagetCharpterId = -1;    ///< chapter of the task that was chosen last: exits lead to the map for another one
    bool _isStorying = false;     ///< a street story plays
    bool _isinitOpenCity = false; ///< the first own heroes end the battle that is still on screen

    void stop(); ///< nothing goes on by itself any more
    void ignoreTouches();

private:
    void initialize() override;
    void initTextureData();
    void touchEvent(TouchEvent& event);
};

namespace Common
{
inline Slot<City> cityWin;
}
