/*
 * Dresses one skill button for the skill it now holds and animates it. lay() stores the actions,
 * swaps the pictures and shows the cooldown that the leader's skill still has left; step() then
 * moves the flip and the ring on by one step per call. A set _recharge is the lock between them:
 * while that clip exists, setEnabled() does nothing and the button can't be touched.
 */
#include "battle/controls/SkillButton.h"

#include "battle/Battle.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "kit/assets/PlayClip.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"

namespace battle
{

constexpr int kAttackButton = 1, kLastButton = 5;
enum SkillType { AtFoes = 1, AtFriends = 2 };

MyButton* SkillButton::control() const { return _battle.skillBt(_number); }
Image* SkillButton::ring() const { return _battle.tipMovie(_number); }

void SkillButton::setEnabled(bool enabled)
{
    if (!_recharge) control()->setEnabled(enabled && !_battle.isStop());
}

// Another skill -----------------------------------------------------------------------------------------------------

void SkillButton::lay(const HeroClip& leader, const Value& row, bool goesOn)
{
    int before = std::exchange(_actionType, row["Action"].toInt());
    _upActionType = row["UpAction"].toInt();
    _flip = before == _actionType ? Still : Shrinks;
    // The old cooldown goes first: this makes the button touchable again, and showRecharge() takes
    // that back only if the new skill is still cooling down.
    hideRecharge();
    dress(leader, row);
    // The first button has no ring, so the lines below must not run for it. It shows no cooldown
    // either.
    if (_number == kAttackButton) return;
    ring()->move(control()->x() + 1, control()->y() + 2);
    // The guide shows the next skill later.
    bool isFirstSkill = Common::newGuideSortId == NewGuideSort::Battle && isAwaited("ended");
    ring()->setVisible(goesOn && !isFirstSkill);
    showRecharge(leader);
}

void SkillButton::dress(const HeroClip& leader, const Value& row)
{
    MyButton& button = *control();
    auto picture = [&](const std::string& name) { return make<Image>(_battle.selectResByName(name)); };
    Ref<Image> normal = picture(row["UpPic"].toText());
    auto disabled = make<Container>();
    disabled->add(picture(row["UpPic"].toText()));
    bool isCovered = _number != kAttackButton && (_number != kLastButton || leader._roleId == HeroClass::Warrior);
    if (isCovered) disabled->add(picture("blackSkillImg"));

    button.setVisible(true);
    button.setEnabled(true);
    button.setDefaultSkin(normal);
    button.setDownSkin(picture(row["DownPic"].toText()));
    button.setDisabledSkin(disabled);
    button.setWidth(normal->width());
    button.setHeight(normal->height());
    // The pivot lies in the middle, so that flip() narrows the button towards its centre and not
    // towards its left edge.
    button.setPivot(int(normal->width()) >> 1, int(normal->height()) >> 1);
    button.setScaleX(1);
}

/// On buttons that aim while pressed, the release casts the skill, so its cooldown is shown.
void SkillButton::showRecharge(const HeroClip& leader)
{
    int action = _upActionType ? _upActionType : _actionType;
    double left = leader.rechargeLeft(action), whole = leader.skillRow(action)["CoolTime"].toReal();
    if (left <= 0) return;
    Frames frames = _battle.selectResArrByName("coldTime");
    MyButton& button = *control();
    button.setTouchable(false);
    // The frame rate spreads the frames over the whole cooldown: 20 frames for 8000 ms run at 2.5
    // fps. With 6000 ms left, advance() skips the first 2 s, which is 5 frames.
    _recharge = playClip(&button, frames, {button.width() / 2, button.height() / 2},
                         {.fps = double(frames.size()) * 1000 / whole, .onEnd = [this] { hideRecharge(); }});
    _recharge->advance((whole - left) / 1000);
}

void SkillButton::hideRecharge()
{
    if (!_recharge) return;
    std::exchange(_recharge, nullptr)->removeFromParent(true);
    control()->setTouchable(true);
}

// While a chain can go on -------------------------------------------------------------------------------------------

/// Some skills are for friends, others for enemies.
static bool suitsTarget(const HeroClip& leader, int action)
{
    if (!leader._target) return true;
    bool isFriend = leader._target->_camps == leader._camps;
    // A type other than these two suits friends and enemies alike.
    return leader.skillRow(action)["SkillTypeId"].toInt() != (isFriend ? AtFoes : AtFriends);
}

static void pulse(Image& ring)
{
    constexpr double kStep = 0.1, kDimmest = 0.3;
    bool brightens = ring.data.toBool();
    ring.setAlpha(ring.alpha() + (brightens ? kStep : -kStep));
    // The ring's data holds the direction, so the pulse needs no field of its own. It turns at
    // full brightness and again below 0.3.
    if (brightens ? ring.alpha() >= 1 : ring.alpha() < kDimmest) ring.data = !brightens;
}

void SkillButton::step(const HeroClip* leader)
{
    if (leader && !suitsTarget(*leader, _actionType)) {
        // The ring becomes transparent but stays visible, so the branch below resumes the pulse as
        // soon as a target suits.
        ring()->setAlpha(0);
        setEnabled(false);
    } else if (ring()->visible()) {
        setEnabled(true);
        pulse(*ring());
    }
    flip();
}

void SkillButton::flip()
{
    constexpr double kStep = 0.34;
    if (_flip == Still) return;
    // From full width the steps are 0.66, 0.32 and -0.02, where the flip turns, then 0.34, 0.68
    // and 1.02, where it ends. The clamp keeps the overshoot from mirroring or stretching the
    // button.
    double width = control()->scaleX() + (_flip == Shrinks ? -kStep : kStep);
    control()->setScaleX(std::clamp(width, 0.0, 1.0));
    setEnabled(_flip == Shrinks && width <= 0);
    if (width <= 0)
        _flip = Grows;
    else if (width >= 1)
        _flip = Still;
}

void SkillButton::stopFlip()
{
    control()->setScaleX(1);
    // Only a flip that was cut short enables the button, since flip() had disabled it; a button at
    // rest keeps its state.
    if (std::exchange(_flip, Still) != Still) setEnabled(true);
}

} // namespace battle
