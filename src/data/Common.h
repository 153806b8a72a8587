#pragma once

#include "data/Windows.h"
#include "platform/io/Xml.h"

#include <array>

class ClientSocket;
class GpuStage;
class Hero;
class ItemMovie;
class Kestor;
class MainUIWin;
class NativeLogin;
class Parkour;
class RoleObj;
class UpdateInfo;

/// State that the whole program shares: constants, the big objects, one slot for each window, the player as the server
/// tells it. Member names are part of the protocol; the values that the server may write by name stand in a table
/// beside.
class Common : public WindowSlots
{
public:
    Common() = delete;

    static constexpr int Fps = 60;
    static constexpr int BaseMapY = 390; ///< the ground line: actors stand with their feet on it
    static constexpr int MapPx = -10, MapPy = -15;
    static constexpr int MaxRoleId = 6;
    static constexpr int FpsWait = 4, FpsWalk = 12, FpsAttack = 20;
    static constexpr double JumpFpsNumDown = 2.5, JumpFpsNumUp = 1.22;
    static constexpr int FixTimeNum = 15, MiniMapNum = 16;
    inline static int screenWidth = 854, screenHeight = 480;

    // The program's big objects
    inline static Weak<Kestor> gameMain;
    inline static Kept<GpuStage> gpuStage;
    inline static Kept<ClientSocket> socketConn;
    inline static Kept<MainUIWin> mainUIWin;
    inline static Kept<ItemMovie> itemMovie;
    inline static Kept<NativeLogin> loginWin;
    inline static Kept<Parkour> parkourScene;
    inline static Kept<UpdateInfo> updateInfo;
    inline static Value initLoginData;
    inline static Xml xmlEffect, xmlEffect2, xmlCommon, xmlIcon;
    inline static std::vector<Xml> xmlBg, xmlMiniMap;

    // Who plays
    inline static int userId = 0;
    inline static std::string userName, userLv;
    inline static int serverId = 1;
    inline static std::string serverName;
    inline static int userGuildId = 0, userPower = 0, arenaDot = 0, achieveNum = 0, firstStatus = 0;
    inline static bool isBindRole = false;
    inline static std::array<Kept<RoleObj>, MaxRoleId> roleInfoList; ///< by hero class 1 to 5

    inline static int money = 0;     ///< crystals
    inline static int gameMoney = 0; ///< gold

    // VIP level and what it allows
    inline static int vipLv = 0;
    inline static std::string vipTime;
    inline static bool isVipForever = false;
    inline static int nowVipExp = 0, maxVipExp = 0;
    inline static int vipRefreshSpeedFBNum = 0, vipRefreshExpFBNum = 0, vipRefreshMaterialFBNum = 0,
                      vipSkillRaidNum = 0;
    inline static bool vipIsOpenStrengthenTen = false, vipIsAllowBuyAlchemy = false, vipIsAllowBuySkillPoint = false,
                       vipIsAllowBuyArenaNum = false;
    inline static int vipFeedNum = 0, vipForceNum = 0, vipCardNum = 0;
    inline static bool vipSweepByOneStar = true, vipRepeateSweep = true, vipAllowAuto = true;
    inline static bool vipIsOpenRefreshShop = false, vipDailyGift = false, vipGiftByOnce = false,
                       vipIsStrengthenNoTime = false, vipIsOpenMySteryShop = false, vipIsOpenBlackMarket = false;
    inline static int vipBuyDoubleRewardNum = 0, vipBuyMoneyNum = 0, vipSpMaxNum = 0, vipFreeGoldRaid = 0,
                      vipUseStoneMaxNum = 0;

    // What the whole team adds to every hero
    inline static int aiHp = 0, aiAtk = 0;
    inline static int cardAtk = 0, cardMAtk = 0, cardDef = 0, cardMDef = 0, cardCrit = 0, cardHp = 0, cardMp = 0;
    inline static int magicAtk = 0, magicMAtk = 0, magicDef = 0, magicMDef = 0, magicCrit = 0, magicHp = 0, magicMp = 0;
    inline static int petAtk = 0, petMAtk = 0, petDef = 0, petMDef = 0, petCrit = 0, petHp = 0, petMp = 0;
    inline static double forceCrit = 2, forceSuckHp = 0, forceAttackAddMp = 0, forceAddHpNoBattle = 0;
    inline static int aiSkillLuck = 0, aiSkillTrend = 0;

    // Stamina, skill points, the wait for strengthening
    inline static int nowPH = 0, maxPH = 0, replyMin = 0, replyPoint = 0;
    inline static std::string strPHTime;
    inline static int nextReplyTime = 0, allReplyTime = 0, buyPHNum = 0, maxBuyPHNum = 0, buyPHNeedMoney = 0, buyPH = 0;
    inline static int nowSp = 0, strengthenTimer = 0;

    // Guide and unlocks
    inline static int step = 0, newGuideSortId = 0;
    inline static bool isNavigationOpen = true; ///< the town's button bar is retracted
    inline static Value getNewGuideSkillArr = Value::list(), getNewFunctionArr = Value::list();
    inline static Value getNewSkillObj = Value::record();
    inline static Value buttonList = Value::list(), otherbuttonList = Value::list();
    inline static Value battlebuttonList = Value::record(); ///< by name

    // Where the player is
    inline static int cityId = 1;
    inline static std::string cityPic;
    inline static int chapterId = 1, chapterOrder = 0, streetId = 1, groupCityStreetId = -1;
    inline static bool isCityOut = false;
    inline static int cityDir = 0;
    inline static Value miniMapList = Value::list();
    inline static int nowTaskId = 0;
    inline static bool isLoginOpenCity = false, isFirstMove = false;
    inline static int nextStreedId = 0, backStreedId = 0;
    inline static bool isReadyAutoMove = false, isNeedJumpStreet = false;
    inline static int autoMoveTargetId = 0, autoMoveMapX = 0, autoMoveStreetId = 0;
    inline static Weak<Hero> nowFightHero;
    inline static int nowEnemyMapX = 0;
    inline static bool isFromBattle = false;
    inline static int maxHeroNum = 20;

    // The coming or running battle, and what opens after it
    inline static bool isRaceRaid = false, isTrialRaid = false, isExpRaid = false, isMatRaid = false,
                       isSuperRaid = false;
    inline static bool isTowers = false, isFromTowers = false;
    inline static int nowTowLayer = 0, maxTowLayer = 0;
    inline static bool isArena = false;
    inline static int arenaSort = 0, showArenaUiId = 0, beforeHeadRoleId = 0, nowHeadRoleId = 0;
    inline static bool isGuildBattle = false, isGuild3Battle = false;
    inline static double currRaidRoleId = 0;
    inline static int _radiTime = 300, superRaidStar = 0;
    inline static bool isBackCityOpenMaze = false;
    inline static Value mazeTollgate;
    inline static bool isNeedBackUpMyTeam = true;
    inline static std::vector<Kept<RoleObj>> backUpRoleInfoList; ///< empty or six slots
    inline static bool isBattleLose = false;

    // Inside a battle
    inline static bool isAllowAction = true, isStop = false, isBattleOver = false, isRelive = false,
                       isComboSkill = false;
    inline static int batterSp = 0, NowMaxSp = 2000, nowBatter = 0, maxBatter = 0, ArenaTimes = 1;
    inline static bool hasAiOnMyHero = false, isAutoUseHp = false, isAutoUseMp = false, isUseHpTip = true,
                       isUseMpTip = true;
    inline static int raceGameMoney = 0, raceMoney = 0, expRaidExpNum = 0;

    inline static bool isLoginFinish = false;
    inline static bool isLockUI = false; ///< a window that locks the interface is open
    inline static int mNumLostTextures = 0;

    // Lists and notices from the server
    inline static Value activityList, dailyTaskList = Value::list(), onlineGiftList;
    inline static int hasOnlineTime = 0;
    inline static double currentOnline = 0;
    inline static Value privateChatArr = Value::list();
    inline static int newMailNum = 0;
    inline static bool isMailShow = false;
    inline static int offlineExpTime = 0, offlineGoldTime = 0, cardNum = 0;
    inline static Value guileObj = Value::record();
    static bool isGetOffline() { return offlineExpTime == 0 && offlineGoldTime == 0; }

    // Settings and notices that wait
    inline static bool isHaveSound = true, isHaveMusic = true, isHiderOtherHero = false;
    inline static bool isShowLvUp = false, isShowRedDot = true;

    // The server may write them; nobody reads them
    inline static int skillTimer = 0, battleId = 0;
    inline static bool isStopStrengthen = false, isLockBatleReport = false, isChangeChapter = false;
};
