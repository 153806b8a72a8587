/*
 * Shows the members of a guild and handles their posts, the applicants, the terms for joining and
 * the notice. `take` fills everything from the hall's record, and `update` merges later pushes
 * into the same rows; both pass the player's own post to `setPost`, which decides on the buttons.
 * Opening a member stores him and the rights over him, and `change` and `send` work on these, so
 * `open` has to come first. Changes are sent without a callback, and what the player should see at
 * once is changed here.
 */
#include "windows/social/guild/Posts.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild/ListItems.h"
#include "wire/DataSendPack.h"

#include <algorithm>

namespace guild
{

constexpr int kHighestLimit = 100; ///< the highest level that a guild can require

Rights rightsOver(int ownPost, int post)
{
    if (ownPost == Member) return {{false, false, false, false}};
    if (ownPost != Leader && ownPost != Elder) return {};
    // The flags follow `Change`: this set allows Promote, HandOver and Expel, but not Demote. The
    // number after them is the badge.
    if (post == Member) return {{true, false, true, true}, 1};
    if (post == Elder) return {{false, true, true, true}, 2};
    if (post == Leader && ownPost == Elder) return {{true, true, true, false}, 3};
    return {};
}

void Posts::start()
{
    List* members = _window._guildMemberList;
    members->setRow<PostListItem_Guild>();
    ListLayout layout = ListLayout::vertical(1, 4);
    layout.paddingTop = 2;
    members->setLayout(layout);
    // The selection can be absent; `open` returns then.
    listen(members, "change", &_window, [this, members] { open(members->selectedItem()); });

    List* applicants = _window._menberList;
    applicants->setRow<ApplicantListItem_Guild>();
    applicants->setLayout(ListLayout::vertical(1, 4));
    onRow(applicants, &_window, [this](const Value& applicant) { answer(applicant); });

    const struct {
        MyButton* arrow;
        // Each arrow moves one of the two terms by one step, so {0, -1} lowers the level and
        // leaves the type alone.
        int type, level;
    } arrows[] = {
        {_window._leftBt1, -1, 0}, {_window._rightBt1, 1, 0}, {_window._leftBt2, 0, -1}, {_window._rightBt2, 0, 1}};
    // The fields are copied into the handler, because the array is gone when a touch arrives.
    for (const auto& [arrow, type, level] : arrows)
        listen(arrow, TouchEvent::kType, &_window,
               [this, arrow = arrow, type = type, level = level](TouchEvent& event) {
                   if (event.touch(arrow, TouchPhase::Began)) setTerms(_currGuildType + type, _limitLv + level);
               });

    _window._guildNote->setMultiline(true);
    _window._guildNote->setFormat({.size = 17, .color = 0x3B2A1C});
    listen(_window._guildNote, "focusOut", &_window, [this] { changeNote(); });
}

void Posts::take(const Value& hall)
{
    std::string notice = hall["Info"].toText();
    if (!_window._guildNote->hasFocus()) // or the player would lose the text that he is writing
        _window._guildNote->setText(notice.empty() ? Inter::Guild_DefNote : notice);
    _window._allGuildMemberNum->setText(hall["MaxNum"]);
    setPost(hall["NowPost"].toInt());
    // The server counts the types from 1, `kTerms` from 0: 3 becomes 2, and a value below 1
    // becomes 0. `setTerms` adds the 1 again.
    _currGuildType = std::clamp(hall["GuildType"].toInt(), 1, 3) - 1;
    _limitLv = std::clamp(hall["LimitLv"].toInt(), 0, kHighestLimit);
    _window._joinLv->setText(_limitLv);

    // Without a list in the record the rows start empty, so the code below has a collection to
    // work on.
    Value members = hall["MemberList"].isList() ? hall["MemberList"] : Value::list();
    auto rows = make<Collection>(members);
    // The values of `Post` rise with rank, so the leader (10) comes first, then elders (2) and
    // members (1).
    rows->sort([](const Value& a, const Value& b) { return a["Post"].toInt() > b["Post"].toInt(); });
    _window._guildMemberList->setCollection(rows);
    // Reads the rows, so it must follow `setCollection`.
    showLeader();
    _window._guildMemberNum->setText(hall["NowNum"]);
}

void Posts::setPost(int post)
{
    // 0 means that no post is known yet, so the first hall closes no box. A change from Elder to
    // Member does.
    int before = std::exchange(_currPost, post);
    showRights();
    if (before && post && post != before) // what they offer may be forbidden now
        _window.closeBoxes({_window._guildPowerBox, _window._changeGuildBox, _window._chooseGuidIconBox});
}

void Posts::showRights()
{
    _window._guildNote->setTouchable(_currPost != Member);
    _window._managGuildBt->setVisible(_currPost != Member);
    _window._outGuildBt->setVisible(_currPost != Leader);
    constexpr double kLeft = 34, kMiddle = 93, kRight = 152; // a single button is in the middle
    // A leader sees only this button and a member only the other one, each at 93. An elder sees
    // both, at 34 and 152.
    _window._managGuildBt->setX(_currPost == Leader ? kMiddle : kLeft);
    _window._outGuildBt->setX(_currPost == Member ? kMiddle : kRight);
}

void Posts::showLeader()
{
    // If no row has the post Leader, the name shown before stays.
    for (const Value& member : _window._guildMemberList->collection()->list())
        if (member["Post"].toInt() == Leader) showName(_window._guildLeader, member["Name"]);
}

void Posts::countMembers() { _window._guildMemberNum->setText(_window._guildMemberList->collection()->size()); }

/// Updates the members that have changed, but not their place and devotion.
void Posts::update(const Value& pushed)
{
    Collection* rows = _window._guildMemberList->collection();
    // Until the hall has been loaded there are no rows to update.
    if (!rows) return;
    auto isListed = [&](const Value& member) { return findRow(rows->list(), "UserId", member["UserId"]) >= 0; };
    // Taken out of the push, so that the merge leaves the value in the row as it is. Members
    // without a row keep theirs, since they have no older one.
    for (const Value& member : pushed)
        if (isListed(member)) member.remove("GuildNum");
    // The condition is true for someone who has no row while nobody is expected, such as a member
    // who was just expelled and still appears in a push.
    mergeRows(rows, pushed, "UserId", [&](const Value& member) { return !_expectsMembers && !isListed(member); });
    showLeader();
    if (_expectsMembers) countMembers();
    // The player's own entry can bring him a new post, and with it other buttons.
    for (const Value& member : pushed)
        if (member["UserId"] == Common::userId) setPost(member["Post"].toInt());
}

// One member -------------------------------------------------------------------------------------------------------

static void setBright(MyButton* button, bool isBright)
{
    constexpr unsigned kBright = 0xFFFFFF, kGrey = 0x666666;
    // A skin that is null or not an `Image` fails the cast and keeps its colour.
    for (Node* skin : {button->defaultSkin(), button->downSkin()})
        if (auto* image = dynamic_cast<Image*>(skin)) image->setColor(isBright ? kBright : kGrey);
}

void Posts::open(const Value& member)
{
    // Nothing opens for the player's own row.
    if (member.isAbsent() || member["UserId"] == Common::userId) return;
    _nowMember = member;
    showName(_window._roleName, member["Name"]);
    // A head id of 0 or less falls back to picture 1, "res_bigrole1".
    _window._roleImg->setTexture(
        _window.selectResByName("res_bigrole" + Value(std::max(1, member["HeadRoleId"].toInt())).toText()));
    showNumber(_window._roleLv, member["Lv"].toInt(),
               {.prefix = "res_guildlvfont", .window = &_window, .style = kTight});
    showNumber(_window._fightNum, member["Power"].toInt(), {"res_fightfongt", &_window});
    const struct {
        Label* label;
        const char *title, *key;
    } values[] = {{_window._roleAtk, "物攻:", "Atk"},  {_window._roleMatk, "魔攻:", "MAtk"},
                  {_window._roleDef, "物防:", "Def"},  {_window._roleMdef, "魔防:", "MDef"},
                  {_window._roleHp, "生命:", "MaxHp"}, {_window._roleMp, "魔法:", "MaxMp"}};
    for (const auto& [label, title, key] : values) label->setText(title + member[key].toText());

    // Worked out once for as long as the box is open. If the player's own post changes meanwhile,
    // `setPost` closes the box.
    _rights = rightsOver(_currPost, member["Post"].toInt());
    // Badge 0 matches none of the three and hides them all.
    for (int badge = 1; badge <= 3; ++badge) _window.position(badge)->setVisible(badge == _rights.badge);
    // The order must be that of `Change`, since button i shows the right `may[i]`. Forbidden
    // buttons are only greyed; `change` answers a tap on them with a message.
    MyButton* buttons[] = {_window._jobUpBt, _window._jobDownBt, _window._changeManagerBt, _window._outToBt};
    for (int i = 0; i < 4; ++i) setBright(buttons[i], _rights.may[i]);
    openBox(_window._guildPowerBox, {.darkness = 0.5});
}

void Posts::change(Change change)
{
    constexpr const char* kQuestions[] = {Inter::Guild_JopUpTip, Inter::Guild_JopDownTip, Inter::Guild_ChangeManTip1,
                                          Inter::Guild_OutToTip};
    if (!_rights.may[change - 1]) return Common::gameMain->alertMessage(Inter::Guild_NoHaveAuthority);
    // `Change` starts at 1, so Promote takes question 0. The name is escaped, or signs in it would
    // be read as markup.
    std::string question = replaceAll(kQuestions[change - 1], "{0}", escapeMarkup(_nowMember["Name"].toText()));
    confirm(&_window, question, [=, this] {
        // Handing over the guild needs a second confirmation, the other changes just one.
        if (change != HandOver) return send(change);
        confirm(&_window, Inter::Guild_ChangeManTip2, [=, this] { send(change); });
    });
}

void Posts::send(Change change)
{
    // From here on, an unlisted member in a push no longer counts as a newcomer.
    _expectsMembers = false;
    tell(&_window, 13010, {_nowMember["UserId"], int(change)});
    closeBox(_window._guildPowerBox);
    Collection* rows = _window._guildMemberList->collection();
    // The other changes show up in the rows when `take` or `update` brings the new posts.
    if (change != Expel) return;
    rows->removeAt(findRow(rows->list(), "UserId", _nowMember["UserId"])); // the list may have been loaded again
    countMembers();
}

// Joining ----------------------------------------------------------------------------------------------------------

constexpr const char* kTerms[] = {"任何人可进入", "需验证可加入", "拒绝玩家加入"};

void Posts::manage()
{
    // The box opens only when the applicants have arrived; the terms in it are those that `take`
    // or `setTerms` stored.
    askView(&_window, _window._changeGuildBox, 13005, {}, [this](const Value& applicants) {
        _window._joinCondition->setText(kTerms[_currGuildType]);
        _window._menberList->setItems(applicants);
        openBox(_window._changeGuildBox, {.darkness = 0.5});
    });
}

void Posts::answer(const Value& applicant)
{
    bool isAgree = applicant["IsAgree"].toBool();
    // Set before the request goes out, so that the push with the new member finds it and he gets a
    // row.
    if (isAgree) _expectsMembers = true;
    tell(&_window, 13007, {applicant["Id"], int(isAgree)});
    // The applicant leaves the list at once, whether he was accepted or not.
    _window._menberList->collection()->remove(applicant);
}

void Posts::setTerms(int type, int level)
{
    // Keeps the index inside `kTerms`: the right arrow at type 2 asks for 3 and stays at 2.
    _currGuildType = std::clamp(type, 0, 2);
    _limitLv = std::clamp(level, 0, kHighestLimit);
    _window._joinCondition->setText(kTerms[_currGuildType]);
    _window._joinLv->setText(_limitLv);
    tell(&_window, 13009, {_currGuildType + 1, _limitLv});
}

void Posts::changeNote()
{
    constexpr int kLongest = 100;
    const std::string& notice = _window._guildNote->text();
    // An emptied field sends nothing, so the notice on the server stays as it is.
    if (notice.empty() || _window.shows(Guild::Page::Creation)) return;
    // A notice that fails the length check is not sent; its text stays in the field and can be
    // shortened.
    if (stringLength(notice, kLongest)) return Common::gameMain->alertMessage(Inter::Guild_NameNoRight);
    tell(&_window, 13008, {DataSendPack::typed(notice)});
}

void Posts::leave()
{
    // Leaving takes two confirmations. The request itself isn't tied to this window.
    confirm(&_window, Inter::Guild_OutGuild,
            [this] { confirm(&_window, Inter::Guild_OutTip2, [] { tell(13011, {}); }); });
}

} // namespace guild
