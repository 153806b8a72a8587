#pragma once

#include "battle/FightTest.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "data/TaskSort.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kit/GuideRows.h"
#include "kit/MyControls.h"
#include "server/State.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Story.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/social/TeamName.h"

#include <fmt/format.h>

/// The whole game with the new-player guide, and a player who does what it shows.
class GuideTest : public FightTest
{
protected:
    NewGuide& guide() { return *Common::newGuideWin.get(); }
    Node* shown(const std::string& name)
    {
        try {
            return find(name);
        } catch (const std::runtime_error&) {
            return nullptr;
        }
    }
    bool isGuided() { return Common::newGuideWin && guide().visible(); }
    /// Whether the server has heard of the lesson's end. Otherwise it would name the lesson at the next login.
    bool isLearned(int sort) { return featureState(*server, "Lessons")[std::to_string(sort)].equals(true); }
    void step(double seconds) { ScreenTest::step(seconds); }
    void tapAt(Point place)
    {
        touch(TouchPhase::Began, place);
        step(0.05);
        touch(TouchPhase::Ended, place);
        _isSteering = false;
        settle();
        step(0.1);
    }
    Node* finger()
    {
        Node* finger = isGuided() ? guide().child("guideFinger") : nullptr;
        return finger && finger->visible() ? finger : nullptr;
    }
    /// The town's own finger, which points to the next task; null while the town is busy.
    Node* townFinger()
    {
        Node* finger = Common::cityWin && !main->_mask && city()._myHero ? shown("fingerclick") : nullptr;
        return finger && finger->alpha() > 0 ? finger : nullptr;
    }
    /// An elite stage has no task to touch, only the arrow to its next street.
    bool mayGoOn() { return Common::series == Series::Elite && inStreet() && !isGuided(); }
    Point fingerTip() { return finger()->toScreen({finger()->pivotX(), finger()->pivotY()}); }

    /// The area that the hand covers: below its tip, or rotated by quarter turns.
    Rect hand()
    {
        bool isMirrored = finger()->pivotX() > finger()->width() / 2;
        Rect hand{isMirrored ? -32. : -14., 0, 46, 66};
        for (double turned = finger()->rotation(); turned > 1; turned -= M_PI / 2)
            hand = {-hand.bottom(), hand.x, hand.height, hand.width};
        return {finger()->x() + hand.x, finger()->y() + hand.y, hand.width, hand.height};
    }

    /// Checks a row of the guide: the finger touches its target, the hand and the hint lie beside it, and the hint has
    /// at most two lines.
    void checkRow()
    {
        if (!isGuided()) return;
        Node *target = finger() ? guide().curActivedObj() : nullptr, *tip = shown("tipWinBox");
        std::string row = fmt::format("guide {} row {}", Common::newGuideSortId, guide()._currStep);
        if (tip) EXPECT_LE(find("tipWinTxt")->height(), 56) << row;
        for (int button = 2; Common::battleWin && button <= 5; ++button)
            EXPECT_LE(battle().tipMovie(button)->visible(), battle().skillBt(button)->visible()) << row;
        if (!target || target == Common::mainUIWin->_joystick.get()) return;
        constexpr double kSmall = 35000, kScreen = 800, kTouch = 5;
        Rect place = target->bounds(nullptr), text = tip ? tip->bounds(nullptr) : Rect{};
        EXPECT_TRUE(place.contains({finger()->x(), finger()->y()})) << row;
        Rect hidden = hand().intersection(place);
        if (place.width * place.height < kSmall) EXPECT_LT(std::min(hidden.width, hidden.height), kTouch) << row;
        bool isCovered = text.intersects(hand()) || (place.width < kScreen && text.intersects(place));
        EXPECT_FALSE(isCovered) << row;
        Rect seen = hand().intersection(GpuStage::screen());
        EXPECT_GE(std::min(seen.width, seen.height), 40) << row;
    }

    /// Starts with a new account.
    void enterAnew()
    {
        Settings::set("channelUserId", "somebody new");
        enterGame();
    }

    /// One step of a player who touches only what the finger shows, and fights when the guide lets him.
    void play()
    {
        bool isStick = finger() ? guide().curActivedObj() == Common::mainUIWin->_joystick.get() : mayGoOn();
        isStick &= main->root()->touchable(); // after a hang he presses it again
        if (std::exchange(_isSteering, isStick) != isStick)
            touch(isStick ? TouchPhase::Began : TouchPhase::Ended, onStage({100, 380}));
        if (isStick) return touch(TouchPhase::Moved, onStage({180, 380}));
        if (Common::teamNameWin.isReady()) return tap("createBt");
        if (isGuided() && (guide().isLocked() || (inStreet() && finger()))) {
            steer(0);
            return tapAt(finger() ? fingerTip() : onStage({400, 200}));
        }
        if (Node* skip = _isHasty ? shown("skip") : nullptr) return tap(skip); // skips the film
        if (Common::storyWin) return tapAt(onStage({400, 200}));
        if (Common::battleReportWin.isReady())
            for (const char* way : {"btn_pickGiftBt", "btn_raidBackCityBt", "btn_backCity1Bt"})
                if (Node* button = shown(way)) return tap(button);
        if (Node* take = inStreet() ? shown("pickEquipBt") : nullptr) return tap(take);
        if (Node* hand = townFinger()) return tapAt(hand->toScreen({hand->pivotX(), hand->pivotY()}));
        bool fights = isOn() && !leader()._autoMoveX;
        bool isWaiting = !fights || (!nearestFoe() && Common::fight.kind == BattleKind::Guide);
        if (isWaiting) return steer(0);
        int way = approach();
        if (way * leader()._scaleX < 0) steer(way > 0 ? 1 : -1); // turns around
        if (std::abs(way) < 120 && shown("skillBt1")) press("skillBt1");
    }

    /// What a player does besides following the guide: he chooses the marked stage or town, confirms, and upgrades the
    /// skill that a task has opened. False if there is nothing to choose.
    bool choose()
    {
        if (finger()) return guide().isLocked() ? false : (tapAt(fingerTip()), true);
        for (const char* way : {"enterBt1", "enter3Bt", "btn_flyMapBt"})
            if (Node* button = shown(way)) return tap(button), true;
        Value task = Common::cityWin ? city()._taskInfoArr[0] : Value();
        bool isSkillWanted = task["TaskSortId"].toInt() == TaskSort::ID_24_UpSkill && !task["IsFinish"].toBool();
        if (Common::skillWin.isReady() && isSkillWanted) {
            if (Node* upgrade = shown("upSkillBt")) tap(upgrade); // it shows once the skills have come
            return true;
        }
        if (!Common::bigMapWin.isReady()) return false;
        Node* stage = shown("box_" + task["TargetId"].toText());
        Node* town = shown("img_city" + std::to_string(task["StreetId"].toInt() > 20 ? 2 : 1));
        if (stage || town) tap(stage ? stage : town);
        return stage || town;
    }

    bool _isHasty = false;

private:
    bool _isSteering = false;
};
