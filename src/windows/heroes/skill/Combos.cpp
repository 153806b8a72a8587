/*
 * Shows up to two joint skills of the chosen hero with four partner locks each, raises their
 * levels and unlocks partners. ask fetches the combos, show fills both slots from the skill table,
 * and choose makes one of them _chosen, which the detail text, the level-up and the unlocking then
 * use. Answers and pushes can arrive in either order or after another choice, so requests remember
 * the combo they were sent for, and _isLevelUpPending lets a level-up be celebrated once. start
 * must run first, since it creates the ring and the locks.
 */
#include "windows/heroes/skill/Combos.h"

#include "data/Format.h"
#include "data/Game.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Money.h"
#include "kit/Visual.h"
#include "windows/heroes/skill/Skill.h"

#include <fmt/format.h>

namespace skill
{

constexpr int kPartners = 4; // of each combo

void Combos::start()
{
    _ring = make<Image>(commonPicture("circular"));
    _ring->setTouchable(false);
    _ring->setVisible(false);
    _window._frendSkillBox->add(_ring);
    for (int n = 1; n <= int(_locks.size()); ++n) {
        auto lock = _locks[size_t(n - 1)] = make<MyImage>(_window.selectResByName("notactivat"));
        Image* head = _window.frendHead(n);
        lock->setName(fmt::format("lockimg{}", n));
        lock->move(head->x() + (head->width() - lock->width()) / 2, head->y() + (head->height() - lock->height()) / 2);
        listen(lock, TouchEvent::kType, &_window, [this, n, lock = lock.get()](TouchEvent& event) {
            if (isTap(event, lock)) unlock(n);
        });
        _window._frendSkillBox->add(lock);
    }
    clear();
}

// The list ---------------------------------------------------------------------------------------------------

void Combos::ask()
{
    RoleObj* hero = _window.hero();
    if (!hero) return;
    askView(&_window, _window._frendSkillBox, 11130, {hero->Id}, [this, role = hero->RoleId](const Value& combos) {
        if (combos.empty()) { // shows the one that he can learn
            Value row = SQLite::rowById("SELECT Id FROM skill WHERE IsHands = 1 AND RoleId = :id", role);
            show(row.isRecord() ? Value::list({Value::record({{"SkillId", row["Id"]}})}) : Value());
            // Must follow show, which makes the button visible for a list that isn't empty.
            _window._frendSkillUpBt->setVisible(false);
        } else {
            show(combos);
        }
    });
}

void Combos::show(const Value& combos)
{
    Value before = std::exchange(_chosen, {});
    _ring->setVisible(false);
    _window._frendTextBox->setVisible(!combos.empty());
    _window._frendSkillUpBt->setVisible(!combos.empty());
    for (int slot : {1, 2}) showSlot(slot, combos[slot - 1]);
    // Keeps the second combo chosen if it is still the second one after fetching again; otherwise
    // the first is chosen.
    if (!combos.empty()) choose(before.isRecord() && _slots[1]["Id"] == before["Id"] ? 2 : 1);
}

void Combos::showSlot(int slot, const Value& combo)
{
    Value& shown = _slots[size_t(slot - 1)];
    shown = combo.isRecord() ? SQLite::rowById("SELECT * FROM skill WHERE Id = :id", combo["SkillId"]) : Value();
    bool is = shown.isRecord();
    _window.frendSlot(slot)->setVisible(is);
    Image* icon = _window.firstSkill(slot);
    icon->setVisible(is);
    _window.firstSkillName(slot)->setText(shown["Name"].toText());
    _window.frendSkillName(slot)->setText(shown["HandsName"].toText());

    // The added commas make the search match whole numbers: "2,5" becomes ",2,5,", where ",5," is
    // found, while it isn't found in ",15,".
    std::string open = "," + combo["OpenRoleIdArr"].toText() + ",";
    int role = 0;
    for (int n = (slot - 1) * kPartners + 1; n <= slot * kPartners; ++n) {
        // Slot 2 uses heads 5 to 8, but role starts from 1 again. For a hero of class 3 the four
        // partners are 1, 2, 4 and 5.
        if (++role == shown["RoleId"].toInt()) ++role; // skips the hero himself
        Image *head = _window.frendHead(n), *lock = _locks[size_t(n - 1)];
        head->setTexture(commonPicture(fmt::format("smallHead{}", role)));
        head->setVisible(is);
        lock->data = role;
        lock->setVisible(is && combo["HandsLv"].toInt() >= 0 && open.find(fmt::format(",{},", role)) == open.npos);
    }
    if (!is) return;
    shown.set("HandsLv", combo["HandsLv"].toInt());
    icon->setTexture(::icon(shown["Pic"].toText()));
}

void Combos::choose(int slot)
{
    constexpr Point kAround{-21, -17.5};
    if (!_slots[size_t(slot - 1)].isRecord()) return;
    const Image* icon = _window.firstSkill(slot);
    _ring->move(icon->x() + kAround.x, icon->y() + kAround.y);
    _ring->setVisible(true);
    _chosen = _slots[size_t(slot - 1)];
    showDetail();
}

/// Shows the text and price of the next level.
void Combos::showDetail()
{
    int now = _chosen["HandsLv"].toInt();
    // At level 3 this reads the row for level 4. At level 0 nothing is read, and past the last row
    // the result is empty; in both cases the cost box is hidden.
    Value next = now ? SQLite::query("SELECT * FROM skillup WHERE SkillId = :id AND Lv = :lv LIMIT 1",
                                     SqlParameter::record({{"id", _chosen["Id"]}, {"lv", now + 1}}))[0]
                     : Value();
    _window._frendSkillLv->setText(now);
    _window._frendSkillName->setText(_chosen["HandsName"]);
    _window._frendSkillMoney->setText(next["HandsGameMoney"].toText());
    _window._frendCostBox->setVisible(next.isRecord());
    _window._frenSkillInfo->setText(
        now ? fmt::format("<br>{}<br><br>{}", _chosen["HandsInfo"].toText(), next["HandsAbilityInfo"].toText())
            : "<br>" + strReplace(Inter::Skill_FriendSkillInfo, _chosen["Name"]));
}

// Levels -----------------------------------------------------------------------------------------------------

void Combos::frendSkillUp()
{
    // The price is read back from the label that showDetail filled, so that text must stay a plain
    // number.
    if (!_chosen.isRecord() || !canPay({.gold = Value(_window._frendSkillMoney->text()).toInt()})) return;
    _isLevelUpPending = true;
    // Counted before sending: from level 3 both the push and the answer then set 4, while adding
    // one in the answer could give 5 after a push.
    int next = _chosen["HandsLv"].toInt() + 1; // the server may push it before it answers
    askPerTap(
        &_window, _window._frendSkillUpBt, 11131, {_chosen["Id"], _window.hero()->Id},
        [=, this, combo = _chosen](const Value& status) {
            if (status.toInt() < 0) _isLevelUpPending = false;
            // Zero goes on to the effect and the new level. A positive status ends here but leaves
            // the pending flag set, so a later push can still play the effect.
            if (refused(11131, status) || status.toInt() > 0) return;
            celebrate();
            combo.set("HandsLv", next);
            if (combo == _chosen) showDetail();
        },
        [this] { _isLevelUpPending = false; });
}

void Combos::refresh(const Value& combos)
{
    if (!_chosen.isRecord()) return;
    celebrate();
    for (const Value& combo : combos)
        for (const Value& shown : _slots)
            if (combo["SkillId"] == shown["Id"]) shown.set("HandsLv", combo["HandsLv"].toInt());
    showDetail();
}

void Combos::celebrate()
{
    constexpr Point kMiddle{210, 145};
    if (std::exchange(_isLevelUpPending, false))
        _window.playEffect("frendSkillEffect", _window._frendSkillBox, kMiddle);
}

// Partners ---------------------------------------------------------------------------------------------------

void Combos::unlock(int number)
{
    enum { Open, AskPrice };
    Ref<MyImage> lock = _locks[size_t(number - 1)];
    // Lock 4 gives (4 - 1) / 4 + 1 = 1, and lock 5 gives 2.
    choose((number - 1) / kPartners + 1); // or the player might pay for the other combo
    int role = lock->data.toInt();
    if (!heroOf(role)) return Common::gameMain->alertMessage(Inter::Skill_NoHaveRole);
    // One request code serves both steps: flag 1 asks for the price, flag 0 opens the lock. The
    // ids are copied now, because another hero may be chosen by the time the player confirms.
    auto fields = [id = _chosen["Id"], hero = _window.hero()->Id, role](int flag) {
        return std::vector<Value>{id, hero, flag, role};
    };
    // The same locks are reused for the next hero's combos, so an answer that comes after another
    // choice mustn't hide one.
    auto isChosen = [this, combo = _chosen["Id"]] { return combo == _chosen["Id"]; };
    _wanted = role;
    askOnce(&_window, lock, 11133, fields(AskPrice), [=, this](const Value& price) {
        if (refused(11133, price) || !isChosen()) return;
        // A price of zero needs no question and no second request; the lock just goes.
        if (price.toInt() == 0) return lock->setVisible(false);
        if (role != _wanted) return; // the question doesn't name the partner, so it is only asked for the last one
        confirmPrice(&_window, Inter::Skill_OpenRole, price.toInt(), [=, this] {
            askOnce(&_window, lock, 11133, fields(Open), [=](const Value& status) {
                if (!refused(11133, status) && isChosen()) lock->setVisible(false);
            });
        });
    });
}

} // namespace skill
