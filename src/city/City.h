#pragma once

#include "childclass/CityClass.h"
#include "data/Windows.h"

class City;
class Hero;
class TalkTip;

namespace city
{
class Actors;
class AutoWalk;
class ButtonBar;
class EquipBox;
class GuideHooks;
class Handover;
class HudState;
class Meeting;
class Movement;
class OnlineGift;
class Protocol;
class StoryPlayer;
class Streets;
class TaskList;
std::vector<Node*> controls(const City& city, int groups);
} // namespace city

/// The town: one street at a time, the people in it, and the HUD above. Its jobs stand in src/city, each with a
/// reference to this object, which keeps what several of them write.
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

    // The street (city/Streets, city/Actors, city/Movement, city/Meeting)
    void worldJump(int cityLayoutId);
    void clearAllRole(bool releaseLooks = true);
    bool deleteHero(Hero* hero);
    void hideOtherHero();
    void changeHeroWait();
    void sendGetRoleAgain();
    void jumpMap();
    void stopGather();
    void storyTimerStart(int ms);
    void sendExitRaid();

    // Leaving for a fight or the runner (city/Handover)
    void readyCloseWin();
    void onlyClearCityTexture();
    void finallyClear();
    void openBattle(int streetId);
    void openParkour(int chapterId);
    void sendGoFightByStory(int storyUserTaskId, int storyNowStep);
    void sendGoFightByNew(int battleId);
    void sendGoFightByGuild(int battleType, int battleId);

    // Tasks (city/TaskList)
    void clickTask(const Value& task);
    void chooseTaskByNew();
    void chooseTaskByOther();

    // What the HUD shows (city/HudState)
    void refreshPH();
    void refreshPHInfo();
    void refreshNowSp();
    void refreshAchieveData();
    void refreshShowMail();
    void refreshActivityStatus();
    void refreshSkillBt();
    void refreshDaily(bool flag);
    void changeRedDot();
    void showChatNum();
    void hideChatNum();
    void checkDownloadButton();
    void changeOpenLvBtn();
    void showEquipPick(const Value& equips);
    void chapterExplain();
    void showFinger();
    void hideFinger();
    void clearByUi(bool isShow = false);
    void loadOnlineGift();
    bool hasOnlineGift() const;
    void nextOnlineGift();

    // The button bar (city/ButtonBar)
    void initButtonBox();
    void refreshButtonBox();
    void reSetButton();
    void removeFirstButton();
    void removeOffLineButton();
    void removeOffLineButtonEff();

    // The guide and new functions (city/GuideHooks)
    void guideTouched(const MyButton& button, const Touch& touch) override;
    void uiButtonDo(const Touch* touch, const std::string& name);
    Point coverBoxPos() const;
    void taskNew(const Touch* touch);
    void showButton(bool show);
    void getNew();
    void getNewNoGuide();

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
    int _npcId = 0;                     ///< `citylayout`: where the next street places the party
    Value _taskInfoArr = Value::list(); ///< the tasks last heard of; after a choice the chosen one alone
    Ref<Label> _userName, _headLv;
    Ref<Image> _headPic;

private:
    friend class city::Actors;
    friend class city::AutoWalk;
    friend class city::ButtonBar;
    friend class city::EquipBox;
    friend class city::GuideHooks;
    friend class city::Handover;
    friend class city::HudState;
    friend class city::Meeting;
    friend class city::Movement;
    friend class city::OnlineGift;
    friend class city::Protocol;
    friend class city::StoryPlayer;
    friend class city::Streets;
    friend class city::TaskList;
    friend std::vector<Node*> city::controls(const City& city, int groups);

    void initialize() override;
    void initTextureData();
    void touchEvent(TouchEvent& event);
    void stop();
    void ignoreTouches();

    const std::unique_ptr<city::Actors> _actors;
    const std::unique_ptr<city::AutoWalk> _autoWalk;
    const std::unique_ptr<city::ButtonBar> _bar;
    const std::unique_ptr<city::EquipBox> _equips;
    const std::unique_ptr<city::OnlineGift> _gift;
    const std::unique_ptr<city::GuideHooks> _guide;
    const std::unique_ptr<city::Handover> _handover;
    const std::unique_ptr<city::HudState> _hud;
    const std::unique_ptr<city::Meeting> _meeting;
    const std::unique_ptr<city::Movement> _movement;
    const std::unique_ptr<city::Protocol> _protocol;
    const std::unique_ptr<city::StoryPlayer> _story;
    const std::unique_ptr<city::Streets> _streets;
    const std::unique_ptr<city::TaskList> _tasks;

    Ref<Container> _groupBtBigBox, _groupBt2BigBox; ///< the boxes that open over the bar
    Ref<Image> _redDot;                             ///< there are skill points to spend

    // The street's bounds
    int _minWidth = 0, _maxWidth = 0; ///< how far the leader walks
    int _mapWidth = 0;                ///< how far the camera goes

    int _tempNpcId = 0;           ///< the arrival point last asked for
    int _tagetCharpterId = -1;    ///< chapter of the task last chosen, -1 none
    bool _isStorying = false;     ///< a street story plays
    bool _isinitOpenCity = false; ///< the first own heroes end the battle that is still on screen
};

namespace Common
{
inline Slot<City> cityWin;
}
