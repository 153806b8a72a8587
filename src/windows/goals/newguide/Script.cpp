// The script of the first guide: the film, the fights and the first steps in the town.
#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SoundAction.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/newguide/Sorts.h"

static bool isFirstGuideAt(std::string_view event)
{
    return Common::newGuideSortId == NewGuideSort::Battle && isAwaited(event);
}

// The film and the fights --------------------------------------------------------------------------------------

void NewGuide::playOpening()
{
    if (!_lesson.film.expired()) return;
    _lesson.film = every(this, 30ms, [this] {
        if (!Common::isLoginFinish) return;
        cancel(_lesson.film);
        auto end = [guide = Weak<NewGuide>(this)] {
            if (!guide || guide->_lesson.sort != NewGuideSort::Battle) return;
            SoundAction::playMusic("pvb");
            guide->_lesson.isFilmSeen = true;
            guide->restart(NewGuideSort::Battle, 1);
        };
        Common::gameMain->jobs->natives.startStory("0_1", end, "");
    });
}

void NewGuide::openBattleWinByNew(int battleId)
{
    if (Common::battleWin) return; // it has already begun
    batteleId = battleId;
    _lesson.state = WAITING;
}

void NewGuide::beginBattle()
{
    int sort = Common::newGuideSortId;
    bool isFirst = sort == NewGuideSort::Battle;
    if (!isFirst && Common::step != guide::kFight) startAgain(guide::kFight); // the player had left the fight
    if (isFirst && (Common::step != 1 || !_lesson.isFilmSeen)) return;
    if (batteleId <= 0) return;
    _lesson.state = PLAYING;
    if (sort == NewGuideSort::BattlePart3) Common::mainUIWin->jobs->lineup.changeTeamInfo({1, 2});
    Common::cityWin->jobs->handover.readyCloseWin();
    closeWindows();
    Common::cityWin->jobs->handover.sendGoFightByNew(batteleId);
    setVisible(false);
}

void NewGuide::loadCompleteNew()
{
    if (Common::step <= 0) return;
    setNewGuideWindowTop();
    setVisible(true);
    if (Common::newGuideSortId == NewGuideSort::Battle && Common::step == 1) setStep(1); // it had no text before
}

bool NewGuide::checkBattleOverNew()
{
    bool isFirst = Common::newGuideSortId == NewGuideSort::Battle && !isLesson("over");
    if (!isFirst && !(Common::newGuideSortId == NewGuideSort::BattlePart2 && isLesson("skills"))) return false;
    tellGuide("won");
    return true;
}

/// Ends a fight that checkBattleOverNew() kept open after its last enemy had died.
void NewGuide::endLateBattle()
{
    Battle* battle = Common::battleWin.get();
    bool isOver = isAwaited("rewarded") || isAwaited("report");
    if (battle && isOver && battle->_enemyArmyArr.empty()) battle->jobs->ending.sendBattleOver(1);
}

/// The fight is paused until the player calls his partners. If he can't, the guide does it after 2 s.
void NewGuide::awaitCombo()
{
    after(this, 2s, [this] {
        if (!isFirstGuideAt("combined") || !Common::battleWin) return;
        if (isLocked()) return awaitCombo();
        Common::battleWin->guideTouched(*Common::battleWin->_firendSkillBt, {.phase = TouchPhase::Began});
    });
}

/// Ends a lesson that consists of a fight. If that has been won, perhaps before the last row, the lesson is finished.
void NewGuide::report()
{
    if (Common::newGuideSortId == NewGuideSort::Battle) return void(tellGuide("report"));
    if (guideSort(Common::newGuideSortId).start != GuideSortRow::Battle) return;
    bool isWon = Common::battleWin && Common::fight.kind == BattleKind::Guide;
    isWon ? finish() : closeWin();
}

void NewGuide::newguideMove()
{
    closeBubble();
    if (Common::battleWin) Common::battleWin->jobs->lessons.newguideMove();
}

// In the town --------------------------------------------------------------------------------------------------

void NewGuide::getNpc()
{
    if (Common::newGuideSortId == NewGuideSort::Battle && Common::step > 1 && Common::step < guide::kTown)
        restart(NewGuideSort::Battle, guide::kTown); // the fight was lost, or left
    if (!isFirstGuideAt("flown")) return void(tellGuide("street"));
    initData2();
    sendNewGuideStep();
    Common::cityWin->jobs->tasks.chooseTaskByNew();
    sendNewGuideStep();
}

void NewGuide::showTalk() { tellGuide("talk"); }

void NewGuide::findRoad()
{
    if (isLesson("road") && Common::cityWin) Common::cityWin->jobs->tasks.chooseTaskByNew();
}

/// Shows how the functions of the first levels fly to their places, then takes the player into the next street.
void NewGuide::playNewMovie()
{
    if (!isFirstGuideAt("flown")) return;
    Value flying = Value::list();
    for (const Value& row : kestor::Progress::rowsUpTo(getHighestLv()["Lv"].toInt())) {
        kestor::Progress::mark(row, true);
        Common::otherbuttonList.push(row);
        if (!row["MovePic"].toText().empty()) flying.push(row);
    }
    auto end = [] {
        if (Common::newGuideWin && !tellGuide("flown")) return; // called for the second time
        if (!Common::cityWin) return;
        Common::cityWin->jobs->hud.clearByUi(false);
        after(Common::cityWin.get(), 500ms, [] {
            constexpr int kStreet = 3, kRoad = 3;
            Value road = SQLite::query("SELECT Id FROM citylayout WHERE CityStreetId = :street AND ResSortId = :road "
                                       "ORDER BY IsBegin DESC",
                                       SqlParameter::record({{"street", kStreet}, {"road", kRoad}}))[0];
            Common::cityWin->jobs->streets.worldJump(road["Id"].toInt());
        });
    };
    constexpr double kDelay = 0.2, kDark = 0.8;
    if (flying.empty()) return end();
    Common::gpuStage->mainRender->playNewMovie(flying, {}, end, kDelay, kDark);
}

void NewGuide::saveNamed()
{
    constexpr int kAfterName = 48; // the row after the team's name
    tell(20013, {kAfterName, NewGuideSort::Battle, false});
}

void NewGuide::createTeamName()
{
    if (tellGuide("named")) Common::gameMain->jobs->progress.openFunctionByLv(Value::record({{"RoleId", 1}}));
}

// Other guides on the same overlay -----------------------------------------------------------------------------

void NewGuide::fingerClickTask()
{
    if (!_isComplete || !Common::isLoginFinish || !Common::cityWin) return;
    if (!Common::cityWin->jobs->guide.isStreetFree()) return; // the lesson would close the player's window
    finTaskTimer->stop();
    restart(NewGuideSort::Task2, 62);
}

void NewGuide::changeLeader1() { restart(NewGuideSort::ChangeLeader1, 1); }
void NewGuide::changeLeader2() { restart(NewGuideSort::ChangeLeader2, 1); }
