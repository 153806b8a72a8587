#pragma once

#include "kit/assets/QueqeLoader.h"

#include <map>

class Battle;

namespace battle
{

/// Whether a fighter has his own atlas for his look and one for his skills. All others are the soldiers of the wave,
/// who share theirs.
bool isModel(const Value& record);
/// Big bosses; a fight keeps their atlases for the next wave.
bool isBossRole(int roleId);
/// "class_outfit", such as "3_2".
std::string lookOf(const Value& record);

/// Loads the atlases for a wave, then starts it.
class Loading
{
public:
    explicit Loading(Battle& battle);

    void checkResLoad();
    void turnPage();         ///< the next wave may have other soldiers
    void forgetSoldiers();   ///< the next floor has other soldiers, too
    void loadArenaTexture(); ///< then starts the countdown
    /// A picture from the atlas battle2, battle3 or battle4.
    Ref<Texture> selectResByOther(const std::string& picName, int sort = 2) const;
    void clearOtherRes(int sort = 0); ///< 0: all three

    std::string _npcResKey, _npcSkillResKey; ///< atlases of the soldiers
    bool _isFirstBackUp = true;              ///< nobody has been placed yet

private:
    enum Kind { Look = 1, Skill = 6, Other = 100 }; ///< kinds of requests
    void queue(Kind kind, const std::string& folder, const std::string& name);
    void resLoadComplete(LoadedEvent& loaded);
    void onAllResourceLoadeComplete();
    void begin();
    void showAllTips();
    void loadBattle2Texture();
    void showTip();
    void loadOthers(std::initializer_list<int> sorts);
    void changeSkillInfo();

    Battle& _battle;
    Ref<QueqeLoader> _queueLoader, _otherLoader;
    std::map<int, Ref<Texture>> _others; ///< battle2, battle3 and battle4, by number
    bool _isShowStreetTip = true;
};

} // namespace battle
