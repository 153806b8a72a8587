/*
 * Turns server messages into changes of the shared state in Common, and then into updates of the
 * windows that show it. dataReceive() looks up the code in a table and calls a method here or a
 * job of the controller. Changed player values go through a second table, which maps a value's
 * name to its reaction. The town, a window or the render tree may not exist when a message comes,
 * so the display is refreshed only where there is one.
 */
#include "kestor/Messages.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/GoodsSort.h"
#include "data/Members.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"
#include "hud/Notification.h"
#include "kestor/Countdowns.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kestor/Vip.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "native/login/NativeLogin.h"
#include "parkour/Parkour.h"
#include "platform/time/Clock.h"
#include "stage/actors/Hero.h"
#include "stage/ItemMovie.h"
#include "stage/MainRender.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/ChapterTaskTip.h"
#include "windows/bonus/Card.h"
#include "windows/events/Activities.h"
#include "windows/goals/Daily.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Physical.h"
#include "windows/goods/Vip.h"
#include "windows/goods/VipUpGrade.h"
#include "windows/social/Chat.h"
#include "windows/social/employ/Employ.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild3/Guild3.h"
#include "windows/social/TeamName.h"

#include <algorithm>
#include <unordered_map>

using namespace kestor;

// Runs itself again once the fight or the gold run has left the stage. The second run checks both
// scenes anew, so if one has led straight to another, it waits again. The delay of 0 ms lets the
// removal finish before that check.
void Messages::nameTeam()
{
    Node* scene = Common::battleWin.get();
    if (!scene) scene = Common::parkourScene.get();
    if (!scene) return openTeamNameWindow();
    once(scene, "removedFromStage", Common::mainUIWin, [] { after(Common::mainUIWin, 0ms, nameTeam); });
}

/// Messages about the player's state. Until the user info has been applied, they go to Session::keep().
constexpr int kStates[] = {20000, 20003, 20011, 20014, 20017, 20022, 20025};

// A message passes three stages: it is dropped while no user is logged in and the login window has
// no servers, it may be held back by the session, and otherwise it goes to its handler. A code
// without a handler is ignored.
void Messages::dataReceive(int code, const Value& body)
{
    // The connection of a player who has logged out stays open until the next one chooses a server.
    if (!Common::userId && Common::loginWin && !Common::loginWin->hasServers()) return;
    if (std::find(std::begin(kStates), std::end(kStates), code) != std::end(kStates) &&
        _main.jobs->session.keep(code, body))
        return;
    using Handler = void (*)(Messages&, Kestor&, const Value&);
    // Built once and shared by later calls, so the handlers capture nothing and get what they need
    // as arguments.
    static const std::unordered_map<int, Handler> handlers = {
        {10000, [](auto&, Kestor& main, const Value& status) { main.jobs->session.login(status.toInt()); }},
        {10001, [](auto&, Kestor& main, const Value& info) { main.jobs->session.getUserInfo(info); }},
        {10050, [](auto&, Kestor& main, const Value& status) { main.jobs->session.loginSdk(status.toInt()); }},
        {10099, [](auto&, Kestor& main, const Value& answer) { main.jobs->pulse.reConnect(answer.toInt()); }},
        {20000, [](Messages& self, Kestor&, const Value& values) { self.refreshData(values); }},
        {20001, [](auto&, Kestor& main, const Value& text) { main.alertMessage(text.toText()); }},
        {20002, [](Messages& self, Kestor&, const Value& goods) { self.getItem(goods); }},
        {20003, [](auto&, Kestor&, const Value& list) { Common::miniMapList = list; }},
        {20007, [](auto&, Kestor& main, const Value& roleId) { main.jobs->progress.lvUp(roleId.toInt()); }},
        {20008,
         [](auto&, Kestor& main, const Value&) {
             if (!Common::isLoginFinish) return main.jobs->session.nameTeamAtEnd();
             main.root()->afterNews(Common::mainUIWin, nameTeam);
         }},
        {20011, [](auto&, Kestor& main, const Value& heroes) { main.jobs->progress.refreshRoleInfo(heroes); }},
        {20014, [](Messages& self, Kestor&, const Value& line) { self.refreshPrivateChat(line); }},
        {20015,
         [](auto&, Kestor&, const Value& battleId) {
             if (Common::newGuideWin) Common::newGuideWin->openBattleWinByNew(battleId.toInt());
         }},
        {20017, [](auto&, Kestor& main, const Value& ids) { main.jobs->progress.refreshContorl(ids.toText()); }},
        {20018, [](auto&, Kestor& main, const Value& text) { main.showCarToon(text.toText()); }},
        {20019, [](auto&, Kestor& main, const Value& phase) { main.jobs->updates.updatePhase(phase.toInt()); }},
        {20021, [](Messages& self, Kestor&, const Value& status) { self.getFatigue(status.toInt()); }},
        {20022, [](Messages& self, Kestor&, const Value& entries) { self.refreshActivity(entries); }},
        {20023, [](auto&, Kestor&, const Value& goal) { ChapterTaskTip::instance().refreshInfo(goal); }},
        {20025, [](Messages& self, Kestor&, const Value& tasks) { self.refreshDaily(tasks); }},
        {20093, [](Messages& self, Kestor&, const Value& roleId) { self.changeOutfit(roleId.toInt()); }},
        {20095, [](Messages& self, Kestor&, const Value& reward) { self.showBattleRePort(reward); }},
        {20096, [](auto&, Kestor&, const Value&) { Common::series = Series::Elite; }},
        {20100, [](Messages& self, Kestor&, const Value& body) { self.showRunLabel(body); }},
    };
    if (auto handler = handlers.find(code); handler != handlers.end()) handler->second(*this, _main, body);
}

// Values of Common that change (20000) ------------------------------------------------------------------

template <bool Common::Login::*isOld> static void showBalance()
{
    Common::login.*isOld = false;
    Common::gameMain->dispatch(Kestor::BALANCES);
}

static void showName()
{
    if (Common::cityWin) {
        if (Common::cityWin->_userName) showName(Common::cityWin->_userName, Common::userName);
        if (Hero* hero = Common::cityWin->_myHero.get(); hero && hero->_name) hero->_name->setText(Common::userName);
    }
    if (Common::newGuideWin) Common::newGuideWin->createTeamName();
}

// An id below 1 means no guild. The two windows for members are then closed, and an open guild
// window turns to founding a guild; with an id such as 12 it shows the guild's info.
static void showGuild()
{
    Common::chatWin.refresh();
    if (Common::userGuildId < 1) // only members may use these
        for (const WindowSlot* slot : std::initializer_list<WindowSlot*>{&Common::guild3Win, &Common::employWin})
            if (*slot) slot->window()->closeWin();
    if (!Common::guildWin.isReady()) return;
    Common::userGuildId < 1 ? Common::guildWin->openCreateGuild() : Common::guildWin->showInfo();
}

static void showStamina()
{
    // Computed first because the next line needs it. nextReplyTime is 0 when no countdown runs: if
    // stamina is now missing, one starts at replyMin, while a running one, say with 40 seconds
    // left, isn't set back.
    Common::allReplyTime = fullReplyTime();
    if (Common::nextReplyTime == 0 && Common::allReplyTime > 0) Common::nextReplyTime = Common::replyMin; // it was full
    Common::bigMapWin.refresh();
    if (!Common::cityWin) return;
    Common::cityWin->jobs->hud.refreshPH();
    Common::cityWin->jobs->hud.refreshPHInfo();
}

static void showOnlineGift()
{
    city::OnlineGift::setDueTime(); // there may be no town for a while
    if (Common::cityWin) Common::cityWin->jobs->gift.loadOnlineGift();
}

static void showGifts() { Common::gameMain->jobs->progress.refreshGifts(); }

static void showCards()
{
    if (Common::cardWin.isReady()) Common::cardWin->freshLeaderData();
}

static void showGuide()
{
    if (Common::newGuideWin) Common::newGuideWin->ignoreEcho();
    if (isGuided() && Common::newGuideSortId != NewGuideSort::Jump) setNewGuideWindowTop();
}

static void showBonuses()
{
    Common::gameMain->jobs->progress.refreshPower(Common::userPower);
    Common::cityWin.refresh();
}

static void showVipLevel()
{
    selectVipEffect();
    Common::vipWin.refresh();
    Common::dailyWin.refresh();
    Common::arenaWin.refresh();
    Common::bigMapWin.refresh();
    Common::cityWin.refresh();
    showGifts(); // one of them needs a level
    readViewsAgain();
}

// The slot is a template argument, so each one gives a plain function without captures, as the
// table below needs.
template <auto& slot> static void refresh() { slot.refresh(); }

// Does the same for a method of the town's HUD, and nothing when there is no town.
template <void (city::HudState::*refresh)()> static void inTown()
{
    if (Common::cityWin) (Common::cityWin->jobs->hud.*refresh)();
}

// Reactions by the name of the value in the message; a name without an entry is written and needs
// nothing more. The two in hundredths are rescaled in place, so their reaction must run exactly
// once for each write: 250 becomes 2.5, and a second run would make it 0.025. A forceCrit of 0
// becomes 2.
static const std::unordered_map<std::string_view, void (*)()> kReactions = {
    {"money", showBalance<&Common::Login::isMoneyOld>},
    {"gameMoney", showBalance<&Common::Login::isGameMoneyOld>},
    {"userName", showName},
    {"arenaDot", refresh<Common::arenaWin>},
    {"firstStatus", showGifts},
    {"offlineExpTime", showGifts},
    {"offlineGoldTime", showGifts},
    {"step", showGuide},
    {"newGuideSortId", showGuide},
    {"vipLv", showVipLevel},
    {"vipTime", selectVipEffect},
    {"isVipForever", selectVipEffect},
    {"nowVipExp", refresh<Common::vipWin>},
    {"maxVipExp", refresh<Common::vipWin>},
    {"achieveNum", inTown<&city::HudState::refreshAchieveData>},
    {"aiSkillLuck", showBonuses},
    {"aiAtkTrend", showBonuses},
    // The server sends these two in hundredths.
    {"forceCrit", [] { Common::forceCrit = Common::forceCrit == 0 ? 2 : Common::forceCrit * 0.01; }},
    {"forceSuckHp", [] { Common::forceSuckHp *= 0.01; }},
    {"onlineGiftList", showOnlineGift},
    {"isMailShow", inTown<&city::HudState::refreshShowMail>},
    {"userGuildId", showGuild},
    {"buyPHNum", refresh<Common::physicalWin>},
    {"maxBuyPHNum", refresh<Common::physicalWin>},
    {"buyPHNeedMoney", refresh<Common::physicalWin>},
    {"nowPH", showStamina},
    {"maxPH", showStamina},
    {"cardAtk", showCards},
    {"cardCrit", showCards},
    {"cardDef", showCards},
    {"cardMAtk", showCards},
    {"cardHp", showCards},
    {"cardMp", showCards},
    {"cardMDef", showCards},
};

/// The window would cover a fight or the gold run, so the town opens it afterwards.
static void celebrateVip(int before)
{
    if (!Common::battleWin && !Common::parkourScene) return openVipUpGradeWindow(before, Common::vipLv);
    // Keeps the level before the first rise. Going from 2 to 3 and then to 5 in one fight leaves 2
    // here, so one window can cover both rises. A negative value means that none is waiting.
    if (Common::vipLvBefore < 0) Common::vipLvBefore = before;
}

void Messages::refreshData(const Value& values)
{
    int oldVipLv = Common::vipLv;
    std::vector<std::string> names = values.keys();
    // The predicate does the writing: it passes each value to writeCommon() and drops the names
    // for which that returns false, so these get no reaction. The reactions have a loop of their
    // own, which starts when the whole message has been written.
    std::erase_if(names, [&](const std::string& name) { return !writeCommon(name, values[name]); });
    for (const std::string& name : names) { // some need several of the values
        if (auto reaction = kReactions.find(name); reaction != kReactions.end()) reaction->second();
        if (name == "vipLv") celebrateVip(oldVipLv); // the only one that needs the value before
    }
}

// What the player gains -----------------------------------------------------------------------------------

/// Returns the hero class in a name like "skill2_15".
static int classOfSkill(const std::string& pic)
{
    // For "skill2_15" the text after the five letters of "skill" is "2_15", whose leading number
    // is 2. Without "skill" in the name the result is 0.
    size_t at = pic.find("skill");
    return at == pic.npos ? 0 : leadingInt(std::string_view(pic).substr(at + 5));
}

static void noteNewSkill(const Value& entry, int roleId)
{
    entry.set("RoleId", roleId);
    std::string key = std::to_string(roleId);
    if (!Common::getNewSkillObj.has(key)) Common::getNewSkillObj.set(key, Value::list());
    Common::getNewSkillObj[key].push(entry);
}

void Messages::getItem(const Value& goods)
{
    MainRender* root = _main.root();
    if (!root) return;
    root->add(root->_movieSprite.get());
    // Must precede the loop, which uses Common::itemMovie unchecked. It can create the movie
    // because root() was found above.
    _main.makeItemMovie();
    Value equips = Value::list();
    bool hasSkill = false;
    for (const Value& entry : goods) {
        if (!entry.isRecord()) continue;
        int sort = entry[entry.has("SortId") ? "SortId" : "GoodsSortId"].toInt();
        if (sort == GoodsSort::Equip) {
            // Equipment takes no part in the item movie. It is collected for the town to show,
            // with a position near the lower right corner: 830, 540 on a screen of 960 by 640.
            entry.set("pos", Value::record({{"x", Common::screenWidth - 130}, {"y", Common::screenHeight - 100}}));
            entry.set("IsEquip", true);
            equips.push(entry);
            continue;
        }
        Common::itemMovie->addItem(entry["Pic"].toText(), entry["Name"].toText(), entry["Num"].toInt(), sort);
        // A skill appears in the movie like other goods, and is also noted. That happens without a
        // town too, as the check for one comes after the loop.
        if (sort != GoodsSort::Skill) continue;
        noteNewSkill(entry, classOfSkill(entry["Pic"].toText()));
        hasSkill = true;
    }
    if (!Common::cityWin) return;
    if (!equips.empty()) Common::cityWin->jobs->equips.showEquipPick(equips);
    if (hasSkill) Common::cityWin->jobs->hud.refreshSkillBt();
}

void Messages::changeOutfit(int roleId)
{
    RoleObj* hero = heroOf(roleId);
    if (!hero) return;
    hero->setNowHp(hero->AllMaxHp());
    if (Common::mainUIWin) Common::mainUIWin->changeRoleInfo();
}

void Messages::getFatigue(int status)
{
    // A negative status is a failure, whose text is found by message code and status. 0 reports
    // the stamina gained; a positive status shows nothing.
    if (status < 0) return _main.alertMessage(selectLanguage(StatusTextKey(20021, status)));
    if (status == 0 && _main.root()) _main.root()->showTip("恢复" + std::to_string(Common::buyPH) + "体力");
}

void Messages::showBattleRePort(const Value& reward)
{
    if (_main.root()) _main.root()->showBattleReport(reward);
    tellGuide("rewarded");
}

// Lists and texts -----------------------------------------------------------------------------------------

void Messages::refreshPrivateChat(const Value& line)
{
    Common::privateChatArr.push(line);
    if (Common::chatWin.isReady())
        Common::chatWin->refreshPrivateChat(line.toText());
    else
        inTown<&city::HudState::showChatNum>();
}

/// Whether an activity has something to collect that had nothing before.
static bool bringsGifts(const Value& entries)
{
    for (const Value& entry : entries) {
        const Value& known = Common::activityList[findRow(Common::activityList, "Id", entry["Id"])];
        if (entry["IsGrild"].toBool() && !known["IsGrild"].toBool()) return true;
    }
    return false;
}

/// Updates rows. Those whose `kind` is 0 go. Some servers leave out what is 0 or false, so each row needs its `states`;
/// what else it leaves out stays.
static void updateRows(const Value& list, const Value& sent, const char* id, const char* kind,
                       std::initializer_list<const char*> states)
{
    // Writes a missing state into the row as an absent value. Otherwise the merge would keep the
    // old one: a row known with IsGrild true and sent without it would stay true.
    for (const Value& row : sent)
        for (const char* state : states) row.set(state, row[state]);
    mergeRows(sharedRows(list), sent, id, [=](const Value& row) { return row[kind].toInt() == 0; });
}

void Messages::refreshActivity(const Value& entries)
{
    if (entries.empty()) return;
    // Has to compare before updateRows() runs, since the merge replaces the old flags it looks at.
    bool hasGifts = Common::activitiesWin && bringsGifts(entries);
    entries.reverse(); // the server sends the newest first, the list has it last
    updateRows(Common::activityList, entries, "Id", "ActivityId", {"IsGrild"});
    inTown<&city::HudState::refreshActivityStatus>();
    // The whole list comes with the server's new day, which may begin at any hour of the device. Some servers send it
    // with each answer.
    constexpr int kPeriod = 5 * 60; // seconds; midnight begins a new period in every time zone
    static int last = 0;
    int period = int(Clock::unixSeconds() / kPeriod);
    // A message with as many rows as the merged list is taken for the whole list. Only then does
    // && reach the exchange, so a partial message doesn't use up the period. Whole lists at 600
    // and 899 seconds both fall in period 2 and count as one new day; one at 900 begins period 3.
    bool isNewDay = entries.size() == Common::activityList.size() && std::exchange(last, period) != period;
    if (isNewDay || hasGifts) readViewsAgain();
}

void Messages::refreshDaily(const Value& tasks)
{
    updateRows(Common::dailyTaskList, tasks, "TaskId", "UserTaskId", {"IsFinish", "IsGet", "NowNum"});
    // Looks at the merged list, so a message about one task still finds another that is finished.
    // An empty message passes false whatever the list holds.
    if (Common::cityWin && Common::cityWin.window()->visible())
        Common::cityWin->jobs->hud.refreshDaily(!tasks.empty() && city::hasAny(Common::dailyTaskList, "IsFinish"));
    if (Common::dailyWin.isReady()) Common::dailyWin->refreshDaily(tasks);
}

void Messages::showRunLabel(const Value& body)
{
    if (!_main.root()) return;
    // "3|Hello" queues Hello with the number 3. A text without a separator is ignored, and a third
    // part isn't read.
    auto parts = split(body.toText(), "|");
    if (parts.size() > 1) Notification::getInstance().addTextToQueue(parts[1], Value(parts[0]).toInt());
}
