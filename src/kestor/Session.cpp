/*
 * Takes a player from the login screen into the game and back out. When the user info arrives
 * before the stage exists, getUserInfo() stores it, loads the pictures and runs again once the
 * stage is ready. That run fills Common, the heroes, the HUD and the lists, then starts the
 * updater, which opens the town. Messages that come too early wait in _now and are replayed around
 * it. loadingFinish() opens what the player sees first. leaveGame() closes windows before scenes,
 * and signOut() resets _now, so the next user info is accepted again.
 */
#include "kestor/Session.h"

#include "battle/Battle.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/Members.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "hud/MainUIWin.h"
#include "kestor/Countdowns.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kestor/Vip.h"
#include "kit/assets/SoundAction.h"
#include "native/login/NativeLogin.h"
#include "native/sdk/ChannelSdk.h"
#include "native/sdk/RuvoSdk.h"
#include "native/update/UpdateInfo.h"
#include "native/update/UpdateManager.h"
#include "parkour/Parkour.h"
#include "platform/base/Log.h"
#include "platform/io/Settings.h"
#include "platform/io/StartMark.h"
#include "stage/actors/Atlases.h"
#include "stage/GpuStage.h"
#include "stage/ItemMovie.h"
#include "stage/MainRender.h"
#include "windows/adventure/ChapterTaskTip.h"
#include "windows/events/Activities.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Newssign.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

using namespace kestor;

void Session::initLoginWindow()
{
    _main.jobs->natives.endStory();
    // A login screen that resetLogin() has left standing is used again, so a second call adds no
    // second window.
    if (Common::loginWin) return;
    auto login = make<NativeLogin>();
    Common::loginWin = login;
    once(login.get(), "resize", &_main, [this, login = login.get()] { _main.changeSize(login); });
    _main.jobs->natives.addBeneathSpinner(login);
}

// Answers to the two ways of signing in ---------------------------------------------------------------

enum LoginStatus { WrongAccount = -2, Banned = -3, FrozenAddress = -4, WrongVersion = -6, NoAccount = -9 };

// An empty result means that there is no text for this status, and the callers then open no
// dialog. -2 and -9 share one text, so the player isn't told which of them it was.
static std::string refusal(int status)
{
    switch (status) {
    case WrongAccount:
    case NoAccount:
        return Inter::Login_Error;
    case WrongVersion:
        return Inter::Login_IPError3;
    default:
        return {};
    }
}

void Session::login(int status)
{
    if (status >= 0) return;
    _main.jobs->natives.removeLoading();
    // -4 and -3 have their own texts here, and the one for -3 gets the support group from the
    // settings filled in. The others, such as -6, go through refusal().
    std::string message = status == FrozenAddress ? Inter::Login_IPError
                          : status == Banned      ? strReplace(Inter::Login_IPError2, Settings::get("supportGroup"))
                                                  : refusal(status);
    if (!message.empty()) _main.createNativeConfirm("提示", message);
}

void Session::loginSdk(int status)
{
    // tellSdks() reports this number later: status 0 becomes 1 and status 1 becomes 2. Other
    // values leave it as it was, which is 1 at the start of a login.
    if (status == 0 || status == 1) _now.dataType = status + 1;
    if (status >= 0) return;
    _main.jobs->natives.removeLoading();
    if (std::string message = refusal(status); !message.empty()) _main.createNativeConfirm("提示", message);
}

// The user info ------------------------------------------------------------------------------------------

// Values that are copied to Common, where their names begin with a small letter.
constexpr const char* kValues =
    "CityId UserId Money GameMoney ChapterId UserName UserLv VipLv NowVipExp MaxVipExp VipTime IsVipForever "
    "ArenaDot Step NewGuideSortId NewMailNum IsMailShow UserGuildId NowSp SkillTimer IsStopStrengthen "
    "AchieveNum NowPH MaxPH StrPHTime BuyPHNum MaxBuyPHNum BuyPHNeedMoney BuyPH ForceAttackAddMp "
    "ForceAddHpNoBattle CardAtk CardCrit CardDef CardHp CardMAtk CardMDef CardMp MagicAtk MagicCrit MagicDef "
    "MagicHp MagicMAtk MagicMDef MagicMp PetAtk PetCrit PetDef PetHp PetMAtk PetMDef PetMp";

// Values that have other names in Common.
constexpr std::pair<const char*, const char*> kRenamed[] = {
    {"CityStreetId", "streetId"},
    {"AIHp", "aiHp"},
    {"AIAtk", "aiAtk"},
    {"AISkillLuck", "aiSkillLuck"},
    {"AISkillTrend", "aiSkillTrend"},
    {"IsAutoHp", "isAutoUseHp"},
    {"IsAutoMp", "isAutoUseMp"},
    {"TimeNum", "strengthenTimer"},
    {"PayStatus", "firstStatus"},
    {"OfflineTime_Exp", "offlineExpTime"},
    {"OfflineTime_GameMoney", "offlineGoldTime"},
};

/// What the server leaves out keeps its initial value.
static void takeValues(const Value& info)
{
    auto take = [&](const std::string& key, const std::string& member) {
        if (info.has(key)) writeCommon(member, info[key]);
    };
    // Just the first letter changes: "NowPH" is written to nowPH and "IsMailShow" to isMailShow.
    // Apart from that letter, a name in kValues must match its member exactly.
    for (const std::string& key : split(kValues, " ")) take(key, char(std::tolower(key[0])) + key.substr(1));
    for (auto [key, member] : kRenamed) take(key, member);
}

bool Session::keep(int code, const Value& body)
{
    if (_now.isKnown) return false;
    // While isKnown is false, a record in initLoginData means that the user info has come and the
    // stage is still loading.
    bool isBefore = !Common::initLoginData.isRecord();
    // Before the user info, 20000 is written to Common at once, 20003 and 20014 are queued, and
    // other codes are dropped although the result is true. After it, each code is queued in the
    // order of arrival, 20000 too.
    if (isBefore && code == 20000) // the user info replaces those that it contains
        for (const std::string& name : body.keys()) writeCommon(name, body[name]);
    else if (!isBefore || code == 20003 || code == 20014) // the user info contains everything else
        (isBefore ? _now.before : _now.since).emplace_back(code, body);
    return true;
}

void Session::take(const Pushes& pushes)
{
    // The callers pass a list that they have already moved out of _now, so a handler that changes
    // _now can't disturb this loop.
    for (const auto& push : pushes) guarded([&] { _main.dataReceive(push.first, push.second); });
}

void Session::getUserInfo(const Value& info)
{
    // signOut() empties initLoginData. If the player leaves while the stage loads, the "ready"
    // callback therefore ends here instead of opening the game.
    if (!info.isRecord()) return;
    _now.timeRub = info["TimeRub"].toText(); // a reconnect continues the last login
    if (_now.isKnown) return; // on a slow line the player may ask twice
    Common::userId = info["UserId"].toInt(); // from here on the player is signed in
    if (Common::loginWin) StartMark::set(StartMark::kLoading);
    if (!_main.root()) {
        Common::initLoginData = info; // kept until the pictures are loaded
        // One stage and one listener serve all attempts: user info that comes again during the
        // loading replaces the stored record, and "ready" uses the newest.
        if (!Common::gpuStage) {
            Common::gpuStage = make<GpuStage>();
            listen(Common::gpuStage.get(), "ready", &_main, [this] {
                getUserInfo(Common::initLoginData);
                _main.jobs->natives.removeBg();
                // Cleared only after the call, because getUserInfo() works on a reference to this
                // very record.
                Common::initLoginData = {};
            });
        }
        return;
    }
    // Set before the replay: from here on keep() returns false, so replayed messages can't be
    // queued a second time.
    _now.isKnown = true;
    // These are older than the user info, so they go first and its values overwrite theirs. Those
    // in `since` are newer and have to wait until the last value from the info has been taken.
    take(std::exchange(_now.before, {}));
    takePlayer(info);
    startReplyTimer();
    startSkillTime();
    startStrengthenTime();
    takeHeroes(info["RoleList"]);
    _main.jobs->progress.startButtons(info["NewControlsIdArr"].toText());
    Common::isLoginOpenCity = true;
    showHud();
    _main.jobs->progress.refreshPower(Common::userPower);
    takeLists(info);
    take(std::exchange(_now.since, {}));
    // This may start an update instead of opening the town, and the lines below don't wait for it.
    // It reads updateInfo, so takeLists() has to be done by now.
    _main.jobs->updates.checkUpdateAndStartGame();
    tellSdks();
    _main.jobs->pulse.startHeart();
}

void Session::takePlayer(const Value& info)
{
    // Has to come first: the street, the chapter and the VIP level used below are read from
    // Common.
    takeValues(info);
    Value street = streetRow(Common::streetId);
    if (!info.has("CityId")) Common::cityId = street["CityId"].toInt();
    Common::groupCityStreetId = street["GroupCityStreetId"].toInt();
    Common::isCityOut = street["IsOut"].toInt() == 1;
    Value order = chapterRow(Common::chapterId)["Order"];
    Common::chapterOrder = order.isAbsent() ? 1 : order.toInt();
    selectVipEffect();
    // A plain assignment would erase the request of an earlier nameTeamAtEnd().
    _now.isUpdateName |= info["IsUpdateName"].toBool();
    auto reply = split(info["ReplyPH"].toText(), ",");
    // "6,2" gives 6 * 60 = 360 here and 2 points. The number is read as a real one before it is
    // multiplied, so "0.5" gives 30. Without a second part the points are 0.
    Common::replyMin = Value(Value(reply.front()).toReal() * 60).toInt();
    Common::replyPoint = reply.size() > 1 ? Value(reply[1]).toInt() : 0;
    double crit = info["ForceCrit"].toReal();
    // The server sends percentages: 150 becomes the factor 1.5. A value of 0 stands for the
    // default factor 2.
    Common::forceCrit = crit == 0 ? 2 : crit * 0.01;
    Common::forceSuckHp = info["ForceSuckHp"].toReal() * 0.01;
    Common::dailyTaskList = info["TaskDayList"].isList() ? info["TaskDayList"] : Value::list();
}

void Session::sendReConnect()
{
    // The id is set as soon as the user info arrives, so a session can be continued even while the
    // pictures load.
    if (!Common::userId) return;
    Common::isMoneyOld = Common::isGameMoneyOld = true;
    DataSendPack::SendData(10099, Common::userId, Common::streetId, ",,,,", Common::serverId, _now.timeRub);
}

void Session::takeHeroes(const Value& heroes)
{
    Common::roleInfoList = {};
    // Runs backwards, so if a RoleId occurs twice, the entry nearer to the start of the list is
    // stored last and stays.
    for (int i = heroes.size(); i-- > 0;) {
        int roleId = heroes[i]["RoleId"].toInt();
        if (!HeroClass::isHero(roleId)) continue;
        auto hero = make<RoleObj>();
        hero->store(heroes[i]);
        Common::roleInfoList[size_t(roleId)] = hero;
    }
}

void Session::showHud()
{
    MainRender* root = _main.root();
    // signOut() sets mainUIWin to null, so the next player gets a new HUD.
    if (!Common::mainUIWin) {
        auto hud = make<MainUIWin>();
        Common::mainUIWin = hud;
        root->addAt(hud, root->count() - 1);
    } else if (Common::mainUIWin->parent() == root) {
        root->add(Common::mainUIWin.get());
    }
    Common::mainUIWin->changeRoleInfo();
    Common::mainUIWin->allFullHpMp();
}

void Session::takeLists(const Value& info)
{
    Common::activityList = info["ActivityList"].isList() ? info["ActivityList"] : Value::list();
    // Unlike the activities, which become an empty list, the gifts and their time stay as they are
    // if the list is missing.
    if (info["OnlineList"].isList()) {
        Common::onlineGiftList = info["OnlineList"];
        Common::hasOnlineTime = info["OnlineNum"].toInt();
    }
    UpdateInfo* update = Common::updateInfo;
    if (!update) return;
    update->allPackageList = info["PackList"].isList() ? info["PackList"] : Value::list();
    std::string received = info["PackdArr"].toText();
    update->hasReceivePhases = Value::list();
    // An empty text counts as phase 1, and "1,3" gives the phases 1 and 3.
    for (const std::string& phase : split(received.empty() ? "1" : received, ","))
        update->hasReceivePhases.push(Value(phase).toInt());
    update->accountPhase = std::max(info["MaxPack"].toInt(), 1);
}

void Session::tellSdks()
{
    auto text = [](int number) { return std::to_string(number); };
    std::string userId = text(Common::userId), serverId = text(Common::serverId);
    RuvoSdk::queryRoleBindValidateCode(Common::userName, serverId);
    RuvoSdk::collectGameData(text(_now.dataType), serverId, "test", userId, Common::userName, Common::userLv, "");
    ChannelSdk::setRoleData(userId, Common::userName, Common::userLv, serverId, Common::serverName);
}

void Session::loadingFinish()
{
    _main.makeItemMovie();
    Common::isLoginFinish = true;
    // The connection may have broken behind the login screen, where the player can cancel the question about it.
    if (ClientSocket* socket = Common::socketConn; socket && !socket->isConnect()) socket->alertBreakTip();
    bool isFighting = bool(Common::battleWin); // the server may already have called the player to a fight
    if (!isFighting) openEvents();
    // The name goes before the sign window, which doesn't open in this case. It is asked for
    // during a fight, too.
    if (_now.isUpdateName) return Messages::nameTeam();
    if (!isFighting && Common::step < 1) openNewssignWindow();
}

/// Opens the event panels that have something to collect, unless a lesson runs.
void Session::openEvents()
{
    if (Common::newGuideSortId > 0) return;
    // Activity 2 is looked for first, then 1. The break opens a panel once, even if several
    // entries share its id.
    for (auto [activityId, panel] : {std::pair{2, UI_SEVEN_GIFT_WINDOW}, {1, UI_SIGN_WINDOW}})
        for (const Value& activity : Common::activityList)
            if (activity["ActivityId"].toInt() == activityId && activity["IsGrild"].toBool()) {
                openActivitiesWindow(panel);
                break;
            }
}

// Back to the login screen -----------------------------------------------------------------------------

static void resetLogin()
{
    if (Common::loginWin && Common::cityWin) // its loading bar is running
        std::exchange(Common::loginWin, nullptr)->removeFromParent(true);
    if (Common::loginWin) Common::loginWin->clearSrever();
}

/// Closes all windows, also those that stay open when the scene changes: the next player mustn't see them.
static void closeWindows()
{
    auto endLesson = [] {
        if (Common::newGuideWin) Common::newGuideWin->closeWin();
    };
    endLesson(); // or the hero window would report it as finished
    if (Common::battleReportWin) Common::battleReportWin->closeWinByState(false); // without opening the town
    Common::gameMain->closeAllWinodws();
    // The town and the fight are left to closeScenes(), which runs next.
    for (const WindowRow& row : windowRows())
        if (*row.slot && row.slot != &Common::cityWin && row.slot != &Common::battleWin) row.slot->window()->closeWin();
    endLesson(); // the end of one may have begun another
}

static void closeScenes()
{
    if (Common::battleWin) Common::battleWin->finallyClear();
    if (Common::parkourScene) Common::parkourScene->closeParkour(false);
    // There is no root if the player leaves before the stage has loaded.
    if (MainRender* root = Common::gameMain->root()) {
        root->clearStarTime();
        root->endCelebrations();
        root->notices->removeAll(true);
    }
    if (Common::itemMovie) std::exchange(Common::itemMovie, nullptr)->removeFromParent(true);
    if (Common::cityWin) Common::cityWin->closeWin();
    Common::gameMain->jobs->scenes.removeWinMovie();
}

/// The order matters: windows still use their scene when they close, and scenes the HUD and the player's values.
void Session::leaveGame()
{
    // Has to look at cityWin before closeScenes() closes the town. With a town, the login screen
    // is removed and initLoginWindow() builds a new one; without, it stays and is only cleared.
    resetLogin();
    closeWindows();
    closeScenes();
    if (Common::socketConn) Common::socketConn->clearDataCache();
    signOut();
}

void Session::signOut()
{
    // These would still open the game.
    Common::initLoginData = {};
    UpdateManager::updateManager().stopNowCloseWindow();
    if (Common::mainUIWin) {
        ChapterTaskTip::instance().unload();
        releaseLooks([](const std::string&) { return false; });
        std::exchange(Common::mainUIWin, nullptr)->removeFromParent(true);
    }
    // Drops the queued messages of this player, and isKnown is false again, or the next user info
    // would be ignored.
    _now = {};
    Common::login = {};
    Common::fight = {}; // usually done by the next town, which may not have opened
}

void Session::backLogin()
{
    leaveGame();
    if (Common::socketConn) Common::socketConn->closeSocket();
    initLoginWindow();
    SoundAction::stopSound();
}

void Session::switchAcount()
{
    leaveGame();
    initLoginWindow();
    SoundAction::playMusic("cg");
}
