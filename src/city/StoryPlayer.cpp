/*
 * Runs a scripted scene in a street. checkIsTriggerStory() notices that the leader has reached the
 * plot's spot, clears the stage and loads the effects' texture; start() then reads the events, and
 * getStoryInfos() plays one step after another. The next step comes through a timer, so the chain
 * runs on only while something calls storyTimerStart(). It finishes in end() after the last step
 * or in ps_JumpStreet(), and both set _isStoryOver, which stops late timers from playing more.
 * Events leave _storyVos before they are played, so that list shows what is still to come.
 */
#include "city/StoryPlayer.h"

#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/assets/SoundAction.h"
#include "kit/GuideRows.h"
#include "stage/actors/ActionRows.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"
#include "windows/goals/Story.h"

namespace city
{

enum ActionState { Loop, Once, ThenStand };

static std::vector<int> ids(const Value& list)
{
    std::vector<int> found;
    // Entries that turn into 0 are dropped, so "12,0,7" gives 12 and 7. An empty result means that
    // the event names nobody.
    for (const std::string& id : split(list.toText(), ","))
        if (int number = Value(id).toInt()) found.push_back(number);
    return found;
}

static void setWalking(Hero& hero, const Value& event, int goal)
{
    hero._hero->_roleSpeed = event["Speed"].toReal();
    hero.walkTo(goal);
}

static void act(HeroClip& clip, int action, const Value& event)
{
    clip.changeAction2(action);
    clip.setLoop(event["ActionState"].toInt() == Loop);
    clip.play();
}

// From step to step -------------------------------------------------------------------------------

bool StoryPlayer::checkIsTriggerStory()
{
    const Value& plot = _city.jobs->streets._plotVos[0];
    // The leader's centre has to be less than 25 px from the spot: with MapX 500, a centre of 476
    // triggers the story and 475 doesn't.
    if (plot.isAbsent() || std::abs(plot["MapX"].toInt() - _city._myHero->_centerX()) >= 25) return false;
    Common::gameMain->closeAllWinodws();
    Common::gameMain->jobs->scenes.changeWinMovie(false);
    AutoWalk::stop();
    // Set before the texture has loaded, so that a jump sent by the server in the meantime is put
    // off and not carried out.
    _city._isStorying = true;
    _isStoryOver = false;
    _storyId = plot["Id"].toInt();
    loadTexture(&_city, "image/movie", [this](GameTexture* texture) {
        _movieEffectTexture = texture;
        start();
    });
    _city.jobs->gift.stop();
    _city.jobs->handover.clear();
    return true;
}

void StoryPlayer::start()
{
    Common::nowTaskId = -1;
    _storyVos = SQLite::queryById("SELECT * FROM plotevent WHERE PlotId = :id", _storyId);
    _storyStep = _storyMaxStep = 0;
    for (const Value& event : _storyVos) _storyMaxStep = std::max(_storyMaxStep, event["NowStep"].toInt());
    getStoryInfos();
    _city.jobs->streets._plotVos = {};
}

void StoryPlayer::storyTimerStart(int ms)
{
    after(&_city, Ms(ms), [this] { getStoryInfos(); });
}

void StoryPlayer::getStoryInfos()
{
    std::vector<Value> now;
    // Passes over numbers without events. With steps 1, 1 and 3 the first call plays both events
    // of 1, the second goes over 2 to 3, and the third ends the story.
    while (now.empty()) {
        if (_isStoryOver || _city._isLeaving) return;
        if (++_storyStep > _storyMaxStep) return end();
        for (int i = 0; i < _storyVos.size();) {
            if (_storyVos[i]["NowStep"].toInt() != _storyStep) {
                ++i;
                continue;
            }
            now.push_back(_storyVos[i]);
            _storyVos.removeAt(i);
        }
    }
    for (const Value& event : now) playStory(event);
}

void StoryPlayer::end()
{
    _isStoryOver = true; // there may be timers left from the last step
    _city.jobs->streets.clearAllRole();
    _city.jobs->actors.loadStreet(Common::streetId); // the server may send only the players, without a jump
    _city.jobs->protocol.sendFinishStory(1);
    _city.jobs->streets.goOnAfterStory();
}

void StoryPlayer::releaseTexture()
{
    // The clips go first because their frames are cut from the texture. One that has gone already
    // is skipped, and after the exchanges a second call finds nothing to do.
    for (const auto& effect : std::exchange(_effects, {}))
        if (effect) effect->removeFromParent(true);
    if (auto texture = std::exchange(_movieEffectTexture, nullptr)) texture->releaseBase();
}

/// Whether the next step with any events contains a dialogue.
bool StoryPlayer::hasNextStoryVo(int step) const
{
    while (++step <= _storyMaxStep) {
        bool isEmpty = true;
        for (const Value& event : _storyVos) {
            if (event["NowStep"].toInt() != step) continue;
            if (event["EventSortId"].toInt() == 1) return true;
            isEmpty = false;
        }
        if (!isEmpty) return false;
    }
    return false;
}

void StoryPlayer::playStory(const Value& event)
{
    // The position is EventSortId minus 1, so the order must stay: 1 is a dialogue, 7 a jump.
    // hasNextStoryVo() relies on the same 1. Other numbers only play their sound.
    constexpr void (StoryPlayer::*kEvents[])(const Value&) = {
        &StoryPlayer::ps_Dialogue,     &StoryPlayer::ps_addRoleAndNPC, &StoryPlayer::ps_Motion,
        &StoryPlayer::ps_ScreenWobble, &StoryPlayer::ps_Effect,        &StoryPlayer::ps_Disappear,
        &StoryPlayer::ps_JumpStreet};
    SoundAction::playSound(event["SoundName"].toText());
    int sort = event["EventSortId"].toInt();
    if (sort >= 1 && sort <= int(std::size(kEvents))) (this->*kEvents[sort - 1])(event);
}

void StoryPlayer::goOn(const Value& event)
{
    // Each event with a positive Time starts its own timer, so two of them in one step move the
    // story on twice. With 0 no timer is started here.
    if (int time = event["Time"].toInt(); time > 0) storyTimerStart(time);
}

// What happens ------------------------------------------------------------------------------------

void StoryPlayer::ps_Dialogue(const Value& event)
{
    openStoryWindow(0, 0, 0, Value::list({event}), event["Time"].toInt() > 0, hasNextStoryVo(_storyStep));
}

void StoryPlayer::ps_addRoleAndNPC(const Value& event)
{
    std::vector<int> roles = ids(event["ResIdArr"]);
    if (roles.empty()) {
        for (int id : ids(event["CityLayoutArr"])) addStoryNpc(id, event);
        _city.jobs->movement.start();
    } else {
        for (int id : roles)
            if (Hero* hero = _city.jobs->actors.find("citynpc_" + std::to_string(id)))
                setWalking(*hero, event, event["EndX"].toInt());
            else
                addStoryRole(id, event);
        _city.jobs->actors.loadRoles();
    }
    goOn(event);
}

void StoryPlayer::addStoryNpc(int cityLayoutId, const Value& event)
{
    Value row = Actors::npcRow(cityLayoutId);
    if (row.isAbsent()) return;
    RoleRender& stage = *Common::gpuStage->roleRender;
    Ref<Hero> hero = _city.jobs->actors.find("citynpc_" + std::to_string(cityLayoutId));
    if (!hero) {
        hero = Actors::makeNpc(row);
        if (!hero) return;
        HeroClip& clip = *hero->_hero;
        clip._roleSpeed = event["Speed"].toReal();
        // BeginX means the figure's own point, which lies _px from its x: BeginX 400 with _px 30
        // puts it at 370. EndX is converted in the same way below.
        hero->move(event["BeginX"].toInt() - clip._px, row["MapY"].toInt() - clip._py);
        actorLayer()->addAt(hero, 0);
        stage.sortRoleLayerWithCity();
    }
    bool isWalking = event["Speed"].toReal() > 0;
    int action = event["Action"].toInt();
    if (!isWalking || action == ActionType::Run) hero->_hero->face(event["IsLeft"].toBool() ? -1 : 1);
    act(*hero->_hero, isWalking ? int(ActionType::Run) : action, event);
    if (isWalking) setWalking(*hero, event, event["EndX"].toInt() - hero->_hero->_px);
    _city._otherHeroArr.push_back(hero);
    _city._allHeroArr.push_back(hero);
}

void StoryPlayer::addStoryRole(int resId, const Value& event)
{
    Value entry = SQLite::rowById("SELECT * FROM res WHERE Id = :id", resId);
    if (entry.isAbsent()) return;
    entry.merge(Value::record({{"MapX", event["BeginX"]},
                               {"EndX", event["EndX"]},
                               {"RoleSpeed", event["Speed"]},
                               {"IsNpc", true},
                               {"NpcId", resId},
                               {"IsLeft", event["IsLeft"]}}));
    bool strikes = false;
    // The current step has already left the list, so this looks at later steps only, and at all
    // actors in them, not just this one.
    for (const Value& later : _storyVos) strikes |= ActionType::isAttack(later["Action"].toInt());
    _city.jobs->actors.addEntry(entry, strikes);
}

void StoryPlayer::ps_Motion(const Value& event)
{
    for (const char* list : {"CityLayoutArr", "ResIdArr"})
        for (int id : ids(event[list])) {
            Hero* hero = _city.jobs->actors.find("citynpc_" + std::to_string(id));
            if (!hero) continue;
            HeroClip* clip = hero->_hero;
            clip->face(event["IsLeft"].toBool() ? -1 : 1);
            act(*clip, event["Action"].toInt(), event);
            if (event["ActionState"].toInt() == ThenStand)
                once(clip, "complete", hero, [clip] { clip->changeAction(ActionType::Wait); });
        }
    goOn(event);
}

void StoryPlayer::ps_ScreenWobble(const Value& event)
{
    constexpr Ms kTick = 30ms;
    // A steady slide, counted from the start position: EndX 60 gives 11 moves of 6 px in 330 ms.
    // Time serves only as a switch; if it is set, the next step begins 100 ms after the tick that
    // follows the last move.
    int step = event["IsLeft"].toBool() ? 6 : -6, steps = event["EndX"].toInt() / 6 + 1;
    int from = int(Common::gpuStage->roleRender->x());
    for (int i = 1; i <= steps; ++i)
        after(&_city, i * kTick, [=] { Common::gpuStage->mainRender->setMapRoleX(from + i * step); });
    if (event["Time"].toInt() > 0) after(&_city, (steps + 1) * kTick, [this] { storyTimerStart(100); });
}

void StoryPlayer::ps_Effect(const Value& event)
{
    // Comes first, so that the story goes on even if the effect has no rows or the texture is
    // missing.
    goOn(event);
    const ActionRows& rows = effectRows(event["SkillName"].toText());
    if (rows.empty() || !_movieEffectTexture) return;
    std::vector<double> times;
    for (const ActionRow& row : rows) times.push_back(row.time / 1000.0);
    auto clip = make<Clip>(Frames{});
    clip->setFrames(cutFrames(_movieEffectTexture, rows), times);
    clip->setName("movie_" + event["Id"].toText());
    // The variable heard is the last frame whose sound was played. If the clip has skipped from 1
    // to 3, the loop plays 2 and 3; a smaller frame number means a new round. The plain pointer
    // keeps the clip from owning itself through its listener, and rows must outlive the clip.
    listen(clip, "enterFrame", clip, [clip = clip.get(), &rows, heard = -1]() mutable {
        if (heard > clip->currentFrame()) heard = -1;
        while (heard < clip->currentFrame()) SoundAction::playSound(rows[++heard].hitSound);
    });
    Common::gpuStage->mainRender->addMovieAndLoop(clip, event["SkillX"].toInt() - rows[0].px,
                                                  event["SkillY"].toInt() - rows[0].py, event["IsSkillLoop"].toBool());
    _effects.push_back(clip);
}

void StoryPlayer::ps_Disappear(const Value& event)
{
    for (const char* list : {"ResIdArr", "CityLayoutArr"})
        for (int id : ids(event[list]))
            if (Hero* hero = _city.jobs->actors.find("citynpc_" + std::to_string(id)))
                _city.jobs->actors.deleteHero(hero);
    // DeleteIdArr holds ids of events, because ps_Effect() names its clips after them. Names that
    // lead to no clip are passed over.
    for (int id : ids(event["DeleteIdArr"]))
        if (auto* clip = dynamic_cast<Clip*>(actorLayer()->child("movie_" + std::to_string(id))))
            Common::gpuStage->mainRender->deleteMovie(clip);
    goOn(event);
}

void StoryPlayer::ps_JumpStreet(const Value& event)
{
    // Ends the story without end(): the street's people aren't reloaded, since the jump clears
    // them. The flag then stops steps whose timers are still running, and the place is copied into
    // the timer, which fires after this call has returned.
    _city.jobs->protocol.sendFinishStory(0);
    _isStoryOver = true;
    after(&_city, 1s, [this, place = event["CityLayoutArr"].toInt()] { _city.jobs->streets.doJumpStreet(place); });
}

} // namespace city
