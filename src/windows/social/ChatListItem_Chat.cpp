#include "windows/social/ChatListItem_Chat.h"

#include "data/Common.h"
#include "data/Format.h"
#include "kit/assets/SharedAtlases.h"
#include "windows/social/Chat.h"
#include "windows/social/ChatLine.h"

#include <fmt/format.h>

constexpr double kWidth = 470, kTextX = 50, kLineY = 83, kTime = 60, kTextSize = 16;
constexpr int kLongestName = 24;  // twice the allowed length; longer names would cover the time
constexpr int kLongestText = 400; // more than a row can show; the search for a size that fits would take seconds
constexpr unsigned kWhite = 0xFFFFFF, kYellow = 0xF6FF00;

ChatListItem_Chat::ChatListItem_Chat()
    : _lv(make<Label>(std::string(), TextFormat{.size = 17, .bold = true, .align = Align::Center})),
      _name(make<Label>(std::string(), TextFormat{.size = 16})),
      _time(make<Label>(std::string(), TextFormat{.size = 14, .color = 0xB8C4DC, .align = Align::Right})),
      _text(make<Label>(std::string(), TextFormat{.size = kTextSize, .leading = 3}))
{
    _badge->setY(4);
    _lv->setWidth(40);
    _lv->setY(13);
    _vip->move(kTextX, 5);
    _name->setMarkup(true);
    _time->setWidth(kTime);
    _time->move(kWidth - kTime, 6);
    _text->setWrap(true);
    _line->setY(kLineY);
    for (Node* part : std::initializer_list<Node*>{_badge, _lv, _vip, _name, _time, _text, _line}) add(part);
    setClip(Rect{0, 0, kWidth, kLineY + 4}); // a text that is still too long must not cover the next row
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (isTapped(event) && isOnName(*event.touch(this, TouchPhase::Ended))) setIsSelected(true);
    });
}

/// The name is thinner than a fingertip, so its surroundings count.
bool ChatListItem_Chat::isOnName(const Touch& touch) const
{
    constexpr double kMore = 12;
    Rect area{-kMore, -kMore, _name->width() + 2 * kMore, _name->height() + 2 * kMore};
    return _name->visible() && area.contains(touch.in(_name));
}

void ChatListItem_Chat::reDrawWithDataChanged()
{
    bool isPlayers = !isNotice(_data);
    _line->setTexture(picture("res_line"));
    _badge->setTexture(picture(isPlayers ? "res_lvframe" : "res_notice"));
    _lv->setText(isPlayers ? _data["Lv"].toText() : "");
    _vip->setTexture(commonPicture(fmt::format("vipIcon{}", _data["vipLv"].toInt())));
    _name->setText(tag() + escapeMarkup(stringCut(_data["Name"].toText(), kLongestName)) + "</font>");
    _name->move(_vip->x() + _vip->width() + 4, 4);
    for (Node* part : std::initializer_list<Node*>{_vip, _name}) part->setVisible(isPlayers);
    std::string time = _data["Time"].toText();
    size_t blank = time.find(' ');
    _time->setText(blank == time.npos ? "" : time.substr(blank + 1));
    _text->setColor(isPlayers ? kWhite : kYellow);
    _text->setText(stringCut(words(), kLongestText));
    _text->move(kTextX, isPlayers ? 30 : 14);
    _text->setWidth(kWidth - kTextX - (isPlayers ? 0 : kTime)); // the time is beside a notice
    TextFormat format = _text->format();
    for (format.size = kTextSize;; --format.size) { // uses a smaller font if the text is too long
        _text->setFormat(format);
        if (_text->y() + _text->height() <= kLineY || format.size <= 11) break;
    }
}

/// The markup for the channel, which ends with the colour of the name.
std::string ChatListItem_Chat::tag() const
{
    constexpr const char* kTags[] = {"<font color='#FF9900'>【世界】</font>", "<font color='#FFFF00'>【公会】</font>",
                                     "<font color='#7FB2FF'>【私聊】</font>"};
    int sort = _data["chatSort"].toInt();
    return std::string(sort >= 0 && sort < int(std::size(kTags)) ? kTags[sort] : "") + " <font color='#339900'>";
}

std::string ChatListItem_Chat::words() const
{
    std::string text = _data["Info"].toText();
    int sort = _data["chatSort"].toInt();
    bool isOwn = _data["UserId"].toInt() == Common::userId;
    if (sort == ChatSort::Private && isOwn && text.find('@') != text.npos) text = "我 " + text;
    return sort == ChatSort::Unmasked ? text : Chat::maskIllegality(text);
}
