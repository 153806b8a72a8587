/*
 * Shows the player's goods in a paged grid by tab and lets him use or sell the chosen one. A tab
 * change empties the grid and asks for its goods; a tap in the grid runs choose(), which stores
 * the record in _chosen and fills the info panel, and the buttons act on that record. Lists and
 * amounts that arrive later are matched by UserBagId, and the sale boxes or the hero box close if
 * they no longer fit. Using an item goes either straight to use() or through the hero box, which
 * calls useItem() with the class that was tapped.
 */
#include "windows/goods/Bag.h"

#include "city/City.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/GoodsSort.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/TaskSort.h"
#include "data/Team.h"
#include "kestor/Kestor.h"
#include "kestor/Places.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Money.h"
#include "kit/Pictures.h"
#include "kit/Visual.h"
#include "stage/Banners.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/events/Panels.h"
#include "windows/goods/ItemUses.h"
#include "windows/goods/Treasure.h"
#include "windows/heroes/role/Role.h"

#include <fmt/format.h>

static WindowMaker
    maker({.layout = "Bag", .slot = &Common::bagWin, .codes = {10400, 10499}, .lock = Lock::Honour, .closeOrder = 2},
          [](const Value& arg) { return make<Bag>(arg[0].toInt()); });
void openBagWindow(int firstChoose) { openWindow("Bag", {firstChoose}); }

// kGemTab is only a tab number; fetch() sends kGemSort in its place.
constexpr int kGemTab = 9, kEffects = 4, kSlots = 25;

/// Potions that can be used automatically during a fight.
struct AutoPotion {
    int goodsId, code;
    bool* isOn;
};
static const AutoPotion kAutoPotions[] = {{GoodsId::LifePotion, 10405, &Common::isAutoUseHp},
                                          {GoodsId::MagicPotion, 10406, &Common::isAutoUseMp}};

static const AutoPotion* autoPotion(const Value& goods)
{
    // The result points into the static table, so it stays valid; null means that the goods aren't
    // in it.
    for (const AutoPotion& potion : kAutoPotions)
        if (potion.goodsId == goods["GoodsId"].toInt()) return &potion;
    return nullptr;
}

void Bag::initialize()
{
    _tabs = {{GoodsSort::Item, _itemBt},
             {GoodsSort::Material, _materialBt},
             {GoodsSort::CardPart, _cardMatBt},
             {kGemTab, _stoneMatBt}};
    ListLayout grid = ListLayout::tiledRows(15, 15, 10);
    grid.paging = ListLayout::Across;
    _goodsList->setLayout(grid);
    _goodsList->setItemRendererType<GoodsListItem_Bag>();
    _goodsList->MaxCount = kSlots;
    _goodsList->list()->selectionKey = "UserBagId";
    listen(_goodsList->list(), "change", this, [this] { choose(_goodsList->list()->selectedItem()); });
    showBalances(this, {.gold = _gameMoney, .crystals = _money, .moreGold = _addGameMoney, .moreCrystals = _addMoney});

    // Kept before showActions() moves the sell button, which takes the place of a hidden use
    // button.
    _usePlace = {_useItemBt->x(), _useItemBt->y()};
    _sellPlace = {_sellBt->x(), _sellBt->y()};
    _autoUseBt->setIsSelectAble(true);
    _autoUseBt->isToggle = false;
    _count.start(this, {_sellNum, _addIcon, _subIcon},
                 [this](int count) { _itemTotalPrice->setText(_chosen["SellPrice"].toInt64() * count); });

    HeroBox::Rows heroes;
    for (int role = 1; role <= HeroClass::kCount; ++role)
        heroes[size_t(role)] = {roleBox(role), roleImg(role), hpImg(role), mpImg(role), buffBox(role)};
    _heroes.start(this, _useItemBox, _useItemBlackBox, heroes, [this](int role) { useItem(role); });
    getItemBySortId(_firstSort);
}

// The grid -----------------------------------------------------------------------------------------------------

void Bag::getItemBySortId(int sort)
{
    if (!_tabs.choose(sort)) return;
    // Stays off until showActions() enables it for a usable item. The goods of the old tab leave
    // the grid while the answer is awaited.
    _useItemBt->setEnabled(false);
    _goodsList->setDataArrary(Value::list());
    if (sort != GoodsSort::CardPart && sort != GoodsSort::Equip) _abilityBg->setVisible(false);
    fetch();
}

void Bag::fetch()
{
    int sort = _tabs.chosen();
    askView(this, 10400, {sort == kGemTab ? kGemSort : sort}, [this](const Value& goods) { fillGrid(goods); });
}

/// The id of the item that the player's task asks him to use; absent if there is none.
static Value taskTarget()
{
    if (!Common::cityWin) return {};
    for (const Value& task : Common::cityWin->_taskInfoArr)
        if (task["TaskSortId"].toInt() == TaskSort::ID_16_Bag) return task["TargetId"];
    return {};
}

void Bag::fillGrid(const Value& goods)
{
    goods.sortByText("ItemSortId", true); // as text: "9" before "15"
    // The goods that the task asks for move to the front. Two stacks of them compare as equal, as
    // a valid order requires.
    if (Value target = taskTarget(); !target.isAbsent())
        goods.sort([&](auto& a, auto& b) { return a["GoodsId"] == target && b["GoodsId"] != target; });
    // The chosen stack as it is in the new list, absent if it has gone.
    Value stack = goods[findRow(goods, "UserBagId", _chosen["UserBagId"])];
    if (stack.isAbsent()) _heroes.close(); // or the next tap would use another item
    // A sale box was opened with the old amount: if the stack went from 5 to 3, it must not offer
    // 5 any more.
    if (stack.isAbsent() || stack["Num"] != _chosen["Num"]) closeSales();
    _goodsList->setDataArrary(goods);
    _goodsInfoBox->setVisible(!goods.empty());
}

void Bag::closeSales()
{
    for (Container* box : {_sellItemBox.get(), _sellEquipBox.get()})
        if (box->visible()) closeBox(box);
}

void Bag::dataReceive(int code, const Value& body)
{
    if (code == 10400) fetch(); // the list may belong to another tab
    if (code == 10402) countsChanged(body);
}

void Bag::countsChanged(const Value& stacks)
{
    closeSales();
    Ref<Collection> shown = _goodsList->list()->collection();
    for (const Value& stack : stacks)
        for (int i = 0; i < shown->size(); ++i) {
            Value record = (*shown)[i];
            // Empty slots are in the collection too and have no UserBagId.
            if (!record.has("UserBagId") || record["UserBagId"] != stack["UserBagId"]) continue;
            record.set("Num", stack["Num"]);
            stack["Num"].toInt() ? shown->update(i) : removeStack(shown, i);
            // Also needed after a removal, which shifts the rows behind i.
            break;
        }
    // 25 slots less a removed stack leave 24, so the grid gets the shortened collection again.
    if (shown->size() < kSlots) _goodsList->setDataList(shown);
}

void Bag::removeStack(Collection* shown, int index)
{
    shown->removeAt(index);
    _goodsList->list()->setSelectedIndex(-1);
    _goodsInfoBox->setVisible(false);
    _heroes.close();
}

// The chosen item ----------------------------------------------------------------------------------------------

/// Inserts two blanks after the 22nd character, without splitting tags and entities.
static std::string withBlanks(std::string info)
{
    constexpr int kCharacters = 22;
    size_t at = 0;
    // A tag counts as nothing, an entity as one character, and an unclosed angle bracket as a
    // plain character. An entity of four bytes adds 1 to count but 4 to at; a Chinese character of
    // three bytes adds 1 and 3.
    for (int count = 0; count < kCharacters && at < info.size();) {
        char closes = info[at] == '<' ? '>' : info[at] == '&' ? ';' : 0;
        size_t end = closes ? info.find(closes, at) : info.npos;
        if (closes != '>' || end == info.npos) ++count;
        at = end == info.npos ? at + 1 : end + 1;
        while (at < info.size() && (info[at] & 0xC0) == 0x80) ++at; // the other bytes of a character
    }
    // If at has reached the end, the text is too short to be split and comes back unchanged.
    return at < info.size() ? info.insert(at, "  ") : info;
}

void Bag::choose(const Value& goods)
{
    if (!goods.isRecord()) return;
    List& list = *_goodsList->list();
    if (goods["Pic"].text().empty()) // an empty slot: the item stays chosen, also when the list is read again
        return list.setSelectedIndex(findRow(list.collection()->list(), "UserBagId", _chosen["UserBagId"]));
    _chosen = goods;
    int strengthened = goods["StrengthenLv"].toInt(), lv = goods["EquipLv"].toInt();
    _goodsImg->setTexture(icon(goods["Pic"].toText()));
    _goodsName->setText(goods["Name"]);
    _goodsInfo->setText(withBlanks(goods["Info"].toText()));
    _strengthenLv->setText(strengthened ? fmt::format("+{}", strengthened) : "");
    _needLv->setText(lv ? fmt::format("需要等级:{}", lv) : "");
    _sellMoney->setText(goods["SellPrice"].toInt());
    showActions(goods);
    showEffects(goods);
    _goodsInfoBox->setVisible(true);
}

void Bag::showActions(const Value& goods)
{
    int sort = goods["GoodsSortId"].toInt();
    // Equipment, card parts and materials get no use button; other goods do, unless IsBattle is
    // set.
    bool isItem = sort != GoodsSort::Equip && sort != GoodsSort::CardPart && sort != GoodsSort::Material,
         isUsable = isItem && !goods["IsBattle"].toBool();
    const AutoPotion* potion = isItem ? autoPotion(goods) : nullptr;
    _useItemBt->setVisible(isUsable);
    _useItemBt->setEnabled(isUsable);
    // Without a use button the sell button moves into its place; otherwise it goes back to its
    // own.
    Point place = isUsable ? _sellPlace : _usePlace;
    _sellBt->move(place.x, place.y);
    _autoUseBt->setVisible(potion);
    // Selected means switched off, the reverse of the flag.
    if (potion) _autoUseBt->setSelected(!*potion->isOn);
    _itemUseLv->setVisible(isItem && !potion);
    _itemUseLv->setText(fmt::format("使用等级: {}", goods["Rank"].toInt()));
}

/// Shows the hero's current values and those with this equipment. If it isn't for a certain class, shows only what it
/// adds.
void Bag::showEffects(const Value& equip)
{
    int role = equip["RoleId"].toInt();
    const RoleObj* hero = heroOf(role);
    for (int i = 1; i <= kEffects; ++i) {
        // Class 0 needs no hero. Equipment of a class without a hero, and goods other than
        // equipment, give empty values, which clear the captions of the item chosen before.
        Value effect =
            equip["GoodsSortId"].toInt() == GoodsSort::Equip && (hero || !role) ? equip["EffList"][i - 1] : Value();
        int id = effect["EffId"].toInt(), gives = effect["EffNum"].toInt();
        std::string text;
        if (effect.isRecord() && hero) {
            int now = hero->getAbilityByEffId(id), then = hero->getNewEquipAbilityByEffId(id, gives);
            text = fmt::format("{} → <font color='{}'>{}</font>", now, numColor(now, then), then);
        } else if (effect.isRecord()) {
            text = fmt::format("<font color='#000000'> ↑ {}</font>", gives);
        }
        equipAbility(i)->setText(effect["EffName"]);
        abilityNum(i)->setText(text);
    }
}

void Bag::autoUse()
{
    // With the flag off the button is selected, so a tap sets the flag to true, deselects the
    // button and sends 1. This relies on the tap itself not changing the selection, hence isToggle
    // = false.
    const AutoPotion* potion = autoPotion(_chosen);
    if (!potion) return;
    *potion->isOn = _autoUseBt->isSelected();
    _autoUseBt->setSelected(!*potion->isOn);
    tell(potion->code, {int(*potion->isOn)});
}

// Selling ------------------------------------------------------------------------------------------------------

void Bag::openSellGoodsBox()
{
    if (_chosen.isAbsent()) return; // the items haven't come yet
    bool isEquip = _chosen["GoodsSortId"].toInt() == GoodsSort::Equip;
    (isEquip ? _sellEquipImg : _sellItemImg)->setTexture(icon(_chosen["Pic"].toText()));
    (isEquip ? _sellEquipName : _sellItemName)->setText(_chosen["Name"]);
    (isEquip ? _sellEquipMoney : _sellItemMoney)->setText(_chosen["SellPrice"].toInt());
    // A stack is offered whole at first, equipment as a single piece.
    _count.reset(isEquip ? 1 : _chosen["Num"].toInt());
    openBox(isEquip ? _sellEquipBox : _sellItemBox);
}

void Bag::sellGoods()
{
    if (_chosen.isAbsent()) return;
    SoundAction::playSound("changemoney");
    auto sold = [](const Value& status) {
        if (!refused("SellGoods", status)) Common::gameMain->alertMessage(selectLanguage("SellGoods"));
    };
    Node* pressed = isOpen(_sellEquipBox) ? _sellEquipBt : _sellItemBt;
    askOnce(this, pressed, 10403, {_chosen["UserBagId"], _count.count()}, sold, [this] { closeSales(); });
}

// Using --------------------------------------------------------------------------------------------------------

void Bag::openUseItemBox()
{
    if (_chosen.isAbsent()) return;
    bool isForAll = _chosen["IsTeam"].toBool();
    // An item for the whole team is used at once, with 0 in place of a hero's id, before its kind
    // is looked at.
    if (isForAll) use(_chosen, 0);
    ItemUse kind = useOf(_chosen);
    switch (kind) {
    case ItemUse::LightStones:
        return goTo(Place::Events, UI_SUNSHINE_MONEY_WINDOW);
    case ItemUse::Inlay:
        closeWin(); // first, because it unlocks the interface
        follow([] { openRoleWindow(1, 0, Role::INSERTSTONE); });
        return;
    case ItemUse::Hunt:
        follow(openTreasureWindow);
        return closeWin();
    case ItemUse::Team:
    case ItemUse::VipCard:
    case ItemUse::Hero:
        break;
    }
    // For a team item the hero box still opens, but a tap on a hero only closes it, as useItem()
    // checks IsTeam.
    if (kind == ItemUse::Hero) return _heroes.open();
    // Already used above; going on would use a second one.
    if (isForAll) return;
    // A card below the player's VIP level is refused: at level 3, card 2 is, card 3 isn't.
    if (kind == ItemUse::VipCard && vipOfCard(_chosen) < Common::vipLv)
        return Common::gameMain->alertMessage(Inter::Bag_VipLvOver);
    use(_chosen, 0);
}

static void showStatus(const Value& item, int status)
{
    Common::gameMain->alertMessage(selectLanguage(StatusTextKey(10404, status)));
    if (std::string tip = tipOf(item); status == 0 && !tip.empty()) Common::gpuStage->mainRender->showTip(tip);
}

/// The town asks, because a potion also has to work if the bag closes before the answer.
bool Bag::use(const Value& item, int heroId)
{
    // The weak pointer is null once the bag is gone; the potion is applied all the same, and only
    // the rising text is left out.
    auto used = [item, bag = Weak<Bag>(this)](const Value& answer) {
        if (!answer.isRecord()) return showStatus(item, answer.toInt());
        std::string gained = applyPotion(answer);
        if (bag && bag->_usedRole && !gained.empty()) bag->floatUp(gained);
    };
    return askOnce(Common::cityWin.window(), nullptr, 10404, {item["UserBagId"], heroId}, used);
}

void Bag::useItem(int role)
{
    const RoleObj* hero = heroOf(role);
    if (!hero || _chosen.isAbsent()) return;
    if (_chosen["IsTeam"].toBool()) return _heroes.close(); // it has been used for the whole team already
    // Set before the request, because its answer reads it to find the box for the rising text.
    _usedRole = role;
    if (hero->Lv < _chosen["Rank"].toInt()) return Common::gameMain->alertMessage(Inter::Bag_CantUse);
    // No effect or sound if the same request is still running. Otherwise they play at once,
    // without waiting for the answer.
    if (!use(_chosen, hero->Id)) return;
    playOver(this, _heroes.boxOf(role), "eatmedic");
    SoundAction::playSound("eatHpMp");
}

/// Makes a text rise from the middle of the hero's box.
void Bag::floatUp(const std::string& gained)
{
    constexpr double kRise = 50;
    Ref<Container> tip = tipBanner(gained);
    // Measured in the bag's coordinates, because the tip becomes a child of the bag.
    Rect hero = _heroes.boxOf(_usedRole)->bounds(this);
    // Centres the tip: a box at x 100, 80 wide, and a tip 40 wide give 100 + (80 - 40) / 2 = 120.
    tip->move(hero.x + (hero.width - tip->width()) / 2, hero.y + (hero.height - tip->height()) / 2);
    tip->setTouchable(false);
    add(tip);
    moveEffect(tip, tip->x(), tip->y() - kRise);
}
