#pragma once

#include "data/Game.h"
#include "parkour/ParkourDataModel.h"
#include "platform/display/Container.h"
#include "platform/ui/Label.h"

#include <map>

class Clip;
class HeroClip;
class ParkourElement;
class ParkourRoad;

/// The display of a run; a touch makes the hero jump.
class ParkourView : public Container
{
public:
    explicit ParkourView(ParkourDataModel& model);

    void closeView();
    void initRaidMoney(int num);
    void initRaidTime(int seconds);

    Ref<HeroClip> myHero; ///< null until the record has come
    ForwardRef<ParkourRoad> road;

private:
    // Before the run
    void addRole();
    void makeRole(const std::string& look);
    void addGoods();
    void showGoodsCounts();
    void countDown(int number);
    void run();

    void jump();
    void frame(Event& event);
    void showHero();
    void placeBuffs();

    void showBuff(const char* strip, bool isAdd);
    void hurt(int hpLeft);
    void gameOver();

    ParkourDataModel& _model;
    Ref<Container> _consumes, _roles, _missiles; ///< coins, bombs and walls on the road; the hero; missiles
    std::vector<Ref<ParkourElement>> _elements;
    std::map<std::string, Ref<Clip>> _buffs;
    std::map<int, Ref<Label>> _goodsNums;
    Ref<Label> _time;
    Ref<QuadBatch> _money;
};
