/*
 * Helpers for the look of nodes: tint, outline, callouts, masks, shaking, fading, and pictures or
 * numbers from atlases. A window's pictures are found through the database: pictureRow() looks up
 * a picture's rectangle by layout and name, selectResByName() cuts it from the atlas, and
 * selectResArrByName() divides it into frames. Both move effects end with leaving(), which rests,
 * fades and perhaps disposes.
 */
#include "kit/Visual.h"

#include "data/Game.h"
#include "data/SQLite.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Digits.h"
#include "kit/MyButton.h"
#include "platform/base/Log.h"
#include "platform/ui/Callout.h"
#include "platform/ui/TextInput.h"

#include <fmt/format.h>
#include <map>

void setGrayAble(Node* control, bool normal)
{
    // A MyButton isn't tinted itself; setDefColor() tints its default skin.
    if (auto* picture = dynamic_cast<Image*>(control)) picture->setColor(normal ? 0xFFFFFF : 0x777777);
    if (auto* button = dynamic_cast<MyButton*>(control)) button->setDefColor(normal);
}

void setGray(Node* control, bool enabled)
{
    // Other nodes than a MyButton stay as they are.
    if (auto* button = dynamic_cast<MyButton*>(control)) button->setEnabled(enabled);
}

void setBroad(Node* text)
{
    constexpr unsigned kDark = 0x333333;
    if (auto* label = dynamic_cast<Label*>(text)) label->setOutline(1, kDark);
    if (auto* plain = dynamic_cast<TextNode*>(text)) plain->setOutline(1, kDark);
}

void callOut(Node* target, const std::string& html, const std::string& direction, bool lock)
{
    using Side = Callout::Side;
    constexpr std::pair<const char*, Side> sides[] = {
        {"down", Side::Down}, {"up", Side::Up}, {"right", Side::Right}, {"left", Side::Left}};
    auto label = make<Label>(html, TextFormat{.size = 14, .color = 0x733A1C, .align = Align::Center});
    label->setMarkup(true);
    label->setWrap(true);
    label->setWidth(200);
    // Stays if `direction` is none of the four names.
    Side side = Side::Any;
    for (const auto& [name, value] : sides)
        if (direction == name) side = value;
    Callout::show(label, target, side, lock);
}

void addMaskToBox(Container* box)
{
    auto mask = make<Wide<Quad>>(Common::screenWidth, Common::screenWidth, 0x000000);
    mask->setAlpha(0.7);
    mask->setName("_bg");
    // Takes back the box's own offset: in a box at (40, 30) the mask lies at (-40, -30), which is
    // the origin of the parent. Index 0 puts it behind the box's content.
    mask->move(-box->x(), -box->y());
    box->addAt(mask, 0);
}

bool isTap(const TouchEvent& event, const Node* control)
{
    const Touch* ended = event.touch(control, TouchPhase::Ended);
    // The finger must still be over the control when it lifts; the point is converted to the
    // control's coordinates for that.
    return ended && control->hits(ended->in(control));
}

bool isShown(const Node* node)
{
    // A node counts as shown only if it is on the stage and no ancestor is hidden. The loop stops
    // at the first hidden one; getting past the root leaves null, which means shown.
    if (!node || !node->stage()) return false;
    while (node && node->visible()) node = node->parent();
    return !node;
}

void judder(Node* object)
{
    constexpr int kNudges = 4;
    // Shared, because each timer has its own copy of the lambda but all must add to one sum.
    auto moved = std::make_shared<double>(0);
    auto nudge = [=](double by) {
        object->setX(object->x() + by);
        *moved += by;
    };
    for (int i = 0; i < kNudges; ++i) after(object, i * 20ms, [=] { nudge(chance() < 4 / 9.0 ? 2 : -2); });
    // Takes back the sum of the nudges: +2, +2, -2, +2 gives 4, so the last step is -4. Moving by
    // a difference keeps other movements made in these 80 ms.
    after(object, kNudges * 20ms, [=] { nudge(-*moved); });
}

void judderFight(Node* mapLayer)
{
    double jolt = chance() < 1 / 3.0 ? 3 : -3;
    if (chance() < 1 / 3.0)
        mapLayer->setX(mapLayer->x() + jolt);
    else
        mapLayer->setY(mapLayer->y() + jolt);
    // Returns to the map position valid at that time, not to the one before the jolt.
    after(mapLayer, 10ms, [mapLayer] { mapLayer->move(Common::MapPx, Common::MapPy); });
}

static Ref<Tween> leaving(Node* object, bool dispose, double seconds)
{
    constexpr double kRest = 1;
    auto fade = make<Tween>(object, seconds);
    // Rests for a second, then fades. Without `dispose` the object stays in its parent, invisible.
    fade->delay(kRest)->to(Prop::alpha, 0)->onComplete([=] {
        if (dispose) object->removeFromParent(true);
    });
    return fade;
}

void moveEffect(Node* object, double x, double y, bool dispose, double seconds)
{
    // Moves first, then rests and fades in place. With 0.5 seconds that takes 0.5 + 1 + 0.5 = 2.
    tween(object, seconds)->to(Prop::x, x)->to(Prop::y, y)->next(leaving(object, dispose, seconds));
}

void moveEffect2(Node* object, double x, double y, bool dispose, double seconds)
{
    Ref<Tween> away = leaving(object, dispose, seconds);
    // Joins the movement to the fading, so the object appears where it is, rests, and moves only
    // while it vanishes.
    away->to(Prop::x, x)->to(Prop::y, y);
    tween(object, seconds)->to(Prop::alpha, 1)->next(away);
}

/// Cached, because the same pictures are needed again and again.
static const Value& pictureRow(const std::string& layout, const std::string& picName)
{
    static std::map<std::pair<std::string, std::string>, Value> rows;
    // References into a map stay valid while it grows, so the row can be returned by reference.
    Value& row = rows[{layout, picName}];
    if (!row.isAbsent()) return row;
    row = SQLite::query("SELECT r.* FROM background b JOIN background_res r ON r.BackGroundId = b.Id "
                        "WHERE b.Name = :layout AND r.Name = :name LIMIT 1",
                        SqlParameter::record({{"layout", layout}, {"name", picName}}))[0];
    // A row that isn't found stays absent and is queried again at the next call; logging once
    // keeps the log short.
    if (row.isAbsent()) logOnce(fmt::format("The window {} has no picture {}", layout, picName));
    return row;
}

Ref<Texture> selectResByName(const Texture* atlas, const std::string& layout, const std::string& picName)
{
    if (!atlas) return nullptr;
    const Value& row = pictureRow(layout, picName);
    return atlas->region({row["X"].toReal(), row["Y"].toReal(), row["W"].toReal(), row["H"].toReal()});
}

Frames selectResArrByName(const Texture* atlas, const std::string& layout, const std::string& picName)
{
    const Value& row = pictureRow(layout, picName);
    // A picture without a frame count is one frame; an unknown picture or a null atlas gives no
    // frames.
    return atlas && !row.isAbsent() ? cutWhole(selectResByName(atlas, layout, picName), std::max(row["F"].toInt(), 1))
                                    : Frames{};
}

void showEffect(const std::string& strip, double x, double y, BaseUI* window)
{
    playClip(window, window->selectResArrByName(strip), {x, y}, {.fps = 0});
}

void TextInputMax(TextInput* input, int max)
{
    int number = Value(input->text()).toInt();
    // A negative `max` means no upper limit. With 99, an entry of 250 becomes 99.
    input->setText(Value(max >= 0 ? std::min(number, max) : number).toText());
}

void addRdsTextInput(TextInput* input, bool isAdd, int max)
{
    int number = Value(input->text()).toInt();
    // Plus stops at `max`, minus stops at 1: from 1, max(0, 1) is 1 again.
    input->setText(Value(isAdd ? std::min(number + 1, max) : std::max(number - 1, 1)).toText());
}

void changeImgNum(int number, QuadBatch* batch, const std::string& prefix)
{
    batch->clear();
    // With the prefix "lv", 42 needs the pictures "lv4" and "lv2" of the common atlas.
    addDigits(batch, std::to_string(number), [&](const std::string& digit) { return commonPicture(prefix + digit); });
}

void changeImgStrByRes(const std::string& text, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                       double step)
{
    batch->clear();
    // Unlike changeImgNum(), this takes the pictures from the window and lets the caller set the
    // gap between them.
    addDigits(batch, text, [&](const std::string& digit) { return window->selectResByName(prefix + digit); },
              {.gap = step});
}
