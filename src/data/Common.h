#pragma once

#include "data/Fight.h"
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
namespace Common
{

inline constexpr int Fps = 60;
inline constexpr int BaseMapY = 390; ///< the ground line: actors stand with their feet on it
inline constexpr int MapPx = -10, MapPy = -15;
inline constexpr int MaxRoleId = 6;
inline constexpr int FpsWait = 4, FpsWalk = 12, FpsAttack = 20;
inline constexpr double JumpFpsNumDown = 2.5, JumpFpsNumUp = 1.22;
inline constexpr int FixTimeNum = 15, MiniMapNum = 16;
inline int screenWidth = 854, screenHeight = 480;

// The program's big objects
inline Weak<Kestor> gameMain;
inline Kept<GpuStage> gpuStage;
inline Kept<ClientSocket> socketConn;
inline Kept<MainUIWin> mainUIWin;
inline Kept<ItemMovie> itemMovie;
inline Kept<NativeLogin> loginWin;
inline Kept<Parkour> parkourScene;
inline Kept<UpdateInfo> updateInfo;
inline Value initLoginData;
inline Xml xmlEffect, xmlEffect2, xmlCommon, xmlIcon;
inline std::vector<Xml> xmlBg, xmlMiniMap;

// Who plays
inline int userId = 0;
inline std::string userName, userLv;
inline int serverId = 1;
inline std::string serverName;
inline int userGuildId = 0, userPower = 0, arenaDot = 0, achieveNum = 0, firstStatus = 0;
inline bool isBindRole = false;
inline std::array<Kept<RoleObj>, MaxRoleId> roleInfoList; ///< by hero class 1 to 5

inline int money = 0;     ///< crystals
inline int gameMoney = 0; ///< gold

// VIP level and what it allows
inline int vipLv = 0;
inline std::string vipTime;
inline bool isVipForever = false;
inline int nowVipExp = 0, maxVipExp = 0;
inline int vipRefreshSpeedFBNum = 0, vipRefreshExpFBNum = 0, vipRefreshMaterialFBNum = 0, vipSkillRaidNum = 0;
inline bool vipIsOpenStrengthenTen = false, vipIsAllowBuyAlchemy = false, vipIsAllowBuySkillPoint = false,
            vipIsAllowBuyArenaNum = false;
inline int vipFeedNum = 0, vipForceNum = 0, vipCardNum = 0;
inline bool vipSweepByOneStar = true, vipRepeateSweep = true, vipAllowAuto = true;
inline bool vipIsOpenRefreshShop = false, vipDailyGift = false, vipGiftByOnce = false, vipIsStrengthenNoTime = false,
            vipIsOpenMySteryShop = false, vipIsOpenBlackMarket = false;
inline int vipBuyDoubleRewardNum = 0, vipBuyMoneyNum = 0, vipSpMaxNum = 0, vipFreeGoldRaid = 0, vipUseStoneMaxNum = 0;

// What the whole team adds to every hero
inline int aiHp = 0, aiAtk = 0;
inline int cardAtk = 0, cardMAtk = 0, cardDef = 0, cardMDef = 0, cardCrit = 0, cardHp = 0, cardMp = 0;
inline int magicAtk = 0, magicMAtk = 0, magicDef = 0, magicMDef = 0, magicCrit = 0, magicHp = 0, magicMp = 0;
inline int petAtk = 0, petMAtk = 0, petDef = 0, petMDef = 0, petCrit = 0, petHp = 0, petMp = 0;
inline double forceCrit = 2, forceSuckHp = 0, forceAttackAddMp = 0, forceAddHpNoBattle = 0;
inline int aiSkillLuck = 0, aiSkillTrend = 0;

// Stamina, skill points, the wait for strengthening
inline int nowPH = 0, maxPH = 0, replyMin = 0, replyPoint = 0;
inline std::string strPHTime;
inline int nextReplyTime = 0, allReplyTime = 0, buyPHNum = 0, maxBuyPHNum = 0, buyPHNeedMoney = 0, buyPH = 0;
inline int nowSp = 0, strengthenTimer = 0;

// Guide and unlocks
inline int step = 0, newGuideSortId = 0;
inline bool isNavigationOpen = true; ///< the town's button bar is retracted
inline Value getNewGuideSkillArr = Value::list(), getNewFunctionArr = Value::list();
inline Value getNewSkillObj = Value::record();
inline Value buttonList = Value::list(), otherbuttonList = Value::list();
inline Value battlebuttonList = Value::record(); ///< by name

// Where the player is
inline int cityId = 1;
inline std::string cityPic;
inline int chapterId = 1, chapterOrder = 0, streetId = 1, groupCityStreetId = -1;
inline bool isCityOut = false;
inline int cityDir = 0;
inline Value miniMapList = Value::list();
inline int nowTaskId = 0;
inline bool isLoginOpenCity = false, isFirstMove = false;
inline int nextStreedId = 0, backStreedId = 0;
inline bool isReadyAutoMove = false, isNeedJumpStreet = false;
inline int autoMoveTargetId = 0, autoMoveMapX = 0, autoMoveStreetId = 0;
inline Weak<Hero> nowFightHero;
inline int nowEnemyMapX = 0;
inline bool isFromBattle = false;
inline int maxHeroNum = 20;

// The coming or running battle, and what opens after it
inline int nowTowLayer = 0, maxTowLayer = 0;
inline int arenaSort = 0, showArenaUiId = 0, beforeHeadRoleId = 0, nowHeadRoleId = 0;
inline double currRaidRoleId = 0;
inline int superRaidStar = 0;
inline bool isBackCityOpenMaze = false;
inline Value mazeTollgate;
inline bool isNeedBackUpMyTeam = true;
inline std::vector<Kept<RoleObj>> backUpRoleInfoList; ///< empty or six slots

// Inside a battle
inline bool isAllowAction = true, isStop = false, isBattleOver = false, isRelive = false, isComboSkill = false;
inline int batterSp = 0, NowMaxSp = 2000, nowBatter = 0, maxBatter = 0, ArenaTimes = 1;
inline bool hasAiOnMyHero = false, isAutoUseHp = false, isAutoUseMp = false, isUseHpTip = true, isUseMpTip = true;
inline int raceGameMoney = 0, raceMoney = 0, expRaidExpNum = 0;

inline bool isLoginFinish = false;
inline bool isLockUI = false; ///< a window that locks the interface is open
inline int mNumLostTextures = 0;

// Lists and notices from the server
inline Value activityList, dailyTaskList = Value::list(), onlineGiftList;
inline int hasOnlineTime = 0;
inline double currentOnline = 0;
inline Value privateChatArr = Value::list();
inline int newMailNum = 0;
inline bool isMailShow = false;
inline int offlineExpTime = 0, offlineGoldTime = 0, cardNum = 0;
inline Value guileObj = Value::record();
inline bool isGetOffline() { return offlineExpTime == 0 && offlineGoldTime == 0; }

// Settings and notices that wait
inline bool isHaveSound = true, isHaveMusic = true, isHiderOtherHero = false;
inline bool isShowLvUp = false, isShowRedDot = true;

// The server may write them; nobody reads them
inline int skillTimer = 0, battleId = 0;
inline bool isStopStrengthen = false, isLockBatleReport = false, isChangeChapter = false;

} // namespace Common
