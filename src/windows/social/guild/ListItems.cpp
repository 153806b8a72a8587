/*
 * Draws the rows and tiles of the guild window's lists. Each class creates its pictures, labels
 * and buttons once in the constructor, at fixed places, and fills them from _data in
 * reDrawWithDataChanged, which has to set every changing property again because a row can be
 * redrawn with new values. Selecting a row is how it reports to the window; the handlers set with
 * onRow then receive its data. Some keys, such as `Pic` and `IsApplyed`, are added to the data by
 * the window's parts before the list gets it.
 */
#include "windows/social/guild/ListItems.h"

#include "data/SQLite.h"
#include "kit/Numbers.h"
#include "kit/Pictures.h"
#include "kit/Texts.h"
#include "platform/text/Tones.h"

#include <algorithm>

// kIcon is the size given to showIcon for guild icons, the same in all lists.
constexpr unsigned kInk = 0x000000, kRed = Tone::PaperBad;
constexpr double kIcon = 44, kSize = 17;

static TextFormat ink(double size, Align align = Align::Center)
{
    return {.size = size, .color = kInk, .align = align};
}
// Sets no colour, so the default of TextFormat applies, unlike in ink.
static TextFormat light(double size) { return {.size = size, .align = Align::Center}; }

// The digits come from the atlas of the window that holds the row, so the row must belong to a
// window when this runs.
void GuildListItem::count(QuadBatch* batch, const char* key, const char* prefix)
{
    showNumber(batch, _data[key].toInt(), {prefix, window()});
}

// An id below 1 gives picture 1: with the prefix "res_role", 0 becomes "res_role1" and 57 becomes
// "res_role57".
void GuildListItem::showPortrait(Image* image, const char* prefix, const char* key)
{
    image->setTexture(picture(prefix + std::to_string(std::max(1, _data[key].toInt()))));
}

// Takes no touches, so that a tap on the icon goes to the row beneath it.
static Ref<Image> guildIcon()
{
    auto image = make<Image>();
    image->setTouchable(false);
    return image;
}

// A guild to join --------------------------------------------------------------------------------------------------

GuildsListItem_Guild::GuildsListItem_Guild()
    : _ground(put(make<Image>())), _icon(put(guildIcon(), 22, 18)), _name(addLabel(84, 28, 204, ink(kSize))),
      _members(addLabel(434, 28, 76, ink(kSize))), _terms(addLabel(526, 30, 116, ink(15, Align::Left))),
      _lv(put(make<QuadBatch>(), 340, 29)), _join(put(make<MyButton>("button"), 648, 17))
{
    // The row is chosen with its button. Founding::start connects that choice to join, which sends
    // the application.
    selectOnButton(_join, [this] { return _terms->text(); });
}

// Turns the guild's terms and the player's application into what the row shows. A type below 1
// counts as Free, and one above 3 is treated like Asked. Free is decided before the application is
// looked at, so an open guild never shows as waiting. With type 2, either mark is enough:
// `IsApplyed`, set by join, or `IsDoing`, which Founding::update can change.
guild::Entry guild::entryTo(const Value& guild)
{
    enum { Free = 1, Asked = 2, Closed = 3 };
    int type = std::max(int(Free), guild["GuildType"].toInt());
    if (type == Closed) return {"", "拒绝玩家加入"};
    if (type == Free) return {"res_joinbutten", "任何人都可进入"};
    if (guild["IsApplyed"].toBool() || guild["IsDoing"].toBool()) return {"res_applybutten", "验证中", true};
    return {"res_applybutten", "需验证可加入"};
}

void GuildsListItem_Guild::reDrawWithDataChanged()
{
    guild::Entry entry = guild::entryTo(_data);
    lay(_ground, "res_seeguildframe");
    showIcon(_icon, _data["Pic"], kIcon);
    showName(_name, _data["Name"]);
    count(_lv, "Lv", "res_paperlvfont");
    _members->setText(_data["NowNum"].toText() + " / " + _data["MaxNum"].toText());
    // An empty name means no button, and then no pictures are looked up, as "1" and "2" alone
    // would be no names. Otherwise "res_joinbutten" gives "res_joinbutten1" and "res_joinbutten2".
    _join->setVisible(!entry.button.empty());
    _join->setEnabled(!entry.isWaiting);
    if (_join->visible()) setButtonPictures(_join, entry.button + "1", entry.button + "2");
    _terms->setText(entry.terms);
    // The colour is set in both cases, so that a row that no longer waits loses its red.
    _terms->setColor(entry.isWaiting ? kRed : kInk);
}

// The tile has no button, so a tap on it makes the choice, which Founding::choose receives.
PicListItem_Guild::PicListItem_Guild() : _ground(put(make<Image>())), _icon(put(guildIcon(), 13, 13)) { selectOnTap(); }

void PicListItem_Guild::reDrawWithDataChanged()
{
    lay(_ground, "smallbox");
    showIcon(_icon, _data["Pic"], kIcon);
}

// Members ----------------------------------------------------------------------------------------------------------

PostListItem_Guild::PostListItem_Guild()
    : _rail(put(make<Image>())), _portrait(put(make<Image>(), 6, 3)), _lv(addLabel(42, 9, 70, light(kSize))),
      _name(addLabel(112, 9, 180, light(kSize))), _devote(addLabel(292, 9, 120, light(kSize))),
      _post(addLabel(412, 9, 110, light(kSize)))
{
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (!isTapped(event)) return;
        setIsSelected(false); // so that the same member can be opened again
        setIsSelected(true);
    });
}

void PostListItem_Guild::reDrawWithDataChanged()
{
    // Posts above 0 have a row in the table guildpost that gives their name. Any other value is an
    // ordinary member, whose label is fixed here.
    int post = _data["Post"].toInt();
    lay(_rail, "res_myinforail");
    showPortrait(_portrait, "res_role", "HeadRoleId");
    _lv->setText("Lv." + _data["Lv"].toText());
    showName(_name, _data["Name"]);
    _devote->setText(_data["GuildNum"].toInt());
    _post->setText(post > 0 ? SQLite::rowById("SELECT Name FROM guildpost WHERE Id = :id", post)["Name"]
                            : Value("普通"));
}

// Only the transparency of the rail changes, so the texts and the portrait stay visible in an
// unselected row.
void PostListItem_Guild::selectedStateChanged() { _rail->setAlpha(_isSelected ? 1 : 0); }

ApplicantListItem_Guild::ApplicantListItem_Guild()
    : _ground(put(make<Image>())), _portrait(put(make<Image>(), 10, 11)),
      _name(addLabel(84, 11, 220, ink(kSize, Align::Left))), _lv(put(make<QuadBatch>(), 126, 37)),
      _power(put(make<QuadBatch>(), 126, 61)), _refuse(put(make<MyButton>("button"), 232, 40)),
      _agree(put(make<MyButton>("button"), 312, 40))
{
    // Both buttons lead to the same selection and differ only in the value of `IsAgree`.
    listen(_refuse, "triggered", this, [this] { answer(false); });
    listen(_agree, "triggered", this, [this] { answer(true); });
}

void ApplicantListItem_Guild::answer(bool isAgree)
{
    // Must be written before the row is selected, because whoever reacts to the selection reads
    // the answer from the data.
    _data.set("IsAgree", isAgree);
    setIsSelected(true);
}

void ApplicantListItem_Guild::reDrawWithDataChanged()
{
    lay(_ground, "res_libeframe");
    showPortrait(_portrait, "res_bigrole", "HeadRoleId");
    showName(_name, _data["Name"]);
    count(_lv, "Lv", "res_paperlvfont");
    count(_power, "Power", "res_paperlvfont");
    setButtonPictures(_refuse, "res_refusebutten1", "res_refusebutten2");
    setButtonPictures(_agree, "res_agreebutten1", "res_agreebutten2");
}

// Mercenaries ------------------------------------------------------------------------------------------------------

HireListIten_Guild::HireListIten_Guild()
    : _ground(put(make<Image>())), _portrait(put(make<Image>(), 31, 30)), _frame(put(make<Image>(), 80, 82)),
      _name(addLabel(2, 5, 126, ink(kSize))), _lv(addLabel(80, 84, 34, light(15)))
{
    // The whole tile reacts to a tap, as it has no button.
    selectOnTap();
}

void HireListIten_Guild::reDrawWithDataChanged()
{
    lay(_ground, "res_petframe");
    // A tile without a `RoleId` shows no hero. showPortrait still gives the image a texture, since
    // it raises low ids to 1, so hiding the image is what keeps a wrong face from appearing.
    _portrait->setVisible(_data.has("RoleId"));
    showPortrait(_portrait, "res_bigrole", "RoleId");
    _frame->setTexture(picture("res_smallframe"));
    showName(_name, _data["HeroName"]);
    _lv->setText(_data["Lv"]);
}

HireSkillListItem_Guild::HireSkillListItem_Guild()
    : _name(addLabel(6, 5, 94, {.size = 17})), _lv(addLabel(80, 6, 44, light(15)))
{
    // This row has only labels and no ground picture, so its size is set explicitly.
    setWidth(144);
    setHeight(30);
}

void HireSkillListItem_Guild::reDrawWithDataChanged()
{
    showName(_name, _data["Name"]);
    _lv->setText("Lv." + _data["SkillLv"].toText());
}

// A guild to challenge ---------------------------------------------------------------------------------------------

ChallengeListItem_Guild::ChallengeListItem_Guild()
    : _ground(put(make<Image>())), _icon(put(guildIcon(), 22, 18)), _name(addLabel(88, 12, 250, ink(24, Align::Left))),
      _averageLv(addLabel(252, 48, 40, ink(kSize, Align::Left))), _lv(put(make<QuadBatch>(), 124, 47)),
      _go(put(make<MyButton>("button"), 380, 17))
{
    // Challenge::start connects this choice to Challenge::choose, which needs `Id`, `AvgLv` and
    // `Name` from the row.
    selectOnButton(_go);
}

void ChallengeListItem_Guild::reDrawWithDataChanged()
{
    lay(_ground, "res_dekaronframe");
    showIcon(_icon, _data["Pic"], kIcon);
    showName(_name, _data["Name"]);
    // Shown as a whole number, just as Challenge::choose sends it.
    _averageLv->setText(_data["AvgLv"].toInt());
    // The guild's level is under `GuildLv` here, while the rows of guilds to join have it under
    // `Lv`.
    count(_lv, "GuildLv", "res_paperlvfont");
    setButtonPictures(_go, "res_dekaronbutten1", "res_dekaronbutten2");
}
