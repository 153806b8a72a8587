/*
 * Runs the adventure window, which shows either the world map or a single chapter, and passes
 * actions on stages, chests and sweeps to its parts. A chapter appears in two steps: drawChapter()
 * builds it from the local tables with its stages closed, then askForStages() requests the
 * server's list and listed() opens what that list contains. The tab decides which list is
 * requested, so it has to be chosen before showChapter() runs. The chosen stage and its stamina
 * cost are kept in this object so that the parts can share them.
 */
#include "windows/adventure/bigmap/BigMap.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/Inter.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/GameTexture.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "platform/display/Screen.h"
#include "windows/adventure/bigmap/ChapterStages.h"
#include "windows/adventure/bigmap/EliteBox.h"
#include "windows/adventure/bigmap/StageBox.h"
#include "windows/adventure/bigmap/StarChests.h"
#include "windows/adventure/bigmap/Sweeps.h"
#include "windows/adventure/bigmap/WorldMap.h"
#include "windows/bonus/Card.h"
#include "windows/goals/Physical.h"

using namespace bigmap;

// The arguments are read by position, so their order here must match the list that
// openBigMapWindow() passes.
static WindowMaker maker({.layout = "BigMap", .slot = &Common::bigMapWin, .codes = {11500, 11599}, .closeOrder = 10},
                         [](const Value& arg) {
                             return make<BigMap>(arg[0].toBool(), arg[1].toInt(), arg[2].toInt(), arg[3].toInt());
                         });
void openBigMapWindow(bool isShowWorld, int cityId, int chapterId, int state)
{
    openWindow("BigMap", {isShowWorld, cityId, chapterId, state});
}

BigMap::BigMap(bool isShowWorld, int cityId, int chapterId, int state)
    : _taskCityId(cityId), _chapterId(chapterId > 0 ? chapterId : Common::chapterId),
      _stages(std::make_unique<ChapterStages>(*this)), _stageBox(std::make_unique<StageBox>(*this)),
      _eliteStage(std::make_unique<EliteBox>(*this)), _chests(std::make_unique<StarChests>(*this)),
      _sweeps(std::make_unique<Sweeps>(*this)), _world(std::make_unique<WorldMap>(*this)), isShowWorldMap(isShowWorld),
      _startsElite(state == 1)
{
    startGuide();
}

BigMap::~BigMap() = default;

// Both containers stay hidden until mapLoaded() has the first background. The tab is set before
// showChapter(), because isElite() selects the request and the look of the stages; the world map
// starts on the normal tab even if elite stages were asked for.
void BigMap::initialize()
{
    _tabs = {{Normal, _tbtn_commonMonsterBt}, {Elite, _tbtn_superMonsterBt}};
    for (MyToggleButton* tab : {_tbtn_commonMonsterBt.get(), _tbtn_superMonsterBt.get()}) tab->setIsSelectAble(true);
    setShown({_container_bigMapBox, _container_worldMapBox}, false);
    _tabs.choose(_startsElite && !isShowWorldMap ? Elite : Normal);
    _currEliteChapterId = _chapterId;
    _stageBox->start();
    _eliteStage->start();
    if (isShowWorldMap)
        _world->show();
    else
        showChapter(_chapterId);
    if (Common::cityWin) Common::cityWin->jobs->actors.changeHeroWait();
}

void BigMap::dataReceive(int code, const Value& body)
{
    constexpr int kSwept = 11506;
    if (code == kSwept) _sweeps->show(body);
}

void BigMap::refreshData() { _sweeps->refresh(); }

// The extra reference keeps the object alive until the maps are released. EliteBox::fight() sets
// the series to Elite before the battle closes this window, so in that case the limits survive
// into the fight.
void BigMap::closeWin()
{
    Ref<BigMap> keep(this);
    endGuide();
    if (Common::series != Series::Elite) clearType(); // or the limits would apply to the next normal fight
    if (Common::cardWin) Common::cardWin->getCardBySortId();
    BigMapClass::closeWin(); // the maps are released afterwards, since the window still draws them
    for (const auto& [name, map] : std::exchange(_maps, {})) map->releaseBase();
}

// Chapters -------------------------------------------------------------------------------------------------------

static int orderOf(int chapter) { return chapterRow(chapter)["Order"].toInt(); }

/// The chapter `step` places further on; 0 if there is none.
static int neighbourOf(int chapter, int step)
{
    // Neighbours are found by the Order column and not by Id: from a chapter with Order 4, a step
    // of -1 looks for Order 3. The column name is quoted because ORDER is an SQL keyword.
    return SQLite::rowById("SELECT Id FROM chapter WHERE \"Order\" = :id", orderOf(chapter) + step)["Id"].toInt();
}

void BigMap::showChapter(int chapter)
{
    _chapterId = chapter;
    drawChapter();
    askForStages();
}

void BigMap::drawChapter()
{
    // Cleared until the new list arrives, so the result of the previous chapter can't let the
    // player move on from this one.
    _isAllOver = false;
    // The background is named after the chapter's Order, but the title picture after its Id.
    showMap("map" + std::to_string(orderOf(_chapterId)));
    _img_chapterName->setTexture(selectResByName("chapterName" + std::to_string(_chapterId)));
    _chapterSwitchBt1->setVisible(_chapterId != 1);
    _chapterSwitchBt2->setVisible(neighbourOf(_chapterId, 1));
    _starBinBox->setVisible(false);
    _stages->build();
}

constexpr int kNormal = 11500, kElite = 11507;

void BigMap::askForStages()
{
    askView(this, isElite() ? kElite : kNormal, {_chapterId}, [this](const Value& list) { listed(list); });
}

/// The server may answer with another chapter than the requested one.
void BigMap::listed(const Value& list)
{
    if (!list.isRecord()) return;
    // The redraw must come before open(), which skips stages that build() has not created for the
    // current chapter. It also resets _isAllOver, so that flag is set only afterwards.
    if (int chapter = list["ChapterId"].toInt(); chapter != _chapterId) {
        _chapterId = chapter;
        drawChapter();
    }
    _isAllOver = list[isElite() ? "IsNextChaoter_Elite" : "IsNextChapter"].toBool();
    _stages->open(list["StreetList"]);
    // An elite list also supplies the star chests. A normal list makes its chapter the one that
    // the elite tab will open.
    if (isElite())
        _chests->show(list);
    else
        _currEliteChapterId = _chapterId;
    report(isElite() ? "eliteList" : "normalList");
}

void BigMap::openCommonMonster()
{
    // Returns to the player's current chapter, whichever one was last viewed, whereas the elite
    // tab goes back to its remembered chapter.
    _tabs.choose(Normal);
    showChapter(Common::chapterId);
}

void BigMap::openSuperMonster()
{
    constexpr int kEliteStages = 30;
    if (!isHaveOtherButton(kEliteStages)) return Common::gameMain->alertMessage(Inter::BigMap_SuperTip);
    _tabs.choose(Elite);
    showChapter(_currEliteChapterId);
}

void BigMap::showNeighbour(int step)
{
    if (int chapter = neighbourOf(_chapterId, step)) showChapter(chapter);
}

void BigMap::chapterToLastOne()
{
    showNeighbour(-1);
    if (_chapterId == 1) report("firstChapter");
}

void BigMap::chapterToNextOne()
{
    // The flag is also false while a list is still on its way, so the tip that the chapter is
    // unfinished appears only when no answer is pending.
    if (_isAllOver) return showNeighbour(1);
    if (!awaitsAnswer(this, {kNormal, kElite})) Common::gameMain->alertMessage(Inter::BigMap_OverNoOver);
}

void BigMap::showMap(const std::string& name)
{
    // Remembered before loading starts, so that a picture arriving late can be compared with the
    // one wanted by then.
    _map = name;
    if (_maps.contains(name)) return mapLoaded();
    loadTexture(this, "image/maps/" + name, [this, name](GameTexture* map) {
        Rect whole{0, 0, _img_context->width(), _img_context->height()};
        // A map enters _maps only once it has loaded, so leaving a chapter and coming back quickly
        // can load the same file twice. The newer copy then replaces the earlier one, which is
        // released here.
        if (auto twice = std::exchange(_maps[name], map->region(whole))) twice->releaseBase();
        // A background that is no longer wanted is kept for later but not shown.
        if (name == _map) mapLoaded();
    });
}

/// Shows the current background. With the first one the window appears; until then the guide must not find anything in
/// it.
void BigMap::mapLoaded()
{
    _img_context->setTexture(_maps[_map]);
    if (std::exchange(_hasAppeared, true)) return;
    (isShowWorldMap ? _container_worldMapBox : _container_bigMapBox)->setVisible(true);
    Screen::instance().appeared(this);
    pointGuide();
}

void BigMap::draw(Painter& painter)
{
    if (_hasAppeared) BigMapClass::draw(painter);
}

// A stage --------------------------------------------------------------------------------------------------------

void BigMap::openStage(int stage)
{
    // Stored for the later steps: picking the team and sending the fight both read the stage from
    // here.
    _targetStreetId = stage;
    if (isElite())
        _eliteStage->show(stage);
    else
        _stageBox->show(stage);
}

bool BigMap::mayStart() const
{
    // Refuses without a message while a start request is pending; 11503 is the one that
    // EliteBox::go() sends.
    if (awaitsAnswer(this, {11502, 11503})) return false;
    // Compares with the cost stored when the stage's box was shown, so that box must come first.
    // Having exactly the cost is enough.
    if (Common::nowPH >= __mobility) return true;
    follow(openPhysicalWindow);
    Common::gameMain->alertMessage(Inter::BigMap_OverNum);
    return false;
}

// An elite stage needs a team first, so this opens the choice of heroes; a normal stage is entered
// directly.
void BigMap::flyMap() { isElite() ? _eliteStage->pickTeam() : _stageBox->enter(); }
void BigMap::closeFace() { _stageBox->close(); }
void BigMap::closeEliteBox() { _eliteStage->close(); }
void BigMap::selectRole(int roleId)
{
    _eliteStage->pick(roleId);
    report("picked");
}
void BigMap::delHero(int place) { _eliteStage->takeOut(place); }
void BigMap::fight()
{
    _eliteStage->go();
    report("sent");
}
void BigMap::closeSelectRoleBox() { _eliteStage->closeTeam(); }
void BigMap::openRewardBox(int chest) { _chests->open(chest); }
void BigMap::getReward() { _chests->take(); }
void BigMap::sweep() { _sweeps->once(); }
void BigMap::repeatedlySweep1() { _sweeps->repeat(_repeatedlySweepBt1); }
void BigMap::repeatedlySweep2() { _sweeps->repeat(_repeatedlySweepBt2); }
void BigMap::closeSweepBox() { _sweeps->close(); }
void BigMap::closeRrepeatedlySweep() { _sweeps->closeRepeated(); }
