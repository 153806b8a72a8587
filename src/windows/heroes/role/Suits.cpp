/*
 * Builds the panel that lists the set bonuses of a hero class, one row per rank, from the
 * `equipset` table. The panel writes the hero's rank into each row before handing the rows to the
 * list, because a row sees nothing but its own data. Each row then draws its rank and bonuses, and
 * picks its colour by comparing the two ranks.
 */
#include "windows/heroes/role/Suits.h"

#include "data/Format.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "platform/text/Tones.h"
#include "windows/heroes/role/Role.h"

// The columns with bonuses, in the order in which they are shown.
static constexpr std::pair<const char*, const char*> kBonuses[] = {
    {"Atk", "物攻"},  {"MAtk", "魔攻"}, {"MDef", "魔防"}, {"Def", "物防"},
    {"Crit", "暴击"}, {"Hp", "生命"},   {"Mp", "法力"},
};

SuitsInfoSprite::SuitsInfoSprite(const BaseUI* window, int roleId, int rank)
{
    constexpr double kWidth = 560, kHeight = 300, kListTop = 38;
    Value rows = SQLite::queryById("SELECT * FROM equipset WHERE RoleId = :id", roleId);
    auto ground = make<SliceImage>(window->selectResByName("suitsfame"), Rect{18, 17, 26, 30});
    ground->setWidth(kWidth);
    ground->setHeight(kHeight);
    auto title = make<Label>(Inter::Suits_Title, TextFormat{.size = 20, .color = 0xF6C236, .bold = true});
    title->setWidth(300);
    title->move(10, 10);

    for (const Value& row : rows) row.set("rankLevel", rank);
    auto list = make<List>();
    list->setRow<SuitsListItem_Role>();
    list->setLayout(ListLayout::vertical(6));
    list->setY(kListTop);
    list->setWidth(kWidth);
    list->setHeight(260);
    // If the query gives no list, the panel still appears, with its title and no rows.
    list->setItems(rows.isList() ? rows : Value::list());
    for (Node* part : std::initializer_list<Node*>{ground, title, list}) add(part);
}

void SuitsListItem_Role::reDrawWithDataChanged()
{
    constexpr unsigned kReached = Tone::Good, kAhead = 0xADACA9;
    constexpr double kRankLeft = 140;
    if (!_data.isRecord()) return;
    // The rank bar is made with the first data and reused when the row is redrawn. It takes its
    // pictures from the hero window, which must therefore be open.
    if (!_rank) {
        _rank = put(make<EquipRankBar>(Common::roleWin.window()), kRankLeft, 3);
        _needs->setText(Inter::Suits_Tip1);
    }
    _rank->setRankLevel(_data["Rank"].toInt());
    _gives->move(kRankLeft + _rank->width(), 3);

    std::string text;
    int told = 0;
    // Lists the first two columns that aren't zero, in the order of `kBonuses`. `Atk` 50 and
    // `Crit` 3 give ": 物攻+50,暴击+3"; a third bonus would be left out. `told` rises with each one,
    // which also selects the separator.
    for (auto [column, name] : kBonuses)
        if (int number = _data[column].toInt(); number && told < 2)
            text += strReplace(told++ ? ",{0}+{1}" : ": {0}+{1}", name, number);
    _gives->setText(text);
    // Lower ranks count as reached too: with a hero's rank of 3, the rows of ranks 1 to 3 are
    // green.
    bool isReached = _data["Rank"].toInt() <= _data["rankLevel"].toInt();
    for (Label* label : {_needs.get(), _gives.get()}) label->setColor(isReached ? kReached : kAhead);
    setContentSize(550, 30);
}
