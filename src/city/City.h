#pragma once

#include "childclass/CityClass.h"
#include "data/Windows.h"

class City;
class Hero;
class TalkTip;

namespace city
{
struct Jobs;
} // namespace city

/// The town: one street at a time, the people in it, and the HUD. The work is done by its jobs (city/Jobs.h); this
/// class holds what several of them share.
class City : public CityClass
{
public:
    using Heroes = std::vector<ForwardRef<Hero>>;

    City();
    ~City() override;
    void dataReceive(int code, const Value& body) override;
    void refreshData() override;
    void closeWin() override;
    Node* getUiButton(const std::string& name) override;

    void guideTouched(const MyButton& button, const Touch& touch) override;

    // Called by the buttons (city/Openers.cpp)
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
    void openRank();
    void openDownloadWindow();
    void openRaidWin2(int chooseRaid = -1);
    void openRecastingWin();

    // The people in the street
    Weak<Hero> _myHero; ///< the leader; null until the street's heroes are there
    Weak<Hero> _myPet;  ///< the player's pet
    Heroes _myHeroArr;  ///< the leader's partners
    /// Everybody who is moved each frame: partners, pets, other players, patrols, actors of a story.
    Heroes _otherHeroArr;
    Heroes _allHeroArr; ///< everybody but pets and passers-by; also the exits
    Ref<TalkTip> _myPetTalk;

    bool _isinitComplete = false; ///< the town handles messages from the server
    bool _isLeaving = false;      ///< a fight or the gold run is about to begin, and this town will close
    /// True until everybody has been there for a second; the loading mask stays as long.
    bool _isLoading = true;
    int _loadingNum = 0; ///< frames since everybody is there
    /// `citylayout`: where the heroes start in the first street; 0 = where they are.
    int _npcId = 0;
    Value _taskInfoArr = Value::list(); ///< the current tasks; after the player has chosen one, only that one
    Ref<Label> _userName, _headLv;
    Ref<Image> _headPic;

    const std::unique_ptr<city::Jobs> jobs;

    Ref<Container> _groupBtBigBox, _groupBt2BigBox; ///< the boxes that open above the bar
    Ref<Image> _redDot;                             ///< shown while there are unused skill points

    // The limits of the street
    int _minWidth = 0, _maxWidth = 0; ///< of the leader's way
    int _mapWidth = 0;                ///< of the camera

    int _tempNpcId = 0; ///< the place of arrival that was last requested
    /// Chapter of the task that was chosen last. If that isn't the current chapter, exits open the map.
    int _tagetCharpterId = -1;
    bool _isStorying = false;     ///< a story is playing
    bool _isinitOpenCity = false; ///< when the player's heroes are there, the fight that is still on screen ends

    void stop(); ///< stops everything that goes on by itself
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
