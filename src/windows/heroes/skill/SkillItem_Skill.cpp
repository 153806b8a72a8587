/*
 * Draws one skill icon as a stack of images and keeps it in step with its record. The constructor
 * only creates the layers; initData() sets badge, shade and level from lookOf(), which also weighs
 * the player's gold, so an icon is unfinished until that has run. Both take their textures from
 * Common::skillWin, which must exist by then. The mark for a new skill lasts until clearNewTip().
 */
#include "windows/heroes/skill/SkillItem_Skill.h"

#include "data/Common.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Visual.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/skill/SkillRecord.h"

#include <fmt/format.h>

SkillItem_Skill::SkillItem_Skill(const Value& skill, bool isNew) : _data(skill), _isNew(isNew)
{
    constexpr Point kInside{7, 7}, kAround{-12, -12};
    setName(fmt::format("skill_{}", skill["SkillId"].toInt()));
    auto picture = [this](Ref<Texture> texture, Point at = {}) {
        auto image = make<Image>(texture);
        image->move(at.x, at.y);
        add(image);
        return image;
    };
    const Skill& window = *Common::skillWin.get();
    _frame = picture(window.selectResByName("skillbox"));
    _picture = picture(icon(skill["Pic"].toText()), kInside);
    _shade = picture(window.selectResByName("skillBlackImg"), kInside);
    _selection = picture(window.selectResByName("selectbox"), kAround);
    _selection->setVisible(false);
    // Added without a texture, which initData() picks, and before the label so that the number is
    // drawn over it.
    _badge = picture(nullptr);
    _lv = make<Label>(std::string(), TextFormat{.size = 15, .bold = true, .align = Align::Center});
    _lv->setWidth(60);
    setBroad(_lv);
    add(_lv);
}

void SkillItem_Skill::initData()
{
    constexpr double kInset = 25, kBreakthroughX = 12.5;
    SkillLook look = lookOf(_data, Common::gameMoney);
    bool isLevel = look.badge == SkillLook::Level;
    _shade->setVisible(look.isDark);
    _badge->setVisible(look.badge != SkillLook::None);
    _badge->setTexture(Common::skillWin->selectResByName(isLevel ? "smallLvBox" : "uplvdatafont"));
    _badge->actualSize();
    _badge->move(isLevel ? _frame->width() - kInset : kBreakthroughX, _frame->height() - kInset);
    _lv->setVisible(isLevel);
    _lv->setText(_data["Lv"].toInt());
    _lv->setColor(look.color);
    // The label is 60 wide and centred, so its middle lies 30 - 18 = 12 to the right of the
    // badge's left edge.
    _lv->move(_badge->x() - 18, _badge->y() + 3);
    if (_isNew && !_newTip) showNewTip();
}

void SkillItem_Skill::showNewTip()
{
    Frames frames = Common::skillWin->selectResArrByName("skillLvUp");
    // Twice as many frames a second as the clip has, so one round takes half a second: 12 frames
    // run at 24.
    double fps = 2.0 * double(frames.size());
    _newTip = playClip(this, std::move(frames), {_frame->width() / 2 - 2, _frame->height() / 2 - 2},
                       {.fps = fps, .loop = true});
}

void SkillItem_Skill::setIsSelect(bool selected)
{
    _selection->setVisible(selected);
    clearNewTip();
}

void SkillItem_Skill::clearNewTip()
{
    if (_newTip) _newTip->removeFromParent(true);
    _newTip = nullptr;
    // The exchange makes sure the window is told once, although this runs at each selection and
    // deselection.
    if (std::exchange(_isNew, false) && Common::skillWin) Common::skillWin->clearNewSkill(_data["RoleId"].toInt());
}
