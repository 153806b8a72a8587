/*
 * Runs the skill window: a column of heroes, a board of skill icons for each class and a second
 * tab for joint skills, while _panel, _points and _combos handle the details. Choosing a hero
 * shows his board. If it is empty, it is fetched and built by buildBoard; otherwise its icons are
 * reused, and refreshBoard keeps them current from server pushes. An answer can come after the
 * player has moved on, so it fills the board of the hero it was asked for and chooses a skill only
 * if he is still shown.
 */
#include "windows/heroes/skill/Skill.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/HeroClass.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Visual.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/goals/NewGuide.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Shop.h"
#include "windows/goods/Vip.h"
#include "windows/heroes/skill/SkillRecord.h"

#include <fmt/format.h>

static WindowMaker maker(
    {.layout = "Skill", .slot = &Common::skillWin, .codes = {11100, 11199}, .lock = Lock::Honour, .closeOrder = 6},
    [](const Value& arg) { return make<Skill>(arg[0].toInt(), arg[1].toInt(), arg[2].toBool()); });
void openSkillWindow(int chooseRoleId, int chooseSkill, bool isShowfinger)
{
    // The maker above reads these by position, so their order must match.
    openWindow("Skill", {chooseRoleId, chooseSkill, isShowfinger});
}

void Skill::initialize()
{
    constexpr Point kFirstHead{-1, 0};
    constexpr int kSkillWindow = 14;
    showBalances(this, {.gold = _gameMoney, .crystals = _money});
    listen(Common::gameMain.get(), Kestor::BALANCES, this, &Skill::refreshData);
    for (Label* label : {_costMoneyNum, _buySp}) setBroad(label);
    // The parts must start before a tab or a hero is chosen, since both can call into them.
    _panel.start();
    _combos.start();
    _heroSkillBt->setVisible(false);
    _frendSkillBt->setVisible(false);
    bool isForCombos = Common::nowTaskId == guide::kComboTask && !Common::newGuideWin; // a lesson opens that tab itself
    isForCombos ? changeFrendSkill() : changeHeroSkill();
    setGuide();

    _heroes.fill(this, _roleList, kFirstHead, [this](HeroHeadItem* row) {
        chooseHero(row);
        // A tap clears the mark for new skills; the choice that the window makes itself further
        // down doesn't.
        clearNewSkill(row->_data->RoleId);
    });
    int first = _chooseRoleId;
    // Counting down lets the lowest class win: with new skills for 2 and 4, first becomes 4 and
    // then 2. Classes without a row in the column are passed over. A requested skill skips the
    // search, so the requested class stays.
    if (!_chooseSkill)
        for (int role = 5; role >= 1; --role)
            if (Common::getNewSkillObj.has(std::to_string(role)) && _heroes.row(role)) first = role;
    if (HeroHeadItem* row = _heroes.row(first)) chooseHero(row);

    for (const Value& row : Common::otherbuttonList)
        if (row["BackgroundId"].toInt() == kSkillWindow)
            if (Ref<Node> button = control<Node>(row["Name"].toText())) button->setVisible(true);
}

void Skill::dataReceive(int code, const Value& body)
{
    if (code == 11102) refreshBoard(body);
    if (code == 11132) _combos.refresh(body);
}

/// Shows which levels the player can pay now.
void Skill::refreshData()
{
    if (!hero()) return;
    for (SkillItem_Skill* skill : icons(hero()->RoleId)) skill->initData();
    _panel.markPrice();
}

void Skill::closeWin()
{
    if (visible() && Common::newGuideWin && Common::newGuideSortId == NewGuideSort::BreakUpSkill)
        Common::newGuideWin->leave(this);
    SkillClass::closeWin();
}

// Tabs -------------------------------------------------------------------------------------------------------

void Skill::changeHeroSkill()
{
    _heroSkillBt->setSelected(true);
    _frendSkillBt->setSelected(false);
    showOnly({_heroSkillBox}, {_heroSkillBox, _frendSkillBox});
}

void Skill::changeFrendSkill()
{
    _heroSkillBt->setSelected(false);
    _frendSkillBt->setSelected(true);
    showOnly({_frendSkillBox}, {_heroSkillBox, _frendSkillBox});
    _combos.ask();
}

void Skill::firstSkillLvUp()
{
    changeHeroSkill();
    // The icon is null when the hero's board lacks that skill; the tab is changed all the same.
    if (SkillItem_Skill* skill = icon(_combos.skillId())) _panel.chooseSkill(skill);
    closeMiniWin();
}

// Boards -----------------------------------------------------------------------------------------------------

void Skill::chooseHero(HeroHeadItem* row)
{
    if (!_heroes.choose(row)) return;
    Ref<RoleObj> hero = row->_data;
    _panel.clear();
    _combos.clear();
    showBoard(hero->RoleId);
    std::vector<SkillItem_Skill*> known = icons(hero->RoleId);
    for (SkillItem_Skill* skill : known) {
        skill->clearNewTip();
        skill->initData();
    }
    // A board that already has icons is reused without a request. An empty one is fetched, and
    // buildBoard then chooses the skill.
    if (!known.empty())
        _panel.chooseSkill(known.front());
    else
        fetch();
    if (_frendSkillBox->visible()) _combos.ask();
}

void Skill::fetch()
{
    // The callback holds this hero, because hero() may name another one when the answer comes.
    Ref<RoleObj> hero = this->hero();
    askView(this, skillListBox(hero->RoleId), 11100, {hero->Id},
            [this, hero](const Value& state) { buildBoard(hero.get(), state); });
}

void Skill::showBoard(int roleId)
{
    for (int role = 1; role <= HeroClass::kCount; ++role) skillListBox(role)->setVisible(role == roleId);
}

static Value entryOf(const Value& list, const Value& skillId)
{
    for (const Value& entry : list)
        if (entry["SkillId"] == skillId) return entry;
    return {};
}

void Skill::buildBoard(RoleObj* hero, const Value& state)
{
    Container* board = skillListBox(hero->RoleId);
    // The panel's skill goes before the one the window was opened with, so fetching again keeps
    // the player's choice.
    const int wanted = _panel.skillId() ? _panel.skillId() : _chooseSkill;
    board->removeAll(true);
    _points.take(state, false);
    const Value newSkills = Common::getNewSkillObj[std::to_string(hero->RoleId)],
                rows = SQLite::queryById("SELECT * FROM skill WHERE IsStudy = 1 AND IsShow = 1 AND Action >= 0 "
                                         "AND RoleId = :id ORDER BY OrderNum",
                                         hero->RoleId);
    SkillItem_Skill* chosen = nullptr;
    for (const Value& skill : rows) {
        // A skill that the server doesn't list gets an empty entry and is shown with level 0.
        Value known = entryOf(state["SkillList"], skill["Id"]);
        skill.merge(Value::record({{"SkillId", skill["Id"]},
                                   {"Lv", known["Lv"].toInt()},
                                   {"IsUp", known["IsUp"].toBool()},
                                   {"NowRoleLv", hero->Lv}}));
        lookUpSkill(skill);
        auto icon = make<SkillItem_Skill>(skill, entryOf(newSkills, skill["Id"]).isRecord());
        icon->move(skill["MapX"].toReal(), skill["MapY"].toReal());
        icon->initData();
        listen(icon, TouchEvent::kType, this, [this, icon = icon.get()](TouchEvent& event) {
            if (!isTap(event, icon)) return;
            _panel.forgetEffects();
            _panel.chooseSkill(icon);
        });
        board->add(icon);
        // Without a wanted skill the first learnt one in the order of OrderNum is taken: of levels
        // 0, 3 and 5 the second. A wanted skill that isn't on the board leaves nothing chosen.
        bool isWanted = wanted ? skill["Id"].toInt() == wanted : skill["Lv"].toInt() > 0;
        if (isWanted && !chosen) chosen = icon.get();
    }
    // Comes after the board is filled, so that its icons are ready when the player returns to this
    // hero.
    if (hero != this->hero()) return; // the player has chosen another hero meanwhile
    if (chosen) _panel.chooseSkill(chosen);
    tellGuide("board");
    if (_isShowfinger && !_finger) showFinger();
}

void Skill::refreshBoard(const Value& state)
{
    _points.take(state, true);
    if (!hero()) return;
    for (int role = 1; role <= HeroClass::kCount; ++role) // all heroes: the player may have chosen another one
        for (SkillItem_Skill* skill : icons(role)) {
            Value entry = entryOf(state["SkillList"], skill->_data["SkillId"]);
            // Skills that the push doesn't mention keep their values, so it may list just the
            // changed ones.
            if (!entry.isRecord()) continue;
            skill->_data.merge(Value::record({{"Lv", entry["Lv"]}, {"IsUp", entry["IsUp"].toBool()}}));
            lookUpSkill(skill->_data);
        }
    // Icons on the hidden boards have their new data but aren't redrawn here; chooseHero does that
    // when their hero is shown.
    for (SkillItem_Skill* skill : icons(hero()->RoleId)) skill->initData();
    _panel.chooseAgain();
    tellGuide("pushed");
}

/// The icons on a board, which may also hold effects.
std::vector<SkillItem_Skill*> Skill::icons(int roleId) const
{
    std::vector<SkillItem_Skill*> found;
    const Container* board = skillListBox(roleId);
    for (int i = 0; i < board->count(); ++i)
        if (auto* icon = dynamic_cast<SkillItem_Skill*>(board->childAt(i))) found.push_back(icon);
    return found;
}

SkillItem_Skill* Skill::icon(int skillId) const
{
    // The child is taken for a skill icon by its name alone, so nothing else on a board may be
    // named like that.
    Node* found = hero() ? skillListBox(hero()->RoleId)->child(fmt::format("skill_{}", skillId)) : nullptr;
    return static_cast<SkillItem_Skill*>(found);
}

void Skill::clearNewSkill(int roleId)
{
    Common::getNewSkillObj.remove(std::to_string(roleId));
    // The city's button stands for the new skills of all classes, so it is refreshed when the last
    // entry goes.
    if (Common::getNewSkillObj.empty() && Common::cityWin) Common::cityWin->jobs->hud.refreshSkillBt();
}

// Boxes ------------------------------------------------------------------------------------------------------

void Skill::open(Container* box)
{
    openBox(box, {.onOutsideTouch = [this] { closeBoxes(); }});
}

void Skill::closeBoxes()
{
    showOnly({}, {_costMoneyMiniBox, _skillMinBox1, _skillMinBox2, _frendNeedBox, _frendSkillUpBox});
}

void Skill::closeMiniWin() { _frendNeedBox->setVisible(false); }

void Skill::playEffect(const std::string& strip, Container* layer, Point at)
{
    Frames frames = selectResArrByName(strip);
    // Twice as many frames per second as there are frames makes a strip last half a second: 12
    // frames run at 24. The count is read before the frames are moved away.
    double fps = 2.0 * double(frames.size());
    playClip(layer, std::move(frames), at, {.fps = fps});
}

// Other windows ----------------------------------------------------------------------------------------------

void Skill::skillAddMoney()
{
    follow([] { openVipWindow(); });
}
void Skill::skillAddGameMoney() { follow(openMoneyTreeWindow); }

void Skill::gotoRaidHero()
{
    constexpr int kSkillTrial = 1;
    _skillMinBox2->setVisible(false);
    follow([] { openRaidWindow(kSkillTrial); });
}

void Skill::gotoShop()
{
    _skillMinBox1->setVisible(false);
    closeWin();
    follow([] { openEquipShopWindow(); });
}
