#pragma once

#include "kit/BaseListItemRender.h"

/// Base of the rows and tiles of the guild's lists.
class GuildListItem : public BaseListItemRender
{
protected:
    /// Shows the row's number `key` with digits from the window's atlas.
    void count(QuadBatch* batch, const char* key, const char* prefix);
    void showPortrait(Image* image, const char* prefix, const char* key);
};

namespace guild
{
/// How the player can join a guild of the list.
struct Entry {
    std::string button; ///< name of the button's pictures; "" = no button
    std::string terms;
    bool isWaiting = false; ///< the player has applied and waits for the answer
    bool operator==(const Entry&) const = default;
};
Entry entryTo(const Value& guild);
} // namespace guild

/// A guild in the list of guilds to join.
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

/// A member of the guild. The chosen row is highlighted.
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

/// A player who has applied to join. Both buttons select the row; `IsAgree` tells which one was pressed.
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
