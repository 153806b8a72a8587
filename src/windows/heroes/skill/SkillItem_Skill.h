#pragma once

#include "kit/BaseUI.h"

/// The icon of a skill on its board.
class SkillItem_Skill : public Container
{
public:
    explicit SkillItem_Skill(const Value& skill, bool isNew);

    void initData(); ///< call it after any change of the record
    void setIsSelect(bool selected);
    void clearNewTip();

    Value _data;

private:
    void showNewTip();

    Ref<Image> _frame, _picture, _shade, _badge, _selection;
    Ref<Label> _lv;
    Ref<Clip> _newTip;
    bool _isNew;
};
