#pragma once

#include "kit/BaseListItemRender.h"

/// Base of the rows and tiles of the guild's lists.
class GuildListItem : public BaseListItemRender
{
protected:
    /// A number in pictures of the window.
    void count(QuadBatch* batch, const char* key, const char* prefix);
    void showPortrait(Image* image, const char* prefix, const char* key);
};

namespace guild
{
/// How one gets into a guild of the list.
struct Entry {
    std::string button; ///< its pictures' name, "" = none
    std::string terms;
    bool isWaiting = false; ///< for the answer to an application
    bool operator==(const Entry&) const = default;
};
Entry entryTo(const Value& guild);
} // namespace guild

/// A guild that one may join, or can't.
class GuildsListItem_Guild : public GuildListItem
{
public:
    GuildsListItem_Guild();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground, _icon;
    Ref<Label> _name, _members, _terms;
    Ref<QuadBatch> _lv;
    Ref<MyButton> _join;
};

/// An icon that a guild can have.
class PicListItem_Guild : public GuildListItem
{
public:
    PicListItem_Guild();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground, _icon;
};

/// A member; the chosen row is lit.
class PostListItem_Guild : public GuildListItem
{
public:
    PostListItem_Guild();

private:
    void reDrawWithDataChanged() override;
    void selectedStateChanged() override;

    Ref<Image> _rail, _portrait;
    Ref<Label> _lv, _name, _devote, _post;
};

/// Somebody who would like to come. Either button chooses the row, `IsAgree` tells which one.
class ApplicantListItem_Guild : public GuildListItem
{
public:
    ApplicantListItem_Guild();

private:
    void reDrawWithDataChanged() override;
    void answer(bool isAgree);

    Ref<Image> _ground, _portrait;
    Ref<Label> _name;
    Ref<QuadBatch> _lv, _power;
    Ref<MyButton> _refuse, _agree;
};

/// A hero in the guild's camp.
class HireListIten_Guild : public GuildListItem
{
public:
    HireListIten_Guild();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground, _portrait, _frame;
    Ref<Label> _name, _lv;
};

/// A skill of such a hero.
class HireSkillListItem_Guild : public GuildListItem
{
public:
    HireSkillListItem_Guild();

private:
    void reDrawWithDataChanged() override;

    Ref<Label> _name, _lv;
};

/// A guild that can be challenged.
class ChallengeListItem_Guild : public GuildListItem
{
public:
    ChallengeListItem_Guild();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground, _icon;
    Ref<Label> _name, _averageLv;
    Ref<QuadBatch> _lv;
    Ref<MyButton> _go;
};
