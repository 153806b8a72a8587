#pragma once

#include "kit/assets/PlayClip.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/io/Xml.h"
#include "stage/CombatNumbers.h"
#include "stage/Notices.h"

#include <map>

/// The root of the game's render tree: background, actors, foreground, effects, and above them the HUD, scenes and
/// windows in the order in which they are added. Keeps the shared atlases.
class MainRender : public Container, public SharedAtlases
{
public:
    using Call = std::function<void()>;

    MainRender();

    // The shared pictures
    Ref<Texture> selectCommonByName(const std::string& pic) const { return commonPicture(pic); }
    Ref<Texture> selectIconByName(const std::string& name) const { return icon(name); }
    const Frames& selectEffectByName(const std::string& name) const { return effectStrip(name); }
    /// `isAppendZero`: shows 7 as "07".
    Ref<QuadBatch> getNumber(int num, const std::string& resourceName, bool isAppendZero = false);
    void converToMovie(const TextureAtlas* atlas, const Xml& entry);
    void initSkin(); ///< the look of all call-outs
    void clearAll();

    void setMapRoleX(double x); ///< moves the camera
    void setWidth(double width) override;

    Ref<Container> _movieSprite;                        ///< the effect layer
    Ref<Notices> notices = make<Notices>();             ///< over everything else
    std::map<std::string, Ref<Texture>> skillEffectArr; ///< atlases of skills; the battle fills and empties it

    // Clips that remove themselves at the end (stage/Effects)
    Clip* addAtkEffect(const std::string& name, double x, double y, const std::string& sound = {}, double fps = 12,
                       double angle = 0);
    /// Plays in the effect layer, at the anchor point that the atlas gives.
    Clip* addMovieAndDelete2(const std::string& name, double x, double y, const std::string& sound = {},
                             double fps = 12);
    Clip* addMovieAndDeleteByOnce(const std::string& name, double x, double y, const std::string& sound = {},
                                  double fps = 12);
    /// Plays a named effect that is loaded. This takes one use of it, which the caller has to give back.
    Clip* addMovieAndDeleteByOnce2(const std::string& name, double x, double y, const std::string& sound = {},
                                   double fps = 12);
    /// `onComplete` is called five frames before the end.
    Clip* addMovieAndDeleteByOnce3(const std::string& name, double x, double y, const std::string& sound = {},
                                   double fps = 12, Call onComplete = {});
    void addMovieAndLoop(Clip* clip, double x, double y, bool isLoop);
    void deleteMovie(Clip* clip); ///< without disposing of it, so it can be shown again
    /// Plays a named effect a little above the middle, and loads it if necessary. Both functions are called in any
    /// case.
    void playEffectByName(const std::string& effectName, Call callBack = {});
    void playEffectByNameWithProgress(const std::string& effectName, Call start = {}, Call complete = {});

    // Numbers of the fight
    void loadHitLab(double x, double y, int num, int type) { _numbers.loadHitLab(x, y, num, type); }
    void spriteEnterFraem() { _numbers.step(); }
    void hideHitFont() { _numbers.hideHitFont(); }

    // New things fly to their places (stage/FlyIns)
    void playNewHeroMovie(int heroId, const std::vector<std::string>& skills = {}, Call callBack = {});
    /// Whether an animation about a new hero, level, power or function is running or about to start.
    bool isAnnouncing() const { return _newHero || _levelUp || _powerLine || _pendingPower || _newFunctions; }
    /// Calls `then` when no report of a fight, new hero, level or power is shown any more.
    void afterNews(Object* owner, Call then);
    void playNewMovie(const Value& items, Call start = {}, Call callBack = {}, double delay = 0, double bgAlpha = 0);
    void playNewGuideMovie(const Value& skills, Call start = {}, Call callBack = {});
    enum UpEffect { UpSkill = 1, UpEquip = 2, UpForce = 3 };
    void showUpEffect(int type, double x, double y);
    void endCelebrations(); ///< without their callbacks: the player has left the game

    // A new level, the name of a dungeon, a reward, a tip (stage/Banners)
    void roleLevelUp(Call callBack = {}); ///< ignored while one runs
    Container* getContainer() const;
    void loadRaidTip();
    void showBattleReport(const Value& reward);
    void showTip(const std::string& text);

    /// How the power of the heroes has changed (stage/PowerChange); "up" waits for other animations to end.
    void playCombatPowerEffect(int number, const std::string& type = "up");

    // The stars of an elite stage (stage/StarCountdown)
    void starTimeDown(int first, int second, int third); ///< seconds for each star; the third one is lost first
    void clearStarTime();

private:
    void onDispose() override;
    void atlasLoaded(LoadedEvent& loaded);
    void cutStrips(const TextureAtlas* atlas, const Xml& description);

    CombatNumbers _numbers{*this};
    Weak<Container> _levelUp, _newHero, _upgrade, _powerLine, _newFunctions;
    int _pendingPower = 0; ///< gain of power that isn't shown yet
};
