/*
 * Shows the banners of the stage: a new level, the name of a daily dungeon, the reward of a fight,
 * and short tips. The first two are containers or images that load their atlas, play their tweens
 * and then remove themselves, giving the atlas back in onDispose(). Rewards and tips are handed to
 * `notices` instead. A level-up banner is added to the stage at once but may start later, when the
 * line with the gain of power has gone.
 */
#include "stage/Banners.h"

#include "data/Common.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/ShowcaseAtlas.h"
#include "kit/assets/SoundAction.h"
#include "kit/Visual.h"
#include "platform/ui/Label.h"
#include "stage/CountUp.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

namespace
{

constexpr Point kCentre{427, 240};

void centre(Image* picture, Point at)
{
    picture->setPivot(picture->width() / 2, picture->height() / 2);
    picture->move(at.x, at.y);
}

/// The "level up" banner over the town. Keeps its atlas loaded as long as it lives.
class LevelUp : public Container
{
public:
    explicit LevelUp(MainRender::Call callBack) : _callBack(std::move(callBack)) { setTouchable(false); }

    // Needs a parent, since show() keeps the banner in order among its siblings. From here the
    // steps follow by themselves: load, show(), showCaption() at the cue frame, removal.
    void start()
    {
        loadTexture(this, "image/ui/city2", [this](GameTexture* atlas) { show(atlas); });
    }

private:
    void show(GameTexture* atlas)
    {
        _atlas = atlas;
        SoundAction::playSound("uplevel");
        // Loops behind the caption until the whole banner is removed.
        Clip* clip = playClip(this, ::selectResArrByName(atlas, "City", "lvupeffect"), kCentre,
                              {.loop = true, .cueFrame = 3, .onCue = [this] { showCaption(); }});
        clip->setWidth(Common::screenWidth / 2);
        clip->setHeight(GpuStage::screen().height);
        listen(this, "enterFrame", this, [this] { // stays right below the effect layer
            Node* effects = Common::gpuStage->mainRender->_movieSprite;
            // With the effect layer at index 5 the banner goes to index 4. The lower bound of 0
            // keeps the index valid when the effect layer is the first child.
            parent()->setIndex(this, std::max(parent()->indexOf(effects) - 1, 0));
        });
    }

    // The caption drops in from four times its size within 0.1 s, stays for 1 s and fades in 0.2
    // s. The end of the fade also ends the banner.
    void showCaption()
    {
        auto caption = make<Image>(::selectResByName(_atlas, "City", "lvupfont"));
        centre(caption, kCentre);
        caption->setScale(4);
        caption->setAlpha(0.5);
        add(caption);
        auto leave = make<Tween>(caption, 0.2, easeIn);
        leave->delay(1)->to(Prop::alpha, 0)->onComplete([this] {
            // Moved to a local first: removeFromParent(true) disposes the banner, so its members
            // must not be needed afterwards.
            auto call = std::exchange(_callBack, nullptr);
            removeFromParent(true);
            if (call) call();
        });
        tween(caption, 0.1, easeIn)->to(Prop::alpha, 1)->to(Prop::scaleX, 1)->to(Prop::scaleY, 1)->next(leave);
    }

    void onDispose() override
    {
        // Null if the banner is removed before its atlas has arrived.
        if (_atlas) _atlas->releaseBase();
        Container::onDispose();
    }

    MainRender::Call _callBack;
    Ref<GameTexture> _atlas;
};

/// The name of a daily dungeon at its start.
class RaidName : public Image
{
public:
    RaidName()
    {
        // Attached before registerListener(), so that a "complete" sent during that call is heard
        // too.
        once(&atlas(), "complete", this, [this] { show(); });
        atlas().registerListener();
    }

private:
    static ShowcaseAtlas& atlas()
    {
        // One atlas for all instances, made on first use; the constructor and onDispose() register
        // and unregister each of them.
        static Ref<ShowcaseAtlas> atlas = make<ShowcaseAtlas>("image/ui/tipframe");
        return *atlas;
    }

    void show()
    {
        // The order matters: a fight that defends the town gets its own name even if it also
        // counts waves.
        const char* name = Common::fight->defendsTown   ? "raidExpTip"
                           : Common::fight->countsWaves ? "raidEquipTip"
                                                        : "raidMoneyTip";
        setTexture(::selectResByName(atlas().texture(), "Raid", name));
        centre(this, {kCentre.x, kCentre.y - 100});
        auto leave = tween(this, 0.2);
        // Stays for 4 s, then grows and fades out within 0.2 s.
        leave->delay(4)->to(Prop::alpha, 0)->to(Prop::scaleX, 1.5)->to(Prop::scaleY, 1.5);
        leave->onComplete([this] { removeFromParent(true); });
    }

    void onDispose() override
    {
        atlas().unRegisterListener();
        Image::onDispose();
    }
};

/// The reward of a fight. Its numbers count up.
class Reward : public Container
{
public:
    Reward(int exp, int gameMoney) : _exp{"expfont", exp}, _gameMoney{"goldfont", gameMoney}
    {
        add(make<Image>(commonPicture("jiesuanbg")));
        addRow(_exp, 90);
        addRow(_gameMoney, 60);
        // Each row counts by itself and stops at its end. For 600 the step is 20, so the number is
        // reached after 30 frames; a reward of 0 stays as addRow() drew it.
        listen(this, "enterFrame", this, [this] {
            for (Row* row : {&_exp, &_gameMoney})
                if (row->shown < row->end) row->show(countUp(row->shown, row->end));
        });
        SoundAction::playSound("battlereport");
    }

private:
    struct Row {
        const char* font;
        int end, shown = 0;
        Ref<QuadBatch> digits = make<QuadBatch>();

        void show(int number) { changeImgNum(shown = number, digits, font); }
    };

    void addRow(Row& row, double y)
    {
        row.digits->move(220, y);
        add(row.digits);
        row.show(row.end); // with the final number the panel gets its final size
        // Only the counter goes back; the digits change with the next frame.
        row.shown = 0;
    }

    Row _exp, _gameMoney;
};

} // namespace

// Does nothing while a banner is present, and then callBack isn't kept either. The banner is added
// before it starts, because it works with its parent.
void MainRender::roleLevelUp(Call callBack)
{
    if (_levelUp) return;
    auto levelUp = make<LevelUp>(std::move(callBack));
    _levelUp = levelUp;
    add(levelUp);
    // The gain of power after a fight is shown on the way to the town, and the new level after it.
    if (_powerLine)
        once(_powerLine.get(), "removedFromStage", levelUp, [levelUp = levelUp.get()] { levelUp->start(); });
    else
        levelUp->start();
}

// The level-up banner, or null when there is none.
Container* MainRender::getContainer() const { return _levelUp.get(); }

void MainRender::loadRaidTip() { add(make<RaidName>()); }

void MainRender::showBattleReport(const Value& reward)
{
    notices->enter(make<Reward>(reward["Exp"].toInt(), reward["GameMoney"].toInt()), 100, 3, 1);
}

Ref<Container> tipBanner(const std::string& text)
{
    auto tip = make<Container>();
    auto back = make<Image>(commonPicture("messagebox"));
    auto label = make<Label>(text, TextFormat{.size = 18, .color = 0x00FF00, .bold = true, .align = Align::Center});
    label->setWidth(back->width());
    label->setY(6);
    tip->add(back);
    tip->add(label);
    return tip;
}

void MainRender::showTip(const std::string& text)
{
    Ref<Container> tip = tipBanner(text);
    notices->enter(tip, 240, 1.5, 0.5);
    // Slides to y 180 in half a second, on the clock of `notices`.
    start(make<Tween>(tip, 0.5)->to(Prop::y, 180), notices->clock);
}
