/*
 * Lets the player choose a main gem and up to four materials, shows price and gain, and asks the
 * server to merge them. A chosen gem is taken out of the list in _role._gems and held here. It
 * must go back there if it wasn't used, and is simply dropped when it was used up or the list is
 * fetched anew. takeAgain finds the held gems in a new list, and mainGemChanged brings in the
 * improved main gem.
 */
#include "windows/heroes/role/GemMerge.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/PlayClip.h"
#include "kit/Numbers.h"
#include "stage/MainRender.h"
#include "windows/heroes/role/Role.h"

#include <algorithm>
#include <fmt/format.h>

namespace role
{

constexpr int kMainSlot = 5, kHighestRank = 10;
constexpr double kBar = 270;

// The cast comes before the addition, so the sum is made in 64 bits.
static int64_t worth(const Value& gem) { return int64_t(gem["Exp"].toInt()) + gem["JewelExp"].toInt(); }

// The main gem stays held after close, so the box must be visible too.
bool GemMerge::isBusy() const { return _role._container_makeStoneBox->visible() && _makeMainGem; }

bool GemMerge::hasMainGem() const
{
    if (!_makeMainGem) Common::gameMain->alertMessage(Inter::Gem_NotMainGemData);
    return bool(_makeMainGem);
}

void GemMerge::openMakeStoneWin()
{
    _makeMainGem = {}; // it is in the list again, which is fetched anew
    clear(false);
    _role.open(_role._container_makeStoneBox);
    _role._gems.fetch();
    showMainGem(AtOnce);
    showPrice();
}

void GemMerge::takeAgain()
{
    // The held records are looked up in the new list; the main gem comes first, and each put also
    // updates the price.
    _makeMainGem = _role._gems.take(_makeMainGem.gem);
    for (int slot = 1; slot <= 4; ++slot) put(slot, _role._gems.take(_materials[size_t(slot - 1)].gem));
    showMainGem(Moving); // its bar may still be moving
}

void GemMerge::close()
{
    // The materials go back while the list still exists; forget comes last.
    clear(true);
    _role._container_makeStoneBox->setVisible(false);
    _role._gems.forget();
}

// The main gem -----------------------------------------------------------------------------------------------

void GemMerge::setMainGem(HeldGem gem, Bar bar)
{
    _makeMainGem = std::move(gem);
    // The materials were chosen for the gem before, so they go back to the list.
    clear(true);
    showMainGem(bar);
    showPrice();
}

bool GemMerge::mainGemChanged(const Value& gem)
{
    if (gem["UserBagId"] != _makeMainGem.gem["UserBagId"]) return false;
    // The new record keeps the old place, which is needed if the gem is given back later.
    setMainGem({gem, _makeMainGem.place}, Moving);
    return true;
}

void GemMerge::showMainGem(Bar bar)
{
    constexpr const char* kHighest = "最高级";
    const Value& gem = _makeMainGem.gem;
    bool isHighest = gem["Rank"].toInt() >= kHighestRank;
    // At the highest rank the gem's own experience is ignored and MaxExp stands on both sides,
    // such as "500/500".
    int next = gem["NextEffNum"].toInt(), most = gem["MaxExp"].toInt(),
        exp = isHighest ? most : gem["JewelExp"].toInt();
    _role.showGem(_role._img_addStone5, gem);
    _role._lbl_stoneName->setText(gem["Name"].toText());
    _role._lbl_stoneEffectBefor->setText(gem["EffName"].toText());
    _role._lbl_stoneEffectAfter->setText(gem["EffName"].toText());
    _role._lbl_stoneEffectBeforNum->setText(gem["EffNum"].toText());
    // Without a main gem the label is blank; a gem with no next value shows the text for the
    // highest level.
    _role._lbl_stoneEffectAfterNum->setText(!_makeMainGem ? Value("") : next ? Value(next) : Value(kHighest));
    _role._lbl_stoneExp->setText(fmt::format("{}/{}", exp, most));

    MyProgressBar* progress = _role._progress_stoneExpImg;
    // The width is read before the tween is stopped and the bar set, so a bar that is still moving
    // goes on from where it is.
    double before = progress->visible() ? progress->width() : 1;
    Tween::stopAll(progress);
    bool isFull = isHighest || !_makeMainGem;
    // A full bar is drawn as 1 of 1, so it doesn't depend on MaxExp, which is 0 without a gem.
    showBar(progress, kBar, isFull ? 1 : exp, isFull ? 1 : most);
    if (bar == AtOnce || !progress->visible()) return;
    double end = progress->width();
    // showBar has already set the final width; the bar is put back to its old one and moves from
    // there.
    progress->setWidth(before);
    tween(progress, 0.5)->to(Prop::width, end);
}

// The materials ----------------------------------------------------------------------------------------------

void GemMerge::addStone(int slot)
{
    if (slot == kMainSlot)
        return _role._gems.pick(Gems::For::Main, [this](const Value& gem) {
            // The materials go back first and then the old main gem, before the new one is taken
            // from the list.
            clear(true);
            _role._gems.giveBack(_makeMainGem);
            setMainGem(_role._gems.take(gem));
            return true;
        });
    if (!hasMainGem()) return;
    HeldGem& held = _materials[size_t(slot - 1)];
    // A tap on a filled slot empties it; only an empty one opens the picker.
    if (held) {
        _role._gems.giveBack(held);
        return put(slot, {});
    }
    _role._gems.pick(Gems::For::Material, [this, slot](const Value& gem) {
        put(slot, _role._gems.take(gem));
        return true;
    });
}

void GemMerge::put(int slot, HeldGem gem)
{
    _materials[size_t(slot - 1)] = std::move(gem);
    _role.showGem(_role.img_addStone(slot), _materials[size_t(slot - 1)].gem);
    showPrice();
}

// Without giveBack the gems are just dropped, for when they are used up or the list is about to be
// fetched again.
void GemMerge::clear(bool giveBack)
{
    for (int slot = 4; slot >= 1; --slot) { // backwards, so that each finds its old place
        HeldGem& held = _materials[size_t(slot - 1)];
        if (giveBack) _role._gems.giveBack(held);
        held = {};
        _role.showGem(_role.img_addStone(slot), {});
    }
}

/// Fills the free slots with the cheapest gems.
void GemMerge::easyToAdd()
{
    if (!hasMainGem()) return;
    // This is a copy, so sorting leaves the list's own order alone and take doesn't disturb the
    // loop below.
    std::vector<Value> gems = _role._gems.all();
    std::stable_sort(gems.begin(), gems.end(), [](const Value& a, const Value& b) {
        // Rank decides before Exp: rank 1 with 50 comes before rank 2 with 10. Equal gems keep the
        // order of the list.
        return std::pair(a["Rank"].toReal(), a["Exp"].toReal()) < std::pair(b["Rank"].toReal(), b["Exp"].toReal());
    });
    auto next = gems.begin();
    // Filled slots are skipped without using up a gem, and the loop ends early if the gems run
    // out.
    for (int slot = 1; slot <= 4 && next != gems.end(); ++slot)
        if (!_materials[size_t(slot - 1)]) put(slot, _role._gems.take(*next++));
}

/// The value of the materials is the price, and also what the main gem gains.
void GemMerge::showPrice()
{
    int64_t sum = 0;
    for (const HeldGem& held : _materials) sum += worth(held.gem);
    _role._lbl_stoneCostMoney->setText(sum);
    const Value& gem = _makeMainGem.gem;
    // The second bar shows what the main gem would reach: 30 of its own and materials worth 50
    // give 80. Without materials it is 0.
    showBar(_role._progress_stoneBeforExpImg, kBar, sum ? gem["JewelExp"].toInt() + sum : 0, gem["MaxExp"].toInt());
}

// Merging ----------------------------------------------------------------------------------------------------

void GemMerge::gotoMakeStone()
{
    if (!hasMainGem()) return;
    if (_makeMainGem.gem["Rank"].toInt() >= kHighestRank) return Common::gameMain->alertMessage(Inter::Gem_GemRankMax);
    // fed keeps the whole records and ids only their numbers, both as they are when the request is
    // sent.
    Value fed = Value::list(), ids = Value::list();
    for (const HeldGem& held : _materials)
        if (held) fed.push(held.gem), ids.push(held.gem["UserBagId"]);
    if (fed.empty()) return Common::gameMain->alertMessage(Inter::Gem_NotMaterialData);
    // The lists and the main gem's number are captured as copies, since the player can change the
    // slots while he waits.
    auto answered = [this, fed, ids, main = _makeMainGem.gem["UserBagId"]](const Value& status) {
        // After a refusal the gems stay in their slots.
        if (refused(10117, status)) return;
        for (size_t i = _materials.size(); i-- > 0;) // those that were added since then weren't used up
            if (ids.indexOf(_materials[i].gem["UserBagId"]) < 0) _role._gems.giveBack(_materials[i]);
        // This must come before clear, because the sparks start from the slots that are still
        // filled.
        if (_makeMainGem.gem["UserBagId"] == main) playDuangWithMerge(); // else he has chosen another one since
        clear(false);
        for (const Value& gem : _role._gems.all()) // they are in the list again if the main gem's change came first
            if (fed.indexOf(gem) >= 0) _role._gems.take(gem); // the rest of a stack is a new record
        showPrice();
    };
    askOnce(&_role, _role._btn_goToMakeStone, 10117, {_makeMainGem.gem["UserBagId"], ids.join(",")}, answered);
}

/// A spark flies from each material to the main gem.
void GemMerge::playDuangWithMerge()
{
    constexpr Point kShift{-25, -20}; // the clip is larger than a slot
    constexpr double kFlight = 0.8, kApart = 0.2;
    Container* box = _role._container_makeStoneBox;
    Point end{_role._img_addStone5->x() + kShift.x, _role._img_addStone5->y() + kShift.y};
    double delay = 0;
    for (int slot = 1; slot <= 4; ++slot) {
        // Only filled slots add to the delay: with slots 1 and 3 filled, the sparks start at 0 and
        // 0.2 seconds.
        if (!_materials[size_t(slot - 1)]) continue;
        Image* from = _role.img_addStone(slot);
        auto clip = playClip(box, _role.selectResArrByName("coldTime"), {from->x() + kShift.x, from->y() + kShift.y},
                             {.pivot = ClipStyle::Own, .loop = true});
        // The clip loops and wouldn't end by itself, so it is removed when it reaches the main
        // gem.
        tween(clip, kFlight, easeInOut)->delay(delay)->to(Prop::x, end.x)->to(Prop::y, end.y)->onComplete([clip] {
            clip->removeFromParent(true);
        });
        delay += kApart;
    }
}

} // namespace role
