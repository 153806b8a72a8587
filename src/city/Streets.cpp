#include "city/Streets.h"

#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Controls.h"
#include "city/Jobs.h"
#include "city/Looks.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/SoundAction.h"
#include "platform/io/StartMark.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"
#include "windows/adventure/ChapterTaskTip.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/goals/NewGuide.h"
#include "windows/goods/VipUpGrade.h"

namespace city
{

int chapterPlace() { return chapterRow(Common::chapterId)["CityLayoutId"].toInt(); }

constexpr int kComboLevel = 6; ///< heroes above this level have a list of combos

Streets::Streets(City& city) : _city(city)
{
    _npcQueueLoader = make<QueqeLoader>(&city, [this](LoadedEvent& loaded) { npcLoadComplete(loaded); });
}

void Streets::loadResource()
{
    Common::cityPic = SQLite::rowById("SELECT a.PicInfo FROM city c, actionsort a "
                                      "WHERE c.ActionSortId = a.Id AND c.Id = :id",
                                      Common::cityId)["PicInfo"]
                          .toText();
    _way = {Common::streetId, _city._npcId};
    load();
}

void Streets::enterStreet(const WayTo& way)
{
    Value city = SQLite::rowById("SELECT s.CityId, a.PicInfo FROM citystreet s, city c, actionsort a "
                                 "WHERE s.CityId = c.Id AND c.ActionSortId = a.Id AND s.Id = :id",
                                 way.street);
    if (city.isAbsent()) return;
    bool isFar = city["CityId"] != Common::cityId && city["PicInfo"] != Common::cityPic;
    clearAllRole(isFar || way.isJump);
    if (isFar) changeCity(city["CityId"].toInt(), city["PicInfo"].toText());
    Common::streetId = way.street; // later messages about the last street are ignored
    _way = way;
    load();
}

void Streets::changeCity(int cityId, const std::string& cityPic)
{
    releaseLook(Common::cityPic);
    Common::cityId = cityId;
    Common::cityPic = cityPic;
}

void Streets::load()
{
    _isUnderWay = true;
    auto add = [this](const char* folder, const std::string& look) {
        if (!isLookLoaded(look))
            _npcQueueLoader->addLoaderQueue(ResLoaderObj::getResLoaderObject(0, folder + look, look));
    };
    add("image/npc/", Common::cityPic);
    for (const std::string& boss : Actors::bossLooks(_way.street)) add("image/player/", boss);
    _npcQueueLoader->hasLoaderList() ? _npcQueueLoader->startLoad() : arrive();
}

void Streets::npcLoadComplete(LoadedEvent& loaded)
{
    if (isLookLoaded(loaded.request->resName))
        loaded.texture->releaseBase(); // it was requested twice
    else if (loaded.texture->isReady)
        Common::gpuStage->roleRender->_resTextureContainer[loaded.request->resName] = loaded.texture;
    if (loaded.isFinish) arrive();
}

void Streets::arrive()
{
    if (_city._isLeaving) return;
    _isUnderWay = false;
    loadNpc(_way.street);
    _city.jobs->protocol.sendGetCityInfo(_way);
}

/// Shows the street: its background, its limits, and its people.
void Streets::loadNpc(int streetId)
{
    Value street = SQLite::rowById(
        "SELECT c.ChapterId, c.GroupCityStreetId, c.StreetName, c.IsReversal, c.Layer, c.\"Order\", r.LeftX, r.RightX, "
        "r.Width, r.Pic, ct.IsOut, ct.Music FROM citystreet c, res r, city ct "
        "WHERE r.Id = c.ResId AND ct.Id = c.CityId AND c.Id = :id",
        streetId);
    if (int chapter = street["ChapterId"].toInt(); chapter != Common::chapterId) {
        Value order = chapterRow(chapter)["Order"];
        Common::chapterOrder = order.toInt() ? order.toInt() : 1;
        Common::chapterId = chapter;
    }
    Common::groupCityStreetId = street["GroupCityStreetId"].toInt();
    if (!Common::isFromBattle) Common::gameMain->jobs->scenes.changeWinMovie(true);

    showBounds(streetId, street);
    loadPlotData();
    if (!street["IsOut"].toBool()) comeHome();
    showKind(street);
    _city.jobs->guide.clearByUi2();

    _city.jobs->actors.loadStreet(streetId);
    if (!chapterRow(Common::chapterId)["IsFB"].toBool()) Common::endSeries(Series::Trial);
    _city.jobs->hud.showRaidTrial();
    _city.jobs->hud.changeAutomaticBt();
    _city._tagetCharpterId = -1;
    if (Common::isBackCityOpenMaze) openMazeWindow();
}

void Streets::showBounds(int streetId, const Value& street)
{
    Common::streetId = streetId;
    _city._minWidth = street["LeftX"].toInt();
    _city._maxWidth = street["RightX"].toInt();
    _city._mapWidth = street["Width"].toInt() - 10;
    for (Label* name : {_city._streetName.get(), _city._streetName2.get()}) name->setText(street["StreetName"]);
    Common::gpuStage->mapRender->loadBg(street["Pic"].toText(), street["IsReversal"].toInt());
    int layer = street["Layer"].toInt();
    _city._mapIconSelf->setY(14 - 14 * layer);
    _city._miniMapAllBox->setY(14 * layer);
}

void Streets::loadPlotData()
{
    _plotVos = SQLite::query("SELECT * FROM plot WHERE CityStreetId = :street AND TaskId = :task",
                             Value::record({{"street", Common::streetId}, {"task", Common::nowTaskId}}));
}

/// Switches the HUD: team and way onward in the wild, buttons for everything else in town.
void Streets::showKind(const Value& street)
{
    bool isOut = Common::isCityOut = street["IsOut"].toBool();
    _city._topBox->setVisible(!isOut);
    _city._bigMapBt->setVisible(!isOut);
    _city._mapBackCityBt->setVisible(isOut);
    _city._miniMapBox2->setVisible(isOut);
    _city._miniMapBox->setVisible(false);
    _city._doubleHitBt->setVisible(isOut && getHighestLv()["Lv"].toInt() > kComboLevel);
    if (isOut) {
        Common::gameMain->jobs->lifecycle.getAiState();
        loadMinimapByCityOut(street);
    }
    showTeam(isOut);
    std::string music = street["Music"].toText();
    SoundAction::playMusic(music.empty() ? "citystreet_3" : music);
}

/// In a town the player always has his own team and is in no stage, and auto-battle is off.
void Streets::comeHome()
{
    Common::mainUIWin->outElite();
    Common::mainUIWin->jobs->lineup.changeBattleReset();
    Common::mainUIWin->changeRoleInfo(false);
    Common::endSeries(Series::Elite);
    ChapterTaskTip::instance().unload();
    _city.jobs->autoWalk.closeAi();
}

/// One tile for each street of the group, with markers for the player and the boss.
void Streets::loadMinimapByCityOut(const Value& street)
{
    Container& strip = *_city._stageMapBox;
    MyImage &own = *_city._rolePosition, &boss = *_city._bossPosition;
    int count = SQLite::rowById("SELECT COUNT(Id) AS count FROM citystreet WHERE GroupCityStreetId = :id",
                                street["GroupCityStreetId"])["count"]
                    .toInt();
    for (const auto& tile : std::exchange(_routeTiles, {})) tile->removeFromParent(true);
    for (int i = 0; i < count; ++i) {
        auto tile = make<Image>(_city.selectResByName(i == 0 ? "route1" : i == count - 1 ? "route2" : "route3"));
        tile->move(i * own.width(), own.y());
        strip.addAt(tile, i);
        _routeTiles.push_back(tile);
    }
    strip.setIndex(&own, strip.indexOf(&boss));
    own.setX(street["Order"].toInt() * own.width());
    boss.setX((count - 1) * own.width());
    const Label& name = *_city._streetName2;
    strip.setX(name.x() + (name.width() - count * own.width()) / 2);
}

void Streets::worldJump(int cityLayoutId)
{
    Common::gameMain->jobs->scenes.changeWinMovie(true);
    refreshStreet(cityLayoutId);
}

void Streets::refreshStreet(int cityLayoutId)
{
    if (_city._isStorying) {
        _goalAfterStory = cityLayoutId;
        return Common::gameMain->jobs->scenes.removeWinMovie(); // otherwise the story would stay covered
    }
    Common::gameMain->closeAllWinodws();
    doJumpStreet(cityLayoutId);
}

/// The jump after a story leads to where the server has sent the player during it, if it has.
void Streets::doJumpStreet(int cityLayoutId)
{
    int goal = _goalAfterStory ? std::exchange(_goalAfterStory, 0) : cityLayoutId;
    Value place = SQLite::rowById("SELECT CityStreetId FROM citylayout WHERE Id = :id", goal);
    enterStreet({place["CityStreetId"].toInt(), goal, true});
}

/// Waits, because a jump with which the server ends the story leads there, too, and would lead back if it came later.
void Streets::goOnAfterStory()
{
    after(&_city, 3s, [this] {
        if (_goalAfterStory && !_city._isLeaving) refreshStreet(_goalAfterStory);
    });
}

void Streets::clearAllRole(bool isReleaseLooks)
{
    _city.jobs->story.releaseTexture();
    _city.jobs->actors.clear();
    if (isReleaseLooks) releaseLooks(staysAfterJump);
    actorLayer()->removeAll();
}

/// Celebrates new levels after a fight, as soon as no window covers the town. A new VIP level opens a window, which
/// waits until the fight's reward has gone, since that is shown above all windows. It also waits while the leader runs,
/// since the next street's fight would close it again, and while somebody speaks, or it would cover the talk.
static void celebrate(City& city)
{
    if (!Common::isShowLvUp && Common::vipLvBefore < 0) return;
    bool isFree = !isWindowOpen() && !city._isLeaving;
    if (isFree && std::exchange(Common::isShowLvUp, false)) Common::gameMain->jobs->progress.celebrate();
    bool isRunning = city._myHero && city._myHero->_hero->_actionType == ActionType::Run;
    bool isQuiet = city.jobs->guide.isStreetFree() && Common::gpuStage->mainRender->notices->count() == 0;
    if (isFree && isQuiet && !isRunning && Common::vipLvBefore >= 0)
        openVipUpGradeWindow(std::exchange(Common::vipLvBefore, -1), Common::vipLv);
    after(&city, 500ms, [&city] { celebrate(city); });
}

void Streets::cityloadFinish()
{
    StartMark::set(StartMark::kTown);
    _city.jobs->guide.getNew();
    if (Common::newGuideWin) Common::newGuideWin->findRoad();
    // After a fight there is no mask whose end would do this.
    if (!Common::gameMain->_mask) _city.jobs->autoWalk.resume();
    _city.jobs->autoWalk.autoAiMoveNext(); // the server may have nothing to say about the street's people
    celebrate(_city);
}

} // namespace city
