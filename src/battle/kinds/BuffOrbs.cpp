/*
 * Puts orbs on the field and turns a taken one into a timed effect. An even round loads the
 * animation and adds an orb to _orbs, which step() moves frame by frame. A tap or the leader's
 * jump reaches takeIf(), which removes the orb and passes its kind and position to
 * getBuffEffect(). From there an icon flies to the HUD; on arrival its clock starts and begin()
 * switches the effect on. end() switches it off when the time is up or when clearGetBuff() cuts it
 * short.
 */
#include "battle/kinds/BuffOrbs.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/City.h"
#include "data/Game.h"
#include "hud/MainUIWin.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/MaskSprite.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

#include <fmt/format.h>

namespace battle
{

struct BuffOrbs::Kind {
    int id;
    const char *picture, *banner;
};
// Entries are known by their address: _icons uses it as the key and callbacks keep references to
// it, which works because the table is static. The ids must match the enum below.
const BuffOrbs::Kind BuffOrbs::kKinds[] = {{1, "stopy", "stopytext"}, {2, "attacksli", "attackstext"}};
enum { FreezeEnemies = 1, RaiseAttack = 2 };

constexpr double kSeconds = 8.5, kShare = 0.3;
constexpr int kLeft = 512, kRight = 1536, kTop = 120;

// On the field ------------------------------------------------------------------------------------------------------

void BuffOrbs::nextRound(int round)
{
    // Effects end here even if they have time left, but orbs that still float stay. Rounds 2, 4
    // and 6 bring a new orb, odd rounds bring none.
    clearGetBuff();
    if (round % 2 == 0) changeBuffEffect();
}

void BuffOrbs::changeBuffEffect()
{
    // chance() has to stay below 1: 0.49 gives index 0 and 0.5 gives 1, but 1 would give 2, which
    // is past the table.
    const Kind& kind = kKinds[int(chance() * 2)];
    EffectQueqeIno::load(&_battle, {"lightbal"}, [this, &kind] { add(kind); });
    // The handlers go through whatever _orbs holds, so one set also serves later orbs. A second
    // set would move the orbs twice per frame.
    if (std::exchange(_listens, true)) return;
    listen(&_battle, "enterFrame", &_battle, [this] { step(); });
    auto take = [this](TouchEvent& event) {
        takeIf([&](const Orb& orb) {
            return std::ranges::any_of(event.touches, [&](const Touch& touch) {
                return touch.phase == TouchPhase::Began && orb.picture->hits(touch.in(orb.picture));
            });
        });
    };
    // The jump area covers the right half of the field, that of the joystick the left one.
    for (Node* layer : std::initializer_list<Node*>{actorLayer(), &_battle, Common::mainUIWin})
        listen(layer, TouchEvent::kType, &_battle, take);
}

void BuffOrbs::add(const Kind& kind)
{
    auto orb = make<Container>();
    orb->add(make<Image>(commonPicture(kind.picture)));
    playClip(orb, EffectTexture::getTextureMovieNoUse("lightbal"), {-38, -30}, {.pivot = ClipStyle::Own, .loop = true});
    // Measured after the clip was added, so the pivot is the centre of picture and clip together,
    // and the orb's x and y mean that centre.
    Rect size = orb->localBounds();
    orb->setPivot(size.x + size.width / 2, size.y + size.height / 2);
    orb->setName(kind.picture);
    orb->move(kLeft, kTop);
    actorLayer()->add(orb);
    _orbs.push_back({orb, &kind, 1});
}

void BuffOrbs::step()
{
    for (Orb& orb : _orbs) {
        double x = orb.picture->x();
        // The direction is settled before the step: at 1536 it becomes -1 and x goes to 1535. At 1
        // px per frame a crossing takes 1024 frames.
        if (x >= kRight) orb.way = -1;
        if (x <= kLeft) orb.way = 1;
        x += orb.way;
        // The sine is added to y rather than set, so the steps sum up to a wave about 63 px long
        // and 20 px high.
        orb.picture->move(x, orb.picture->y() + (orb.way > 0 ? std::sin(x / 10) : std::cos(x / 10)));
    }
}

template <class F> void BuffOrbs::takeIf(F isTaken)
{
    for (size_t i = 0; i < _orbs.size();) {
        if (!isTaken(_orbs[i])) {
            ++i;
            continue;
        }
        // The copy keeps the picture alive after the erase, and its position is read before it
        // leaves the layer. Here i isn't raised, because the next orb has moved into this place.
        Orb taken = _orbs[i];
        _orbs.erase(_orbs.begin() + i);
        Point at{taken.picture->x(), taken.picture->y()};
        taken.picture->removeFromParent(true);
        getBuffEffect(*taken.kind, at);
    }
}

void BuffOrbs::hitBuff(const HeroClip& leader)
{
    if (_orbs.empty() || Common::cityWin || leader._actionType != ActionType::Jump) return;
    Rect place = leader.bounds(actorLayer());
    takeIf([&](const Orb& orb) {
        Rect size = orb.picture->bounds(actorLayer());
        // Touching isn't enough. As y grows downwards, the leader's y must also be above a line
        // that lies pivotY below the orb's own y.
        return size.intersects(place) && leader.y() < orb.picture->y() + orb.picture->pivotY();
    });
}

// Taken -------------------------------------------------------------------------------------------------------------

static void showBanner(const char* name)
{
    auto banner = make<Image>(commonPicture(name));
    banner->setPivot(banner->width() / 2, banner->height() / 2);
    banner->move(Common::screenWidth / 2, Common::screenHeight / 2);
    banner->setTouchable(false);
    Common::gpuStage->mainRender->add(banner);
    tween(banner, 0.3)
        ->delay(0.5)
        ->to(Prop::alpha, 0)
        ->to(Prop::scaleX, 3)
        ->to(Prop::scaleY, 3)
        ->onComplete([banner = banner.get()] { banner->removeFromParent(true); });
}

/// Taking a second orb of the same kind restarts its time.
void BuffOrbs::getBuffEffect(const Kind& kind, Point at)
{
    // Returning here also keeps a second icon and a second begin() from being set up for the same
    // kind.
    if (auto lasting = _icons.find(&kind); lasting != _icons.end()) return lasting->second->timedown();
    showBanner(kind.banner);
    auto icon = make<MaskSprite>(kind.picture, "mask", kSeconds, true, [this, &kind](MaskSprite*) {
        _icons.erase(&kind);
        end(kind);
    });
    icon->setName(fmt::format("buff{}", kind.id));
    icon->setScale(0.4);
    icon->setTouchable(false);
    // The orb's x is relative to the field. Adding roleRender's x turns it into the place on the
    // HUD where the icon sets off.
    icon->move(at.x + Common::gpuStage->roleRender->x(), at.y);
    Common::mainUIWin->add(icon);
    Point hud = Common::mainUIWin->_mainBox->offset();
    // The size is read before this icon is entered, so with no other icon it goes to 100 px, and
    // with one other to 140 px.
    double x = hud.x + 100 + 40.0 * double(_icons.size());
    _icons[&kind] = icon;
    tween(icon, 0.5)->to(Prop::x, x)->to(Prop::y, hud.y + 65)->onComplete([this, &kind, icon = icon.get()] {
        icon->timedown();
        begin(kind);
    });
}

void BuffOrbs::begin(const Kind& kind)
{
    kind.id == FreezeEnemies ? _battle.jobs->pauses.stopEmeyAction() : _battle.jobs->pauses.addMyEmeyAtk(kShare);
}

void BuffOrbs::end(const Kind& kind)
{
    kind.id == FreezeEnemies ? _battle.jobs->pauses.recoverEmeyAction() : _battle.jobs->pauses.cutMyEmeyAtk();
}

void BuffOrbs::clearGetBuff()
{
    // The map is emptied before the loop, so no kind is still listed while its effect is being
    // ended.
    for (const auto& [kind, icon] : std::exchange(_icons, {})) {
        end(*kind);
        icon->removeFromParent(true);
    }
}

void BuffOrbs::clearAllBuff()
{
    clearGetBuff();
    // Floating orbs vanish without giving their effect. _listens stays true, since the handlers
    // remain registered for orbs added later.
    for (const Orb& orb : std::exchange(_orbs, {})) orb.picture->removeFromParent(true);
    EffectTexture::clearResAllWay("chain", "eatbutt", "lightbal");
}

} // namespace battle
