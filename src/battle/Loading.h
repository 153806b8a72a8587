#pragma once

#include "kit/assets/QueqeLoader.h"

#include <map>

class Battle;

namespace battle
{

/// A fighter with an atlas of his own look and one of his skills. All others are the round's soldiers and share theirs.
bool isModel(const Value& record);
/// Big bosses have looks and skills that a fight keeps for its next wave.
bool isBossRole(int roleId);
/// "3_2": hero class and outfit.
std::string lookOf(const Value& record);

/// The atlases of a round and of the signs of a fight; when they are there, the fight begins.
class Loading
{
public:
    explicit Loading(Battle& battle);

    void checkResLoad();
    void turnPage();         ///< the next wave's soldiers may have other pictures
    void forgetSoldiers();   ///< and those of the next floor
    void loadArenaTexture(); ///< then 3-2-1
    /// A picture of battle2, battle3 or battle4.
    Ref<Texture> selectResByOther(const std::string& picName, int sort = 2) const;
    void clearOtherRes(int sort = 0); ///< 0: all three

    std::string _npcResKey, _npcSkillResKey; ///< the soldiers' atlases
    bool _isFirstBackUp = true;              ///< nobody has been placed yet

private:
    enum Kind { Look = 1, Skill = 6, Other = 100 }; ///< tags of the requests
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
    std::map<int, Ref<Texture>> _others; ///< battle2, battle3 and battle4 by their numbers
    bool _isShowStreetTip = true;
};

} // namespace battle
