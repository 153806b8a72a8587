#pragma once

#include "kit/assets/GameTexture.h"
#include "platform/display/Image.h"

class Label;
class MaskSprite;
class Timer;

/// The "level up" banner over the town. Keeps its atlas loaded as long as it lives.
class LevelUp : public Container
{
public:
    explicit LevelUp(std::function<void()> callBack);
    void start();

private:
    void show(GameTexture* atlas);
    void showCaption();
    void onDispose() override;

    std::function<void()> _callBack;
    Ref<GameTexture> _lvTexture;
};

/// The name of a daily dungeon at its start.
class RaidBanner : public Image
{
public:
    RaidBanner();

private:
    void show();
    void onDispose() override;
};

/// Makes a tip, for example for the effect of a potion: green text on a dark band.
Ref<Container> tipBanner(const std::string& text);

/// The reward of a fight, which counts up.
class RewardPanel : public Container
{
public:
    RewardPanel(int exp, int gameMoney);

private:
    struct Row {
        const char* font;
        int end, shown = 0;
        Ref<QuadBatch> digits = make<QuadBatch>();
        void draw() const;
        bool count();
    };
    void addRow(Row& row, double y);
    void step();

    Row _exp, _gameMoney;
    bool _counting = true;
};

/// The time that is left for each star of an elite stage; the last star is lost first. Stops while the loading picture
/// covers the street.
class StarCountdown : public Container
{
public:
    explicit StarCountdown(const std::vector<int>& seconds);

private:
    struct Star {
        Ref<MaskSprite> picture;
        int seconds;
    };
    void nextStar();
    void showSeconds();
    void takePlace();
    void hold(bool isHeld);

    std::vector<Star> _stars; ///< not yet started
    Ref<MaskSprite> _running;
    bool _isHeld = false;
    Ref<Label> _label;
    Ref<Timer> _timer;
    int _seconds = 0;
};
