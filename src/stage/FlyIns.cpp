/*
 * Celebrates new heroes, skills, functions and upgrades with a burst and icons that fly to their
 * place. Each method makes a Celebration, loads its effects, and adds icons whose `data` holds the
 * target; callbacks then chain the burst, the flight and the removal. The show and its backdrop
 * are children of MainRender under one name, so endCelebrations() can remove them all. Members
 * such as _newHero and _upgrade mark a running show, and afterNews() uses them to hold back what
 * should come later.
 */
#include "battle/controls/BattleFun.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "data/Game.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/SoundAction.h"
#include "kit/BaseUI.h"
#include "kit/Edges.h"
#include "platform/time/Timer.h"
#include "stage/MainRender.h"
#include "windows/bonus/Force.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"

namespace
{

using Call = std::function<void()>;
using Landed = std::function<void(Point centre)>; ///< called when the last icon has arrived
constexpr Point kCentre{427, 240};
constexpr const char *kBurst = "getrole1", *kFlare = "getrole2";
constexpr const char* kName = "celebration";

/// A picture in an icon. With `stays` it doesn't fly with the icon.
struct IconPart {
    Ref<Texture> picture;
    Point at = {};
    bool stays = false;
};

// The form in which fly() reads an icon's target from its `data`.
Value pointValue(Point point) { return Value::record({{"x", point.x}, {"y", point.y}}); }

/// An animation over everything else: a burst, a flare, and icons that fly to the place in their `data`. Releases
/// everything when it ends.
class Celebration : public Container
{
public:
    Celebration() { setTouchable(false); }

    /// Loads the effects, takes one use of each, and calls `then`.
    void load(std::vector<std::string> names, Call then)
    {
        EffectQueqeIno::load(this, names, [=, this] {
            // A name must not be listed twice: each entry of the map is released once in
            // onDispose(), however often it was taken here.
            for (const std::string& name : names) _frames[name] = EffectTexture::getTextureMovie(name);
            parent()->add(this); // above windows that have opened since
            then();
        });
    }
    // False as soon as one loaded effect has no pictures; callers then skip the animation.
    bool hasFrames() const
    {
        return std::none_of(_frames.begin(), _frames.end(), [](const auto& effect) { return effect.second.empty(); });
    }
    bool hasIcons() const { return !_icons.empty(); }
    void play(const char* effect, Point at, Call then, Call onLastFrame = {})
    {
        // The effect must be one of those given to load(). Any other would get an empty entry
        // here, and onDispose() would release it too.
        const Frames& frames = _frames[effect];
        playClip(this, frames, at,
                 {.onEnd = std::move(then), .cueFrame = int(frames.size()) - 1, .onCue = std::move(onLastFrame)});
    }
    /// Plays the last burst and flare, then removes itself.
    void finish(Point at, Call then = {})
    {
        // `then` runs after both effects but before the removal, while the show still exists.
        play(kBurst, at, [=, this] {
            play(kFlare, at, [=, this] {
                if (then) then();
                removeFromParent(true);
            });
        });
    }

    // Only collects the icon; layIcons() puts it on the stage. The caller must set `data` to a
    // point before the icon flies.
    Container* addIcon(const std::vector<IconPart>& parts)
    {
        auto icon = make<Container>();
        for (const IconPart& part : parts) {
            auto image = make<Image>(part.picture);
            image->move(part.at.x, part.at.y);
            // Read by fly(), which drops the parts marked this way at take-off.
            image->data = part.stays;
            icon->add(image);
        }
        _icons.push_back(icon);
        return icon;
    }
    /// Shows the icons side by side in the middle of the screen.
    void layIcons(int shift = 0)
    {
        int n = int(_icons.size());
        for (int i = 0; i < n; ++i) {
            int w = int(_icons[i]->width()), h = int(_icons[i]->height());
            // Three icons of 100 px on a screen 854 px wide start at 277, 377 and 477. Each place
            // is worked out from the icon's own width, so the row is even only for icons of equal
            // size.
            _icons[i]->move(((Common::screenWidth - w * n) >> 1) + w * i + shift, (Common::screenHeight - h) >> 1);
            add(_icons[i]);
        }
    }
    void flyTogether(double seconds, Landed landed)
    {
        // All flights last equally long, so only the last icon reports the landing. Without icons
        // `landed` isn't called.
        for (const auto& icon : _icons) fly(icon, seconds, 0, icon == _icons.back() ? landed : Landed());
    }
    /// The icons fly one after the other, the last one first; each after a delay.
    void flyInTurn(double seconds, double delay, Landed landed)
    {
        // Needs at least one icon. Each landing drops the last icon and calls this method again
        // for the rest; `landed` gets the centre of the icon that arrived last.
        fly(_icons.back(), seconds, delay, [=, this](Point centre) {
            _icons.pop_back();
            _icons.empty() ? landed(centre) : flyInTurn(seconds, delay, landed);
        });
    }

private:
    void fly(Container* icon, double seconds, double delay, Landed landed)
    {
        // Backwards, because a removal shifts the children behind it.
        for (int i = icon->count(); i-- > 0;)
            if (icon->childAt(i)->data.toBool()) icon->removeAt(i, true);
        tween(icon, seconds, easeInOut)
            ->delay(delay)
            ->to(Prop::x, icon->data["x"].toReal())
            ->to(Prop::y, icon->data["y"].toReal())
            ->onComplete([icon, landed = std::move(landed)] {
                // Measured before the icon leaves the stage.
                Point centre{icon->x() + icon->width() / 2, icon->y() + icon->height() / 2};
                icon->removeFromParent(true);
                if (landed) landed(centre);
            });
    }
    void onDispose() override
    {
        // Gives back the uses taken in load(), also when the show is removed before its end.
        for (const auto& [name, frames] : _frames) EffectTexture::clearRes(name);
        Container::onDispose();
    }

    std::vector<Ref<Container>> _icons;
    std::map<std::string, Frames> _frames; ///< by effect; one use of each is taken
};

// The caller fills the show; the name makes it one of those that endCelebrations() removes.
Celebration* celebrate(MainRender* root)
{
    auto show = make<Celebration>();
    show->setName(kName);
    root->add(show);
    return show;
}

/// Covers the screen and catches all touches.
Quad* addBackdrop(MainRender* root, double alpha)
{
    auto backdrop = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
    backdrop->setName(kName);
    backdrop->setAlpha(alpha);
    root->add(backdrop);
    return backdrop;
}

void run(const Call& call)
{
    if (call) call();
}

} // namespace

// Shows and backdrops share the name, so it repeats until no child has it.
void MainRender::endCelebrations()
{
    while (Node* part = child(kName)) part->removeFromParent(true);
}

// Waits for the first of these that is present, then checks the whole list again, since others may
// remain or have opened meanwhile. With none present, `then` runs at once, within this call.
void MainRender::afterNews(Object* owner, Call then)
{
    for (Node* news : std::initializer_list<Node*>{_newHero.get(), _levelUp.get(), _upgrade.get(), _powerLine.get(),
                                                   Common::battleReportWin.window()})
        if (news) // it is disposed after this event
            return void(once(news, "removedFromStage", owner,
                             [=, this] { after(owner, 0ms, [=, this] { afterNews(owner, then); }); }));
    then();
}

// An empty list of skills means a new hero, who flies to the left top; skills fly to the right
// bottom. The order is burst, flare, a pause of 1 s, a common flight of 1 s, and a closing burst
// and flare.
void MainRender::playNewHeroMovie(int heroId, const std::vector<std::string>& skills, Call callBack)
{
    bool hero = skills.empty();
    const char* edge = hero ? "left top" : "right bottom";
    // `corner` is where the icons land, `end` the centre of the closing burst.
    Point corner = atEdge(hero ? Point{0, 0} : Point{724, 380}, edge),
          end = atEdge(hero ? Point{40, 40} : Point{799, 415}, edge);
    Celebration* show = celebrate(this);
    // Marks the show for afterNews(); shows for skills aren't waited for.
    if (hero) _newHero = show;
    show->load({kBurst, kFlare}, [=, this] {
        if (hero) {
            show->addIcon({{commonPicture("getnewrole1"), {}, true},
                           {commonPicture("bigHead" + std::to_string(heroId)), {7, 5}}})
                ->data = pointValue(corner);
        }
        for (const std::string& skill : skills) {
            show->addIcon({{commonPicture("getnewskill1"), {}, true}, {selectIconByName(skill), {55, 5}}})->data =
                pointValue(corner);
        }
        show->play(kBurst, kCentre, [=] {
            show->play(kFlare, kCentre, [=] {
                after(show, 1s, [=] {
                    show->flyTogether(1, [=](Point) {
                        show->finish(end);
                        // Runs as the closing burst begins, not when the show is gone.
                        run(callBack);
                    });
                });
            });
            // On the last frame of the burst, so the icons appear out of it and the flare plays
            // with them in view.
            show->layIcons();
            SoundAction::playSound("uplevel");
        });
    });
}

void MainRender::playNewMovie(const Value& items, Call start, Call callBack, double delay, double bgAlpha)
{
    // Without items neither `start` nor callBack runs.
    if (items.empty()) return;
    Celebration* show = celebrate(this);
    _newFunctions = show; // a lesson that `start` opens waits for it
    run(start);
    Quad* backdrop = addBackdrop(this, bgAlpha);
    backdrop->setVisible(false); // until the icons appear
    // The one way out, also for missing effects or icons, so callBack runs and the invisible
    // backdrop doesn't stay behind.
    auto end = [=] {
        run(callBack);
        backdrop->removeFromParent(true);
        show->removeFromParent(true);
    };
    show->load({kBurst}, [=, this] {
        if (!show->hasFrames()) return end();
        for (const Value& item : items) {
            bool isFun = item["IsFun"].toBool();
            // A skill gets one fixed picture; a function uses MovePic and other items Pic.
            std::string name = item["IsSkill"].toBool() ? "skill1_15" : item[isFun ? "MovePic" : "Pic"].toText();
            if (name.empty()) continue; // it doesn't fly, but is shown where it opens
            Ref<Texture> picture = selectIconByName(name);
            // Only functions may take their picture from the city window, and only while it is
            // open.
            if (!picture && isFun && Common::cityWin) picture = Common::cityWin.window()->selectResByName(name);
            Container* icon = show->addIcon({{picture}});
            icon->setName(item["Name"].toText());
            Point to{item["pos"]["x"].toReal(), item["pos"]["y"].toReal()};
            // The upper half of the screen keeps its distance to the top edge, the lower half to
            // the bottom: y 100 gives "right top", y 240 "right bottom".
            icon->data = pointValue(atEdge(to, to.y < kCentre.y ? "right top" : "right bottom"));
        }
        if (!show->hasIcons()) return end();
        // The show itself is held in _newFunctions, which afterNews() doesn't check, so it can't
        // wait for itself.
        afterNews(show, [=] {
            backdrop->setVisible(true);
            show->play(kBurst, kCentre,
                       [=] { after(show, 1s, [=] { show->flyInTurn(1, delay, [=](Point) { end(); }); }); });
            show->layIcons();
        });
    });
}

void MainRender::playNewGuideMovie(const Value& skills, Call start, Call callBack)
{
    run(start);
    // With alpha 0 nothing darkens, but touches are still caught during the show.
    Quad* backdrop = addBackdrop(this, 0);
    Celebration* show = celebrate(this);
    show->load({kBurst, kFlare}, [=, this] {
        for (const Value& skill : skills) {
            Container* icon = show->addIcon({{commonPicture("getnewskill1")},
                                             {selectIconByName(skill["Pic"].toText()), {5, 5}},
                                             {commonPicture("getnewskill2"), {-20, 80}, true}});
            Point to = BattleFun::getButtonPos(skill["buttonNum"].toInt());
            // The width and height still include the part that stays behind. For a button at (700,
            // 400) and an icon of 90 x 120 the target is (672, 353).
            icon->data = pointValue({to.x - icon->width() / 3 + 2, to.y - icon->height() / 3 - 7});
        }
        show->play(kBurst, kCentre, [=] {
            after(show, 1s, [=] {
                show->flyInTurn(0.5, 0, [=](Point centre) {
                    // The closing burst appears where the last icon landed; callBack and the
                    // removal of the backdrop wait until it and the flare have ended.
                    show->finish(centre, [=] {
                        run(callBack);
                        backdrop->removeFromParent(true);
                    });
                });
            });
        });
        // Outside the callbacks of play(), so the icons are in view while the burst plays, 20 px
        // right of the middle.
        show->layIcons(20);
    });
}

void MainRender::showUpEffect(int type, double x, double y)
{
    // Indexed by `type`, so the order must match the values from UpSkill to UpForce; entry 0 is a
    // filler.
    static const struct {
        WindowSlot* slot;
        const char* picture;
    } kRising[] = {
        {}, {&Common::skillWin, "skillLvBreak"}, {&Common::roleWin, "breakicon"}, {&Common::forceWin, "forceupEffect"}};

    auto rise = [=, this] {
        // The range is tested before the table is read. The window is looked up only when the
        // flare ends, and if it has been closed by then no picture rises.
        BaseUI* window = type >= UpSkill && type <= UpForce ? kRising[type].slot->window() : nullptr;
        if (!window) return;
        auto picture = make<Image>(window->selectResByName(kRising[type].picture));
        picture->setPivot(picture->width() / 2, picture->height() / 2);
        picture->move(kCentre.x, 270);
        picture->setAlpha(0.5);
        // Added to MainRender and not to the show, so the picture can finish rising after the show
        // has been removed.
        add(picture);
        auto leave = make<Tween>(picture, 0.3);
        leave->to(Prop::alpha, 0.5)->to(Prop::y, 190)->onComplete([picture = picture.get()] {
            picture->removeFromParent(true);
        });
        // Rises from y 270 to 210 while it becomes opaque, then on to 190 while it fades to half,
        // and is removed there.
        tween(picture, 0.3)->to(Prop::alpha, 1)->to(Prop::y, 210)->next(leave);
    };
    Celebration* show = celebrate(this);
    // Makes afterNews() wait for this show.
    _upgrade = show;
    show->load({kBurst, kFlare}, [=] {
        // Without pictures the show ends quietly: no sound and no rising picture.
        if (!show->hasFrames()) return show->removeFromParent(true);
        SoundAction::playSound("uplevel");
        show->play(kBurst, {x, y}, [=] {
            show->play(
                kFlare, {x, y}, [=] { show->removeFromParent(true); }, rise);
        });
    });
}
