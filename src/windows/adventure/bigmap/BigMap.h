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

/// The way from the town into the stages of a chapter, normal and elite; or the world, with a way to each town. Its
/// jobs stand beside it, each with a reference to this object.
class BigMap : public BigMapClass
{
public:
    /// `cityId` is a stage to mark, `chapterId` 0 the player's own chapter, `state` 1 the elite stages.
    BigMap(bool isShowWorld, int cityId, int chapterId, int state);
    ~BigMap() override;
    void dataReceive(int code, const Value& body) override;
    void closeWin() override;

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

    // For the parts
    bool isElite() const { return _tabs.chosen() == Elite; }
    void openStage(int stage);
    /// Whether the stage chosen can be entered; leads to more stamina when it can't.
    bool hasStamina() const;
    /// The background, from a file of image/maps; kept until the window closes.
    void showMap(const std::string& name);
    void report(std::string_view event); ///< to the guide

    const int _taskCityId; ///< the stage to mark, 0 for that of the player's task
    int _chapterId;
    int _targetStreetId = 0; ///< the stage chosen
    int __mobility = 0;      ///< what it costs

    const std::unique_ptr<bigmap::ChapterStages> _stages;
    const std::unique_ptr<bigmap::StageBox> _stageBox;
    const std::unique_ptr<bigmap::EliteBox> _eliteStage;
    const std::unique_ptr<bigmap::StarChests> _chests;
    const std::unique_ptr<bigmap::Sweeps> _sweeps;
    const std::unique_ptr<bigmap::WorldMap> _world;

private:
    void initialize() override;
    void draw(Painter& painter) override;
    // The guide's first visits (GuideHooks.cpp)
    void startGuide();
    void pointGuide();
    void endGuide();

    void showChapter(int chapter);
    void drawChapter();
    void askForStages();
    void listed(const Value& list);
    void showNeighbour(int step);

    enum Tab { Normal, Elite };
    Tabs _tabs;
    const bool isShowWorldMap;
    const bool _isElite; ///< opens there
    int _currEliteChapterId = 0;
    bool _isAllOver = false; ///< the chapter is done, the next one may be shown
    std::map<std::string, Ref<Texture>> _maps;
    std::string _map; ///< the one to show
};

namespace Common
{
inline Slot<BigMap> bigMapWin;
}
void openBigMapWindow(bool isShowWorld = false, int cityId = 0, int chapterId = 0, int state = 0);
