/*
 * Leads the player from a list of guilds to the map of one guild's checkpoints, and from there to
 * a fight. Choosing a guild sends the choice and then requests its map, which is kept in
 * _checkPointArr; the drawing, the taps and the counter all work from that array. wayThrough
 * derives from it which checkpoints are lit and where the arrow stands. Tapping a checkpoint
 * stores its id and hero name, and fight needs both, so it has to come after showDefender.
 */
#include "windows/social/guild/Challenge.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Heroes.h"
#include "kit/Numbers.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "kit/Visual.h"
#include "windows/social/employ/Employ.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild/ListItems.h"

#include <fmt/format.h>

namespace guild
{

// Also the total in the counter of showDefender. Both tables below need an entry for each index
// under it, and the pictures run from res_hundredimage1 to res_hundredimage5.
constexpr int kCheckpoints = 5;
constexpr Point kPlaces[kCheckpoints] = {{36, 252}, {96, 100}, {236, 20}, {344, 147}, {549, 111}};  // top left
constexpr Point kChests[kCheckpoints] = {{181, 219}, {184, 91}, {404, 108}, {514, 195}, {661, 79}}; // centre

// Takes the checkpoints in order and ignores those past the fifth; a shorter array gives a shorter
// `lit`. With IsDeal true, true, false, false, false, `cleared` becomes 2 and `lit` true, true,
// true, false, false.
Way wayThrough(const Value& checkpoints)
{
    Way way;
    for (int i = 0; i < std::min(kCheckpoints, checkpoints.size()); ++i) {
        bool isDeal = checkpoints[i]["IsDeal"].toBool();
        // Compared before `cleared` grows, so an uncleared checkpoint is lit only if all those
        // before it are cleared.
        way.lit.push_back(isDeal || i == way.cleared);
        if (isDeal) ++way.cleared;
    }
    // The chest of the latest cleared checkpoint goes before the next checkpoint, because
    // touchCheckpoint refuses that one until the chest is taken. With 2 cleared, chest 1 is
    // examined, then checkpoint 2 gets the arrow. With all five cleared and the last chest taken,
    // the arrow stays Hidden.
    int last = std::max(0, way.cleared - 1);
    bool isWaiting = checkpoints[last]["IsDeal"].toBool() && !checkpoints[last]["IsRec"].toBool();
    if (isWaiting) {
        way.arrow = Way::AtChest;
        way.at = last;
    } else if (way.cleared < int(way.lit.size())) {
        way.arrow = Way::AtCheckpoint;
        way.at = way.cleared;
    }
    return way;
}

// The guilds -------------------------------------------------------------------------------------------------------

void Challenge::start()
{
    List* guilds = _window._chooseGuildList;
    guilds->setRow<ChallengeListItem_Guild>();
    guilds->setLayout(ListLayout::vertical(1, 4));
    onRow(guilds, &_window, [this](const Value& guild) { choose(guild); });
}

void Challenge::openGuilds()
{
    // `Pic` has to be set before setItems, because ChallengeListItem_Guild draws the icon from it.
    askView(&_window, _window._chooseGuildBox, 13020, {}, [this](const Value& guilds) {
        for (const Value& guild : guilds) guild.set("Pic", iconRow(guild["IconId"])["Pic"]);
        _window._chooseGuildList->setItems(guilds);
        openBox(_window._chooseGuildBox, {.darkness = 0.5});
    });
}

void Challenge::choose(const Value& guild)
{
    closeBox(_window._chooseGuildBox);
    // The map is requested only when 13021 has been answered. Guild::show drops outstanding
    // answers to both codes, so a change of page ends the chain.
    ask(&_window, 13021, {guild["Id"], guild["AvgLv"].toInt(), guild["Name"]}, [this](const Value&) {
        askView(&_window, _window._Vs100Box, 13022, {}, [this](const Value& map) { showMap(map); });
    });
}

// The map ----------------------------------------------------------------------------------------------------------

void Challenge::showMap(const Value& map)
{
    _checkPointArr = map["GuildVs100List"];
    showName(_window._VsGuildName, map["GuildName"]);
    drawMap();
    openBox(_window._Vs100Box, {.darkness = 0.5, .closesOnOutsideTouch = false});
}

/// Adds a picture to the map. `touched` is called with its index when it is tapped.
Image* Challenge::put(const std::string& name, int index, const std::string& picture, void (Challenge::*touched)(int))
{
    // The name, such as "box_0", is how pointAt finds the picture again. Placing it is left to the
    // caller.
    Image* image = _points->add(make<Image>(_window.selectResByName(picture)));
    image->setName(name + std::to_string(index));
    listen(image, TouchEvent::kType, &_window, [=, this](TouchEvent& event) {
        if (isTap(event, image)) (this->*touched)(index);
    });
    return image;
}

void Challenge::drawMap()
{
    constexpr unsigned kLit = 0xFFFFFF, kDark = 0x333333;
    // The map is rebuilt as a whole after a change, so that the old arrow goes with the old
    // pictures and no name occurs twice in _points.
    if (_points) _points->removeFromParent(true);
    _window._vs100MapBox->add(_points = make<Container>());
    Way way = wayThrough(_checkPointArr);
    for (int i = 0; i < int(way.lit.size()); ++i) {
        Image* point = put("checkPoint_", i, "res_hundredimage" + std::to_string(i + 1), &Challenge::touchCheckpoint);
        point->move(kPlaces[i].x, kPlaces[i].y);
        point->setColor(way.lit[i] ? kLit : kDark);
        bool isTaken = _checkPointArr[i]["IsRec"].toBool();
        Image* chest = put("box_", i, isTaken ? "res_chest2" : "res_chest1", &Challenge::openChest);
        // kChests holds centres, so the pivot must be in the middle of the chest. Checkpoints keep
        // their pivot and are placed by the top left corner.
        chest->setPivot(chest->width() / 2, chest->height() / 2);
        chest->move(kChests[i].x, kChests[i].y);
    }
    if (way.arrow) pointAt(way);
}

/// Shows an arrow above the next checkpoint or chest, which keeps moving down.
void Challenge::pointAt(const Way& way)
{
    // The container holds the position, and the tween moves only the picture inside it. The
    // container takes no touches, so that a tap on the arrow reaches what lies below.
    constexpr double kDown = 30;
    auto picture = make<Image>(_window.selectResByName("res_downarrow"));
    auto arrow = make<Container>();
    arrow->add(picture);
    arrow->setTouchable(false);
    Point middle{picture->width() / 2, picture->height() / 2};
    arrow->setPivot(middle.x, middle.y);
    Node* target = _points->child((way.arrow == Way::AtChest ? "box_" : "checkPoint_") + std::to_string(way.at));
    Point offset = way.arrow == Way::AtChest ? Point{4, 2} : Point{6, 3};
    // Subtracting the pivot gives the top left corner for both kinds of target: chest 0, if 80
    // wide and 60 high, has its centre at (181, 219) and its corner at (141, 189). `offset` counts
    // from there in halves of the arrow's size.
    Point corner{target->x() - target->pivotX(), target->y() - target->pivotY()};
    arrow->move(corner.x + offset.x * middle.x, corner.y + offset.y * middle.y);
    _points->add(arrow);
    tween(picture, 1)->to(Prop::y, kDown)->repeat(0);
}

void Challenge::touchCheckpoint(int index)
{
    Value before = _checkPointArr[index - 1];
    // The first checkpoint has no conditions. For a later one, the checkpoint before must be
    // cleared and then its chest emptied, so the message names the first thing still missing.
    if (index > 0 && !before["IsDeal"].toBool()) return Common::gameMain->alertMessage(Inter::Guild_NoDead);
    if (index > 0 && !before["IsRec"].toBool()) return Common::gameMain->alertMessage(Inter::Guild_GetGift);
    if (!_checkPointArr[index]["IsDeal"].toBool()) showDefender(_checkPointArr[index]);
}

void Challenge::openChest(int index)
{
    Value checkpoint = _checkPointArr[index];
    if (!checkpoint["IsDeal"].toBool()) return Common::gameMain->alertMessage(Inter::Guild_NoGetGift);
    if (checkpoint["IsRec"].toBool()) return Common::gameMain->alertMessage(Inter::Guild_HaveGift);
    // The chest counts as taken at once, without waiting for an answer. The mark must precede
    // drawMap, which reads it to choose the chest's picture and to move the arrow on.
    checkpoint.set("IsRec", true);
    tell(&_window, 13026, {checkpoint["Id"]});
    drawMap();
}

// The fight --------------------------------------------------------------------------------------------------------

void Challenge::showDefender(const Value& checkpoint)
{
    _checkPointId = checkpoint["Id"];
    _atkName = checkpoint["HeroName"];
    showHero({.portrait = _window._guildHeroImg, .name = _window._guildHeroName, .level = _window._guildHeroLv},
             checkpoint, {&_window, "res_bigrole"});
    showNumber(_window._guildHeroPower, checkpoint["Power"].toInt(), {"res_fightfongt", &_window});
    // Counts the checkpoints still to be cleared, this one included: with 2 cleared, the text is
    // "(3/5)".
    int left = kCheckpoints - wayThrough(_checkPointArr).cleared;
    _window._guildHeroNum->setText(fmt::format("({}/{})", left, kCheckpoints));
    openBox(_window._fightHeroBox, {.darkness = 0});
}

void Challenge::fight()
{
    closeBox(_window._fightHeroBox);
    // The name can be handed over only once the window exists, hence the check of the slot after
    // opening.
    openEmployWindow(Employ::SPECIAL, _checkPointId.toInt());
    if (Common::employWin) Common::employWin->setPlayerName(_atkName.toText());
}

} // namespace guild
