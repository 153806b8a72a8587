#pragma once

#include "childclass/BigMapClass.h"
#include "data/Windows.h"
#include "kit/Rows.h"

#include <memory>

namespace bigmap
{
class ChapterStages;
class EliteBox;
class StageBox;
class StarChests;
class Sweeps;
class WorldMap;
} // namespace bigmap

/// The map of a chapter with its normal and elite stages, or the world map with the towns. Its parts are in the other
/// files of this folder; each of them has a reference to this object.
class BigMap : public BigMapClass
{
public:
    /// `cityId`: the stage to mark. `chapterId`: 0 = the player's current chapter. `state`: 1 = show the elite stages.
    BigMap(bool isShowWorld, int cityId, int chapterId, int state);
    ~BigMap() override;
    void dataReceive(int code, const Value& body) override;
    void closeWin() override;
    void refreshData() override; ///< for the sweeps, a new stamina or VIP level

    void backCity() override { closeWin(); }
    void closeworldmap() override { closeWin(); }
    void openCommonMonster() override;
    void openSuperMonster() override;
    void chapterToLastOne() override;
    void chapterToNextOne() override;
    void flyMap() override;
    void closeFace() override;
    void closeEliteBox() override;
    void selectRole(int roleId) override;
    void delHero(int place) override;
    void fight() override;
    void closeSelectRoleBox() override;
    void openRewardBox(int chest) override;
    void getReward() override;
    void sweep() override;
    void repeatedlySweep1() override;
    void repeatedlySweep2() override;
    void closeSweepBox() override;
    void closeRrepeatedlySweep() override;

    // Used by the parts
    bool isElite() const { return _tabs.chosen() == Elite; }
    void openStage(int stage);
    /// Whether the player can start the chosen stage now: no other one is being started, and he has enough stamina. If
    /// he has too little, opens the window where he can buy some.
    bool mayStart() const;
    /// Sets the background, a file of image/maps. It stays loaded until the window closes.
    void showMap(const std::string& name);
    void report(std::string_view event); ///< tells the guide about an event

    const int _taskCityId; ///< the stage to mark; 0 = that of the player's task
    int _chapterId;
    int _targetStreetId = 0; ///< the chosen stage
    int __mobility = 0;      ///< the stamina that it costs

    const std::unique_ptr<bigmap::ChapterStages> _stages;
    const std::unique_ptr<bigmap::StageBox> _stageBox;
    const std::unique_ptr<bigmap::EliteBox> _eliteStage;
    const std::unique_ptr<bigmap::StarChests> _chests;
    const std::unique_ptr<bigmap::Sweeps> _sweeps;
    const std::unique_ptr<bigmap::WorldMap> _world;

private:
    void initialize() override;
    void draw(Painter& painter) override;
    // The guide's lessons on the map (GuideHooks.cpp)
    void startGuide();
    void pointGuide();
    void endGuide();

    void showChapter(int chapter);
    void drawChapter();
    void askForStages();
    void listed(const Value& list);
    void showNeighbour(int step);
    void mapLoaded();

    enum Tab { Normal, Elite };
    Tabs _tabs;
    const bool isShowWorldMap;
    const bool _startsElite; ///< whether to show the elite stages first
    int _currEliteChapterId = 0;
    bool _isAllOver = false; ///< the chapter is finished, so the next one can be shown
    std::map<std::string, Ref<Texture>> _maps;
    std::string _map;          ///< name of the current background
    bool _hasAppeared = false; ///< a background has been shown
};

namespace Common
{
inline Slot<BigMap> bigMapWin;
}
void openBigMapWindow(bool isShowWorld = false, int cityId = 0, int chapterId = 0, int state = 0);
