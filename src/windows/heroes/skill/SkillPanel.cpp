/*
 * Drives the part of the skill window that shows the chosen skill and raises its level.
 * chooseSkill() fills the boxes from the icon's record and showStep() stores the price in _cost,
 * which studySkill() checks before it sends the request. The answer settles only failures and
 * prices; a new level arrives as a changed record, and choosing the same icon again then plays the
 * effect. The two pending flags carry that knowledge from the request to the redraw, so the places
 * where they are set and cleared matter.
 */
#include "windows/heroes/skill/SkillPanel.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "data/RoleObj.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Visual.h"
#include "platform/text/Tones.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/Guide.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/skill/SkillRecord.h"

#include <fmt/format.h>

namespace skill
{

constexpr unsigned kTooFew = Tone::Bad;

void SkillPanel::start()
{
    for (int n : {1, 2}) _materialNums[size_t(n - 1)] = addCount(_window.skillItemImg(n));
    clear();
}

void SkillPanel::clear()
{
    if (_chosen) _chosen->setIsSelect(false);
    _chosen = nullptr;
    _current = {};
    forgetEffects();
    setShown({_window._upSkillBt, _window._skillLvBreak, _window._skillBreakBox, _window._skillUpNeedBox,
              _window._skillLvMaxBox, _window._skillVipBox, _window._skillTextBox},
             false);
}

// Choosing ---------------------------------------------------------------------------------------------------

void SkillPanel::chooseSkill(SkillItem_Skill* icon)
{
    // Only another icon cancels the awaited effect. chooseAgain() passes the same one after its
    // record has changed, and the effect is due just then.
    if (_chosen && _chosen.get() != icon) {
        _chosen->setIsSelect(false);
        _isLevelUpPending = false;
    }
    _chosen = icon;
    icon->setIsSelect(true);

    const Value& skill = icon->_data;
    int lv = skill["Lv"].toInt(), vipLv = skill["VipLv"].toInt();
    // The VIP level matters only until the skill is learned: at Lv 0 with VipLv 3 a player of VIP
    // 2 is locked out, at Lv 1 no longer.
    bool isWaiting = skill["IsUp"].toBool(), isVipLocked = !lv && vipLv > Common::vipLv;
    // This has to come before askMaterials(), which sets _isBreakPending. In the other order, a
    // level-up that ends in a waiting breakthrough would already play the effect of the finished
    // one.
    if (lv) playEffects();

    SkillStep step = nextStep(skill);
    _window._skillTextBox->setVisible(true);
    _window._skillVipBox->setVisible(isVipLocked);
    _window._skillLvMaxBox->setVisible(step.isHighest);
    _window._skillUpNeedBox->setVisible(!isWaiting && !step.isHighest && !isVipLocked);
    // An unlearned skill can show its needs in the box above but gets no button, since lv is 0.
    _window._upSkillBt->setVisible(lv && !isWaiting && !step.isHighest);
    _window._skillLvBreak->setVisible(isWaiting);
    _window._skillBreakBox->setVisible(isWaiting);

    _window._skillName->setText(skill["Name"]);
    _window._skillInfo->setText(skill["AbilityInfo"]);
    _window._skillDescription->setText(skill["Info"]);
    if (lv < 100) showNumber(_window._skillLv, lv, {.prefix = "greenNum", .window = &_window});
    if (isVipLocked) return showVipLocked(skill);
    if (isWaiting) askMaterials(skill);
    // showStep() asks isWaiting(), which reads _current, so this assignment comes first.
    _current = skill;
    showStep(skill);
}

void SkillPanel::showNeedLv(int lv, int has)
{
    constexpr unsigned kInk = 0x3B2A1C;
    _window._needLv->setText(fmt::format("需求等级:{}", lv));
    _window._needLv->setColor(has < lv ? Tone::PaperBad : kInk);
}

void SkillPanel::showVipLocked(const Value& skill)
{
    showNeedLv(skill["NeedLv"].toInt(), skill["NowRoleLv"].toInt());
    _window._vip3Image->setTexture(_window.selectResByName(fmt::format("res_vip{}image", skill["VipLv"].toInt())));
    _window._vipTip->setText("可提前解锁此技能");
}

/// Shows what the next level costs.
void SkillPanel::showStep(const Value& skill)
{
    SkillStep step = nextStep(skill);
    Value row = skillRow(skill["SkillId"].toInt(), step.lv, step.isUp);
    // Cleared first, so that a missing row or a breakthrough doesn't keep the price of the skill
    // shown before.
    _cost = {};
    if (!row.isRecord()) return;
    showNeedLv(row["NeedLv"].toInt(), skill["NowRoleLv"].toInt());
    if (isWaiting()) return; // a breakthrough costs only materials
    _cost = {.gold = row["NeedGameMoney"].toInt(), .points = row["NeedSp"].toInt()};
    showNumber(_window._costSkillPoint, _cost.points, {.prefix = "expfont"});
    _window._skillUpGameMoney->setText(_cost.gold);
    markPrice();
}

void SkillPanel::markPrice()
{
    _window._skillUpGameMoney->setColor(_cost.gold > Common::gameMoney ? kTooFew : 0xFFFFFF);
}

void SkillPanel::playEffects()
{
    // Both flags together stand for a finished breakthrough. _isLevelUpPending alone is an
    // ordinary rise and plays over the icon.
    if (_isLevelUpPending && _isBreakPending) {
        Rect place = _window._heroSkillBox->localBounds();
        _window.playEffect("skillBreakEffect", _window._heroSkillBox,
                           {place.x + place.width / 2, place.y + place.height / 2});
        Common::gpuStage->mainRender->showUpEffect(MainRender::UpSkill, Common::screenWidth / 2,
                                                   Common::screenHeight / 2);
        forgetEffects();
    } else if (std::exchange(_isLevelUpPending, false)) {
        constexpr double kHalf = 35; // of an icon
        _window.playEffect("skillLvUp", _chosen->parent(), {_chosen->x() + kHalf, _chosen->y() + kHalf});
    }
}

// Breakthroughs ----------------------------------------------------------------------------------------------

void SkillPanel::askMaterials(const Value& skill)
{
    _isBreakPending = true;
    askView(&_window, _window._skillBreakBox, 11105, {_window.hero()->Id, skill["SkillId"]},
            [this](const Value& materials) {
                _materials = materials;
                showMaterials();
            });
    _window.startGuide();
}

void SkillPanel::showMaterials()
{
    for (int n : {1, 2}) {
        Value material = _materials[n - 1];
        Image* picture = _window.skillItemImg(n);
        Label* count = _materialNums[size_t(n - 1)];
        bool isNeeded = material["NeedNum"].toInt() > 0;
        picture->setVisible(isNeeded);
        count->setVisible(isNeeded);
        if (!isNeeded) continue;
        picture->setTexture(icon(material["Pic"].toText()));
        showCount(count, material);
    }
}

void SkillPanel::showMaterialWay(int number)
{
    if (Common::isCityOut) return Common::gameMain->alertMessage(Inter::City_isOut);
    openGuideWindow(Guide::TIP_TYPE_MATERIAL, _materials[number - 1]);
}

// The press --------------------------------------------------------------------------------------------------

void SkillPanel::studySkill(bool paysForPoints)
{
    _window.removeFinger();
    // The gold is checked against the price on show. For a breakthrough that is 0, because
    // showStep() leaves _cost empty.
    if (!_current.isRecord() || _current["Lv"].toInt() >= 100 || !canPay({.gold = _cost.gold})) return;
    // Counts anew at each call, because points may come back between request and answer: 5 needed
    // and 2 owned lack 3, but only 2 once another point has arrived.
    auto missing = [this, id = _current["SkillId"].toInt(), needed = _cost.points] {
        return Lack{id, needed - _window._points.count()};
    };
    Lack lack = missing();
    bool isShort = lack.points > 0;
    if (isShort && !Common::vipIsAllowBuySkillPoint) return Common::gameMain->alertMessage(Inter::Skill_NoNeedSp);
    if (isShort && _window._points.showCostAgain(lack)) return; // the same request again would pay that price
    Node* pressed = isWaiting() ? _window._skillLvBreak : _window._upSkillBt;
    auto lost = [this] { _isLevelUpPending = false; };
    // A price must be known before the same request is sent again, which pays it: points that come back don't end it.
    Code code = isShort && !paysForPoints ? Code(11101) : Code(11101, 11102);
    bool isSent = askPerTap(
        &_window, pressed, code, {lack.skillId, _window.hero()->Id},
        [=, this](const Value& status) { answered(missing(), status); }, lost);
    if (!isSent) return;
    // Set only for a request that went out. lost() and answered() take it back on failure;
    // otherwise playEffects() uses it up.
    _isLevelUpPending = true;
    if (isShort) _window._points.askPrice();
}

// A status above 0 is the price in crystals for the missing points, 0 is success, and below 0 is a
// refusal.
void SkillPanel::answered(const Lack& lack, const Value& status)
{
    constexpr int kDone = 0, kNoMaterial = -4;
    if (status.toInt() == kDone) return; // the server pushes the new level
    // Reached only without success, so the flag survives a status of 0 and the redraw can play the
    // effect.
    _isLevelUpPending = false;
    if (status.toInt() > 0) return _window._points.showCost(lack, status.toInt());
    if (status.toInt() != kNoMaterial || !_window._skillBreakBox->visible()) return void(refused(11101, status));
    for (const Value& material : _materials)
        if (!canGive(material)) return;
}

} // namespace skill
