#pragma once

#include "data/Common.h"
#include "parkour/ParkourDataModel.h"
#include "platform/display/Container.h"
#include "platform/ui/Label.h"

#include <map>

class Clip;
class HeroClip;
class ParkourElement;

/// What the player sees and touches of a run: the road goes by, the hero keeps his place and leaps.
class ParkourView : public Container
{
public:
    explicit ParkourView(ParkourDataModel& model);

    void closeView();
    void initRaidMoney(int num);
    void initRaidTime(int seconds);

    Ref<HeroClip> myHero; ///< none until the record has come

private:
    using Elements = std::vector<Ref<ParkourElement>>;

    // Before the run
    void addRole();
    void addGoods();
    void showGoodsCounts();
    void countDown(int number);
    void run();

    // Each frame
    void frame(Event& event);
    void scroll(double way);
    void appendElements();
    void refreshElements();
    void hitElements();
    void hit(ParkourElement& element);
    void push(double way);
    void suckMoney(double way);
    void flyMissiles(double time);
    void jump();
    void fly(double time);
    void placeBuffs();

    void showBuff(const char* strip, bool isAdd);
    void hurt(int hpLeft);
    void gameOver();

    ParkourDataModel& _model;
    Ref<Container> _consumes, _roles, _missiles; ///< coins, bombs and walls on the road; the hero; what flies
    Elements _queue, _shown, _flying;            ///< still beyond the screen's edge, on the road, in the air
    std::map<std::string, Ref<Clip>> _buffs;
    std::map<int, Ref<Label>> _goodsNums;
    Ref<Label> _time;
    Ref<QuadBatch> _money;
    double _distance = 0; ///< that the map has gone; below 0
    double _roadEnd = Common::screenWidth; ///< the last element's place; the frames' length doesn't shift the beat
    double _angle = -1;   ///< of the jump, from 0 to pi; below 0 he runs
    bool _isRunning = false, _returns = false;
};
