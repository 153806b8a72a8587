#include "kit/AlertMessage.h"

#include "data/Game.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/text/TextNode.h"

#include <algorithm>

AlertMessage::AlertMessage(const std::string& text)
{
    auto background = make<SliceImage>(commonPicture("messagebox"), 10, 260, true);
    auto icon = make<Image>(commonPicture("messageIcon"));
    auto label = make<TextNode>(text, TextFormat{.size = 19, .color = 0xFFFFFF});
    label->setMarkup(true);
    for (Node* part : std::initializer_list<Node*>{background, icon, label}) add(part);

    constexpr double kBeside = 40, kAround = 16; // px by which the bar is wider and higher than the text
    if (double most = Common::screenWidth - 2 * kBeside; label->width() > most) {
        label->setWrap(true);
        label->setFixedWidth(most);
    }
    background->setWidth(label->width() + kBeside);
    background->setHeight(std::max(background->height(), label->height() + kAround));
    int margin = int(background->width() - label->width()) / 2;
    label->move(margin + icon->width() / 2, int(background->height() - label->height()) / 2);
    icon->move(margin - icon->width() / 2, int(background->height() - icon->height()) / 2);
}

/// Fades slowly at first, because the steps grow with the counter. There are 60 steps per second, but at most 4 per
/// frame, so the message is still there after the game was in the background.
void AlertMessage::advance(double seconds)
{
    constexpr double kFps = 60, kMost = 4;
    for (_frames += std::min(seconds * kFps, kMost); _frames >= 1; --_frames) {
        _counter += 0.03;
        setAlpha(alpha() - 0.008 * int(_counter));
    }
    if (alpha() <= 0) removeFromParent(true);
}
