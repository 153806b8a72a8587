/*
 * Copies balances, stamina and news from Common into the controls of the HUD, and decides which
 * buttons, marks and arrows are visible. Many methods return early while their control doesn't
 * exist, so they can be called before the HUD is built. clearByUi() switches the HUD as a whole;
 * showRaidTrial() then adapts it to a trial, an elite dungeon or the town. The preview button and
 * its panel both take their data from nextFunctions(), and the button gives way to the arrow kept
 * in _goRight.
 */
#include "city/HudState.h"

#include "city/City.h"
#include "city/Controls.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/NewGuideSort.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "hud/Onward.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/SoundAction.h"
#include "kit/Edges.h"
#include "native/update/UpdateInfo.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/adventure/ChapterExplain.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/OfflineExp.h"
#include "windows/social/Chat.h"

namespace city
{

constexpr double kFatigueWidth = 166;
// From this number of skill points on, the skill button may show its tip and the red dot may
// appear.
constexpr int kManySkillPoints = 20;
constexpr int kPreviewButton = 32; ///< row in `newcontrols`
constexpr int kFirstAutoWalkTask = 27;

static bool isFirstGuide() { return Common::newGuideSortId == NewGuideSort::Battle; }

void HudState::clearByUi(bool isShow)
{
    // The jump button stands for the whole HUD here: without it nothing has been built yet.
    if (!_city._jumpBt) return;
    showControls(_city, Whole, isShow);
    _city._redDot->setVisible(isShow);
    showStick(isShow);
    bool isOut = false;
    if (isShow) {
        // This has to follow showControls(), which treats all controls alike. Only now does the
        // street's city tell whether the player is outside, where the top box gives way to the
        // team.
        _city.jobs->gift.loadOnlineGift();
        refreshAchieveData();
        isOut = SQLite::rowById("SELECT ct.IsOut FROM citystreet c, city ct WHERE ct.Id = c.CityId AND c.Id = :id",
                                Common::streetId)["IsOut"]
                    .toBool();
        _city._topBox->setVisible(!isOut);
    } else {
        _city.jobs->gift.hideOnlineEntry();
    }
    // When the HUD is being hidden, isOut is still false and the team goes too. The preview below
    // ignores isShow and depends only on its own button row.
    showTeam(isShow && isOut);
    _city._openLvUiBox->setVisible(isHaveOtherButton(kPreviewButton));
}

// Balances and stamina ----------------------------------------------------------------------------

void HudState::refreshData()
{
    if (!_city._money) return;
    _city._money->setText(convertNumToText(Common::money));
    _city._gameMoney->setText(convertNumToText(Common::gameMoney));
    _city._battlePoint->setText(Common::userPower);
    // The texture name is built from the level, for example "smallVip3" for level 3.
    _city._vipIcon->setTexture(_city.selectResByName("smallVip" + std::to_string(Common::vipLv)));
}

void HudState::refreshPH()
{
    if (!_city._fatigueBar) return;
    int now = Common::nowPH, max = Common::maxPH;
    _city._fatiguePoint->setText(strReplace("{0}/{1}", now, max));
    // Without a maximum there is nothing to divide by, so the bar is full if any stamina is left
    // and empty otherwise. Normally 60 of 120 gives 0.5 and shows 83 of the 166 units of width.
    double share = max > 0 ? ratio(now, max) : now > 0;
    _city._fatigueBar->show({0, 0, share * kFatigueWidth, _city._fatigueBar->texture()->height()});
}

void HudState::refreshPHInfo()
{
    if (!_city._recoverTimer) return;
    _city._recoverTimer->setText(converSecondToDateString(Common::nextReplyTime));
    _city._recoverTimer_allFatigue->setText(converSecondToDateString(Common::allReplyTime));
    _city._already_BuyFatigue_Num->setText(strReplace("{0}/{1}", Common::buyPHNum, Common::maxBuyPHNum));
    refreshPH();
}

// Marks: something waits behind the button --------------------------------------------------------

static void glow(MyButton* button, const char* strip, const City& city, bool on)
{
    // A missing button is ignored, so callers can pass controls that may not exist.
    if (!button) return;
    if (on)
        button->setLoopMovie(strip, &city);
    else
        button->clearLoopMovie();
}

bool hasAny(const Value& list, const char* flag)
{
    for (const Value& entry : list)
        if (entry[flag].toBool()) return true;
    return false;
}

void HudState::refreshAchieveData()
{
    if (!_city._achieveBt || !_city._achieveBt->visible()) return;
    bool waits = Common::achieveNum > 0;
    // Despite its name, isNavigationOpen is true while the button bar is folded away;
    // GuideHooks::getUiButton() relies on the same meaning. The mark then moves to _navBt, since
    // the achievement button can't be seen.
    if (!Common::isNavigationOpen) return glow(_city._achieveBt, "iconEffect", _city, waits);
    if (_city._navBt->visible()) glow(_city._navBt, "iconEffect", _city, waits);
    _city._achieveBt->clearLoopMovie();
}

void HudState::refreshActivityStatus()
{
    glow(_city._actBt, "smallStar", _city, hasAny(Common::activityList, "IsGrild"));
}

void HudState::refreshDaily(bool flag) { glow(_city._dailyBt, "iconStar", _city, flag); }

void HudState::refreshOffline() { glow(_city._offlineBt, "iconStar", _city, OfflineExp::isWaiting()); }

void HudState::refreshSkillBt()
{
    if (!_city._skillBt || !_city._skillBt->visible()) return;
    // One role with a new skill is enough. While the bar is folded away the button doesn't glow.
    bool isNew = false;
    for (const std::string& role : Common::getNewSkillObj.keys())
        isNew = isNew || Common::getNewSkillObj[role].toBool();
    glow(_city._skillBt, "iconEffect", _city, isNew && !Common::isNavigationOpen);
}

void HudState::refreshNowSp()
{
    if (!_city._skillBt) return;
    if (Common::nowSp >= kManySkillPoints && Common::mainUIWin->isThisLv(3))
        _city._skillBt->showTip();
    else
        _city._skillBt->hideTip();
}

void HudState::refreshShowMail()
{
    if (_city._mailBt) _city._mailBt->setVisible(Common::isMailShow);
}

void HudState::showChatNum()
{
    if (_city._chatBt) _city._chatBt->showTip();
    if (Common::chatWin) Common::chatWin->refreshPriChat();
}

void HudState::hideChatNum()
{
    if (_city._chatBt) _city._chatBt->hideTip();
}

void HudState::initRedDot()
{
    _city._redDot = make<Image>(_city.selectResByName("redDot"));
    // The size comes from the texture, so the image must exist first. On a screen of 1280 by 720 a
    // dot of 20 by 20 starts at 1260, 650.
    _city._redDot->move(Common::screenWidth - _city._redDot->width(),
                        Common::screenHeight - _city._redDot->height() - 50);
    moveToEdge(*_city._redDot, "right bottom");
    _city._redDot->setVisible(false);
    _city.add(_city._redDot);
}

void HudState::changeRedDot()
{
    // While the button box is hidden, the dot keeps its present state.
    if (_city._redDot && _city._buttonBox->visible())
        _city._redDot->setVisible(Common::nowSp >= kManySkillPoints && Common::isShowRedDot);
}

void HudState::visibleRedDot()
{
    // A dot that isn't visible hasn't been seen, so the flag stays set. Once cleared, it makes
    // changeRedDot() keep the dot off even with 20 points or more.
    if (!_city._redDot->visible()) return;
    _city._redDot->setVisible(false);
    Common::isShowRedDot = false;
}

// Without updateInfo the answer is no, so the download button isn't hidden on a guess.
static bool isAllInstalled() { return Common::updateInfo && Common::updateInfo->isLastPhase(); }

void HudState::checkDownloadButton()
{
    if (_city._downBt && isAllInstalled()) _city._downBt->setVisible(false);
}

void HudState::chapterExplain() { Common::gpuStage->mainRender->add(make<ChapterExplain>()); }

// The next function -------------------------------------------------------------------------------

struct Preview {
    Value functions; ///< rows of `gamefunction`, the next one first
    int lv;          ///< level or task with which their limits are compared
    int highestLv;
};

static Preview nextFunctions()
{
    // There are three ways to search. Below level 4 the limit itself counts: level 1 looks from 2
    // upwards, level 3 from 3. From 4 on only higher limits count, so level 10 finds 11 and above.
    // From 16 on the current main task replaces the level, if there is one; otherwise the search
    // by level goes on.
    int highest = getHighestLv()["Lv"].toInt(), from = highest < 3 ? 2 : highest;
    const char* sql = "SELECT * FROM gamefunction WHERE limitlv > :id ORDER BY limitlv";
    if (highest < 4) {
        sql = "SELECT * FROM gamefunction WHERE limitlv >= :id ORDER BY limitlv";
    } else if (highest >= 16 && Common::nowTaskId > 0) {
        from = Common::nowTaskId;
        sql = "SELECT * FROM gamefunction WHERE LimitTaskId >= :id ORDER BY LimitTaskId";
    }
    return {SQLite::queryById(sql, from), from, highest};
}

void HudState::changeOpenLvBtn()
{
    if (!_city._openLvImg) return;
    Value functions = nextFunctions().functions;
    // With nothing left to open, the preview disappears.
    if (functions.empty()) return _city._openLvUiBox->setVisible(false);
    std::string pic = functions[0]["Pic"].toText();
    // If the next function has no picture, the one after it lends its own. An icon that can't be
    // found leaves the previous picture in place.
    if (pic.empty()) pic = functions[1]["Pic"].toText();
    if (Ref<Texture> icon = ::icon(pic)) _city._openLvIcon->setTexture(icon);
    // The arrow is at the same place.
    if (!isFirstGuide()) _city._openLvUiBox->setVisible(!_goRight || _goRight->disposed());
}

void HudState::showOpenLv()
{
    auto [functions, lv, highestLv] = nextFunctions();
    if (functions.empty()) return;
    Value next = functions[0];
    bool isSkill = next["Status"].toInt() == 0;
    _city._isOpenSkill->setVisible(isSkill);
    _city._isOpenFunction->setVisible(!isSkill);
    _city._openLvImg->setTexture(::icon(next["Pic"].toText()));
    _city._openFunctionNeedLv->setText(next["Des"]);
    // At level 10 a limit of 12 gives a difference of 2. From level 16 on, lv may hold a task id
    // instead of a level, which is why both level texts are hidden then.
    _city._openFunctionNeedLV->setText(strReplace("再升{0}级", std::abs(next["LimitLv"].toInt() - lv)));
    _city._openFunctionnowLv->setText(strReplace("{0}级", lv));
    _city._openFunctionNeedLV->setVisible(highestLv < 16);
    _city._openFunctionnowLv->setVisible(highestLv < 16);
    _city._openLv->setVisible(true);
}

// Dungeons ----------------------------------------------------------------------------------------

void HudState::showRaidTrial()
{
    // A trial replaces the town's HUD completely and returns before the town branch. Lessons other
    // than SkillRaid are closed, and a dungeon with a single street gets no arrow.
    if (Common::series == Series::Trial) {
        Common::mainUIWin->jobs->lineup.changeIsBattle(int(Common::currRaidRoleId));
        _city._outRaidBt->setVisible(true);
        showControls(_city, Town | Extras, false);
        _city._redDot->setVisible(false);
        showTeam(true);
        SoundAction::playMusic("citystreet_3");
        if (Common::newGuideWin && Common::newGuideSortId != NewGuideSort::SkillRaid) Common::newGuideWin->closeWin();
        return chapterPlace() == kDungeonWithoutWay ? deleteGo() : initTraGo();
    }
    // During the first guide the town's controls are left as they are, because GuideHooks decides
    // about them.
    if (!isFirstGuide()) {
        _city._outRaidBt->setVisible(false);
        showControls(_city, Town, true);
        _city.jobs->bar.initButtonBox();
        refreshAchieveData();
    }
    _city._openLvUiBox->setVisible(isHaveOtherButton(kPreviewButton));
    changeRedDot();
    _city.jobs->gift.loadOnlineGift();
    _city._downBt->setVisible(!isFirstGuide() && !isAllInstalled());
    // Comes last because it may overrule the visibility that the preview box has just been given.
    showSuperRaid();
}

void HudState::showSuperRaid()
{
    _city._taskList->setVisible(Common::series != Series::Elite);
    if (Common::series == Series::Elite) {
        initTraGo();
        _city._openLvUiBox->setVisible(false);
    } else {
        // The arrow must go first: changeOpenLvBtn() shows the preview only if no arrow is there.
        deleteGo();
        changeOpenLvBtn();
    }
}

void HudState::initTraGo()
{
    // An arrow that already exists is kept, so repeated calls don't stack them. A negative cityDir
    // is passed on as the direction of the sign.
    if (!_goRight) _goRight = _city.add(hud::makeGoSign(Common::cityDir < 0));
}

void HudState::deleteGo()
{
    if (_goRight) _goRight->removeFromParent(true);
}

// Auto-walk ---------------------------------------------------------------------------------------

void HudState::initAutomaticBt() { hud::dressAutomatic(*_city._automaticBt); }

void HudState::changeAutomaticBt()
{
    // If the list names no task of the main story, that is over.
    bool isStoryOver = !Common::nowTaskId && _city._taskList->collection();
    // The main task alone decides here: 26 is too early, 27 is enough. A task id of 0 counts as a
    // finished story only once the list has its collection; before that it may just not be loaded.
    Common::vipAllowAuto = isStoryOver || Common::nowTaskId >= kFirstAutoWalkTask;
    // The device remembers the switch of another player. This one has no button yet to turn it off.
    if (Common::nowTaskId > 0 && !Common::vipAllowAuto) Common::hasAiOnMyHero = false;
    // The button is for streets outside the town, but the switch itself keeps its value inside it.
    _city._automaticBt->setVisible(Common::isCityOut && Common::vipAllowAuto);
    _city._automaticBt->setSelected(Common::hasAiOnMyHero);
}

} // namespace city
