#pragma once

#include "kit/assets/Pictures.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/QueqeLoader.h"
#include "platform/io/Xml.h"
#include "stage/CombatNumbers.h"
#include "stage/Notices.h"

#include <map>

/// The root of the game's render tree: background, actors, foreground, effects, and above them the HUD, scenes and
/// windows in the order in which they are added. Keeps the atlases that everybody draws from.
class MainRender : public Container, public SharedAtlases
{
public:
    using Call = std::function<void()>;

    MainRender();

    // The shared pictures
    Ref<Texture> selectCommonByName(const std::string& pic) const { return commonPicture(pic); }
    Ref<Texture> selectIconByName(const std::string& name) const { return icon(name); }
    const Frames& selectEffectByName(const std::string& name) const { return effectStrip(name); }
    void converToMovie(const TextureAtlas* atlas, const Xml& entry);
    void initSkin(); ///< the look of all call-outs
    void clearAll();

    void setMapRoleX(double x); ///< the camera
    void setWidth(double width) override;

    Ref<Container> _movieSprite;                        ///< the effect layer
    Ref<Notices> notices = make<Notices>();             ///< over everything else
    std::map<std::string, Ref<Texture>> skillEffectArr; ///< atlases of skills; the battle fills and empties it

    // Clips that go by themselves (stage/Effects)
    Clip* addAtkEffect(const std::string& name, double x, double y, const std::string& sound = {}, double fps = 12,
                       double angle = 0);
    /// In the effect layer, by the anchor that its atlas tells.
    Clip* addMovieAndDelete2(const std::string& name, double x, double y, const std::string& sound = {},
                             double fps = 12);
    Clip* addMovieAndDeleteByOnce(const std::string& name, double x, double y, const std::string& sound = {},
                                  double fps = 12);
    /// Of a named effect that is loaded; takes a use of it that the caller gives back.
    Clip* addMovieAndDeleteByOnce2(const std::string& name, double x, double y, const std::string& sound = {},
                                   double fps = 12);
    /// `onComplete` comes five frames before the end.
    Clip* addMovieAndDeleteByOnce3(const std::string& name, double x, double y, const std::string& sound = {},
                                   double fps = 12, Call onComplete = {});
    void addMovieAndLoop(Clip* clip, double x, double y, bool isLoop);
    void deleteMovie(Clip* clip); ///< it may be shown again
    /// A named effect a little above the middle, loaded when needed; both calls come in any case.
    void playEffectByName(const std::string& effectName, Call callBack = {});
    void playEffectByNameWithProgress(const std::string& effectName, Call start = {}, Call complete = {});

    // Numbers of the fight
    void loadHitLab(double x, double y, int num, int type) { _numbers.loadHitLab(x, y, num, type); }
    void spriteEnterFraem() { _numbers.step(); }
    void hideHitFont() { _numbers.hideHitFont(); }

    // What was won flies to its place (stage/FlyIns)
    void playNewHeroMovie(int heroId, const std::vector<std::string>& skills = {}, Call callBack = {});
    /// A hero who joins, a risen level or power: nothing else is to be told meanwhile.
    bool isTelling() const { return _newHero || _levelUp || _rise; }
    void playNewMovie(const Value& items, Call start = {}, Call callBack = {}, double delay = 0, double bgAlpha = 0);
    void playNewGuideMovie(const Value& skills, Call start = {}, Call callBack = {});
    enum UpEffect { UpSkill = 1, UpEquip = 2, UpForce = 3 };
    void showUpEffect(int type, double x, double y);

    // Banners, reward, tip, risen power, the stars of an elite stage (stage/Banners)
    void roleLevelUp(Call callBack = {}); ///< ignored while one runs
    Container* getContainer() const;
    void loadRaidTip();
    void showBattleReport(const Value& reward);
    void showTip(const std::string& text);
    void playCombatPowerEffect(int number, const std::string& type = "up"); ///< after what has brought it
    std::vector<Ref<Clip>> getNumberMovie(int num, const std::string& resourceName, bool isScroll,
                                          Container* container);
    void changeNumberMovie(int num, const std::vector<Ref<Clip>>& clips);
    Ref<QuadBatch> getNumber(int num, const std::string& resourceName, bool isAppendZero = false); ///< "07"
    void starTimeDown(int first, int second, int third); ///< seconds for each star; the third goes first
    void clearStarTime();

private:
    void onDispose() override;
    void atlasLoaded(LoadedEvent& loaded);
    void cutStrips(const TextureAtlas* atlas, const Xml& description);
    static void when(Object* owner, std::function<bool()> holds, Call then);

    CombatNumbers _numbers{*this};
    Weak<Container> _levelUp, _newHero, _rise;
};
