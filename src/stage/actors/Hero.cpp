/*
 * Moves and decorates a town actor built around a pooled HeroClip. Names, road signs, markers and
 * moods go through addSign() into one container, which is drawn either with the actor or in the
 * separate pass of drawSigns(). moveToTargetOrder() starts a walk by giving the clip an order, and
 * checkMove() compares the distance covered with the goal and ends it. jump() only sets the state;
 * repeated calls of jumpIng() carry the actor up and back to the ground.
 */
#include "stage/actors/Hero.h"

#include "city/City.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Painter.h"
#include "platform/text/Tones.h"
#include "stage/actors/ActionType.h"

constexpr double kJumpSpeed = -0.4, kGravity = 0.00098; ///< px for each ms; px for each ms, added each ms
constexpr int kReach = 80;                              ///< how far from its goal a walk ends
constexpr double kTrailSeconds = 0.3;

constexpr unsigned kOwnName = Tone::Own, kPlayerName = Tone::Player, kOtherName = 0xFFFFFF, kNameEdge = 0x333333;
constexpr const char* kSigns[] = {"", "upSign", "downSign", "leftSign", "rightSign"};
constexpr int kTextSign = 5;
constexpr double kNameLine = 19, kNameRise = 250, kNameFade = 9; ///< px, px and share of its opacity each second

static TextFormat labelFormat(unsigned color)
{
    return {.size = 16, .color = color, .bold = true, .align = Align::Center};
}

void Hero::onDispose()
{
    // The clip goes back to the pool only if it is still a child of this actor; one that has moved
    // to another parent isn't taken away from there.
    if (_hero && _hero->parent() == this) _hero->recycle();
    _hero = nullptr;
    Container::onDispose();
}

void Hero::addSign(Node* sign, double x, double y)
{
    if (!_signs) {
        _signs = make<Container>();
        // The container has to be shifted before its first use, as the clip may already face left.
        placeSigns();
        add(_signs);
    }
    sign->move(x, y);
    _signs->add(sign);
}

void Hero::placeSigns()
{
    // A clip that faces left extends to the left of x. With a width of 80 the container moves to
    // -80, so a sign at 10 is still 10 px from the picture's left edge.
    if (_signs) _signs->setX(_hero->side() > 0 ? 0 : -_hero->width());
}

void Hero::draw(Painter& painter)
{
    // Only road signs are drawn here together with the actor. With _dir 0 the container is left to
    // drawSigns(), otherwise it would appear twice.
    for (int i = 0; i < count(); ++i)
        if (childAt(i) != _signs || _dir > 0) painter.draw(childAt(i));
}

void Hero::drawSigns(Painter& painter)
{
    if (_signs && _dir == 0) painter.draw(_signs);
}

Rect Hero::namePlace(int line) const
{
    Rect box = _name->bounds(parent());
    double width = _name->textWidth();
    return {box.x + (box.width - width) / 2, box.y - _signs->y() - line * kNameLine, width, box.height};
}

static double toward(double goal, double from, double step)
{
    // The step is cut off at the goal, so a long frame can't carry the value past it.
    return from < goal ? std::min(from + step, goal) : std::max(from - step, goal);
}

void Hero::glideName(double seconds)
{
    // Without room the name keeps its height and only fades. One line of 19 px takes about 0.08 s,
    // a full fade about 0.11 s.
    if (_nameLine != NoRoom) _signs->setY(toward(-_nameLine * kNameLine, _signs->y(), kNameRise * seconds));
    _name->setAlpha(toward(_nameLine != NoRoom, _name->alpha(), kNameFade * seconds));
    if (_nameBg) _nameBg->setAlpha(_name->alpha());
}

void Hero::addName(const std::string& text)
{
    bool isPlayer = _hero->_userId > 0;
    if (!_name) {
        _name = make<TextNode>();
        _name->setOutline(1, kNameEdge);
        addSign(_name, -25, -30);
    }
    _name->setMarkup(!isPlayer); // what players typed is no markup
    _name->setFormat(labelFormat(_hero->isOwn() ? kOwnName : isPlayer ? kPlayerName : kOtherName));
    // The field is 50 px wider than the clip and starts 25 px to its left, so the centred text
    // stays over the middle.
    _name->setFixedWidth(_hero->width() + 50);
    _name->setText(text);
}

void Hero::addArrow(const std::string& name, int dir, Texture* sign)
{
    if (!Common::cityWin) return;
    _dir = dir;
    if (dir <= 0) return;
    _nameBg = make<Image>(sign);
    _nameBg->setHeight(80);
    double x = (_hero->width() - _nameBg->width()) / 2, y = -70;
    addSign(_nameBg, x, y);

    _name = make<TextNode>(name, labelFormat(dir == kTextSign ? kOtherName : 0x000000));
    _name->setFixedWidth(_nameBg->width());
    addSign(_name, x, y + 30 + (dir == kTextSign ? 45 : 0));
    // Signs 1 to 4 replace the given picture with their own by number. Sign 5 keeps the given one,
    // and kSigns has no entry for it.
    if (dir < kTextSign) _nameBg->setTexture(Common::cityWin->selectResByName(kSigns[dir]));
}

/// Shows a strip in a loop over the middle of the actor. One pass takes a second.
void Hero::showStrip(Ref<Clip>& place, const std::string& name)
{
    // The old strip goes first, so an empty name or a strip without frames simply leaves none.
    if (place) place->removeFromParent(true);
    place = nullptr;
    if (name.empty()) return;
    const auto& frames = effectStrip(name);
    if (frames.empty()) return;
    place = make<Clip>(frames, double(frames.size()));
    gameClock().add(place);
    addSign(place, (_hero->width() - place->width()) / 2, -place->height());
}

void Hero::changeMovie(int talkType)
{
    _talkType = talkType;
    showStrip(_movie, talkType == 2 || talkType == 3 ? "npcPoint" : talkType == 4 ? "npcComplete" : "");
    // showStrip() centres the marker on the clip; this shifts it by the name's offset and lifts it
    // by 25 px.
    if (_movie) _movie->move(_movie->x() + (_name ? _name->x() : 0), _movie->y() - 25);
}

void Hero::changeMood(const std::string& face) { showStrip(_mood, face); }

void Hero::walkTo(int mapX)
{
    _moveX = mapX;
    _hero->_order = x() > mapX ? Order::RunLeft : Order::RunRight;
}

/// Its x when it faces right. Turning changes x by the width of the picture, which doesn't count as walking.
static int placeOf(const Hero& hero) { return hero._centerX() - (hero._hero ? hero._hero->_px : 0); }

void Hero::moveToTargetOrder(int mapX)
{
    // 0 stands for the target's place. If the target is gone, 0 remains and is taken as a map
    // position.
    if (mapX == 0 && _target) mapX = placeOf(*_target.get());
    int place = placeOf(*this);
    _startX = _centerX();
    _distanceAllX = std::abs(place - mapX);
    _hero->_order = place > mapX ? Order::RunLeft : Order::RunRight;
    _isAutoMoving = true;
}

bool Hero::checkMove()
{
    // With 300 px to go, the walk ends once more than 220 are covered. A goal nearer than 80 px
    // makes the limit negative, so the first check already succeeds, as does a call when no walk
    // was started.
    if (std::abs(_startX - _centerX()) <= _distanceAllX - kReach) return false;
    _isAutoMoving = false;
    _hero->_order = Order::Wait;
    _startX = -1;
    _distanceAllX = 0;
    return true;
}

void Hero::jump()
{
    _hero->_jumping = HeroClip::JumpNum;
    _hero->_jumpTimeNum = 0;
    _hero->_isJumping = true;
    changeOnWay(ActionType::Jump, 2);
}

/// Changes the action, but a jump doesn't end an automatic walk.
void Hero::changeOnWay(int action, int startFrame)
{
    // The order is saved because changeAction() may replace it, and an automatic walk needs its
    // direction to go on.
    int way = _hero->_order;
    _hero->changeAction(action, startFrame);
    if (_isAutoMoving) _hero->_order = way;
}

/// The picture of a jump by its speed; -1 keeps the shown one.
static int jumpFrame(double speed)
{
    // Speeds that fall between the ranges, such as 0.25 or exactly 0, keep the shown picture.
    if (speed < 0) return speed > kJumpSpeed ? 0 : -1;
    if (speed > 0 && speed < 0.1) return 1;
    if (speed > 0.1 && speed < 0.2) return 2;
    return speed > 0.3 ? 3 : -1;
}

void Hero::jumpIng(double seconds)
{
    double ms = seconds * 1000;
    // From -0.4 the speed reaches 0 after about 408 ms. With the factor 2.5 below, the actor rises
    // by roughly 204 px in that time.
    _speedJy += kGravity * ms;
    int frame = jumpFrame(_speedJy);
    // The picture of the rise is set during any action, the later ones only while the action is
    // still the jump, so an action begun in the air keeps its own frames.
    if (frame == 0 || (frame > 0 && _hero->_actionType == ActionType::Jump)) _hero->playFrame(frame);

    setY(y() + ms * _speedJy * 2.5);
    if (y() <= _hero->groundY()) return;
    setY(_hero->groundY());
    _hero->_isJumping = false;
    changeOnWay(ActionType::Wait);
    // jump() doesn't set the speed, so it is put back here for the next one.
    _speedJy = kJumpSpeed;
}

void Hero::setPhantom(bool on)
{
    if (on)
        listen(this, "enterFrame", this, &Hero::trail);
    else
        unlisten(this, "enterFrame", this, &Hero::trail);
}

void Hero::trail()
{
    // Copies are made only while now() / 100 is even: 1234 gives 12 and draws one, 1350 gives 13
    // and doesn't. The trail therefore comes in bursts.
    if (!parent() || !_hero || int64_t(Clock::now() / 100) % 2 != 0) return;
    Ref<Texture> picture = snapshot(_hero);
    if (!picture) return;
    auto shadow = make<Image>(picture);
    Rect place = _hero->bounds(parent());
    shadow->move(place.x, place.y);
    shadow->setTouchable(false);
    // Inserted at the actor's own index, the copy lies behind it.
    parent()->addAt(shadow, parent()->indexOf(this));
    // The callback keeps the snapshot alive until the fade has ended, then releases its base, as
    // the picture was made for this copy alone.
    tween(shadow, kTrailSeconds)->to(Prop::alpha, 0)->onComplete([shadow = shadow.get(), picture] {
        shadow->removeFromParent(true);
        picture->releaseBase();
    });
}
