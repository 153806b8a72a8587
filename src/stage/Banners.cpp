#include "stage/Banners.h"

#include "battle/Battle.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/Format.h"
#include "kestor/Kestor.h"
#include "kit/assets/Pictures.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/assets/ShowcaseAtlas.h"
#include "kit/assets/SoundAction.h"
#include "kit/BaseUI.h"
#include "kit/Digits.h"
#include "kit/Edges.h"
#include "kit/MaskSprite.h"
#include "kit/Visual.h"
#include "platform/time/Timer.h"
#include "stage/CountUp.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

constexpr Point kCentre{427, 240};

static MainRender* root() { return Common::gpuStage->mainRender; }

static void centre(Image* picture, Point at)
{
    picture->setPivot(picture->width() / 2, picture->height() / 2);
    picture->move(at.x, at.y);
}

// Level up

LevelUp::LevelUp(std::function<void()> callBack) : _callBack(std::move(callBack)) { setTouchable(false); }

void LevelUp::start()
{
    loadTexture(this, "image/ui/city2", [this](GameTexture* atlas) { show(atlas); });
}

void LevelUp::show(GameTexture* atlas)
{
    _lvTexture = atlas;
    SoundAction::playSound("uplevel");
    Clip* clip = playClip(this, ::selectResArrByName(atlas, "City", "lvupeffect"), kCentre,
                          {.loop = true, .cueFrame = 3, .onCue = [this] { showCaption(); }});
    clip->setWidth(Common::screenWidth / 2);
    clip->setHeight(GpuStage::screen().height);
    // Stays right below the effect layer.
    listen(this, "enterFrame", this,
           [this] { parent()->setIndex(this, std::max(parent()->indexOf(root()->_movieSprite) - 1, 0)); });
}

void LevelUp::showCaption()
{
    auto caption = make<Image>(::selectResByName(_lvTexture, "City", "lvupfont"));
    centre(caption, kCentre);
    caption->setScale(4);
    caption->setAlpha(0.5);
    add(caption);
    auto leave = make<Tween>(caption, 0.2, easeIn);
    leave->delay(1)->to(Prop::alpha, 0)->onComplete([this] {
        auto call = std::exchange(_callBack, nullptr);
        removeFromParent(true);
        if (call) call();
    });
    tween(caption, 0.1, easeIn)->to(Prop::alpha, 1)->to(Prop::scaleX, 1)->to(Prop::scaleY, 1)->next(leave);
}

void LevelUp::onDispose()
{
    if (_lvTexture) _lvTexture->releaseBase();
    Container::onDispose();
}

void MainRender::roleLevelUp(Call callBack)
{
    if (_levelUp) return;
    auto levelUp = make<LevelUp>(std::move(callBack));
    _levelUp = levelUp;
    add(levelUp);
    // The gain of power after a fight is shown on the way to the town, and the new level after it.
    if (_rise)
        once(_rise.get(), "removedFromStage", levelUp, [levelUp = levelUp.get()] { levelUp->start(); });
    else
        levelUp->start();
}

Container* MainRender::getContainer() const { return _levelUp.get(); }

// The name of a daily dungeon

static ShowcaseAtlas& raidAtlas()
{
    static Ref<ShowcaseAtlas> atlas = make<ShowcaseAtlas>("image/ui/tipframe");
    return *atlas;
}

RaidBanner::RaidBanner()
{
    once(&raidAtlas(), "complete", this, [this] { show(); });
    raidAtlas().registerListener();
}

void RaidBanner::show()
{
    const char* name = Common::fight->defendsTown   ? "raidExpTip"
                       : Common::fight->countsWaves ? "raidEquipTip"
                                                    : "raidMoneyTip";
    setTexture(::selectResByName(raidAtlas().texture(), "Raid", name));
    centre(this, {kCentre.x, kCentre.y - 100});
    tween(this, 0.2)->delay(4)->to(Prop::alpha, 0)->to(Prop::scaleX, 1.5)->to(Prop::scaleY, 1.5)->onComplete([this] {
        removeFromParent(true);
    });
}

void RaidBanner::onDispose()
{
    raidAtlas().unRegisterListener();
    Image::onDispose();
}

void MainRender::loadRaidTip() { add(make<RaidBanner>()); }

// The reward of a fight

void RewardPanel::Row::draw() const { changeImgNum(shown, digits, font); }

bool RewardPanel::Row::count()
{
    shown = countUp(shown, end);
    draw();
    return shown < end;
}

RewardPanel::RewardPanel(int exp, int gameMoney) : _exp{"expfont", exp}, _gameMoney{"goldfont", gameMoney}
{
    add(make<Image>(commonPicture("jiesuanbg")));
    addRow(_exp, 90);
    addRow(_gameMoney, 60);
    listen(this, "enterFrame", this, &RewardPanel::step);
    SoundAction::playSound("battlereport");
}

void RewardPanel::addRow(Row& row, double y)
{
    row.digits->move(220, y);
    add(row.digits);
    row.shown = row.end; // with the final number the panel gets its final size
    row.draw();
    row.shown = 0;
}

void RewardPanel::step()
{
    if (!_counting) return;
    bool exp = _exp.count(), gameMoney = _gameMoney.count();
    _counting = exp || gameMoney;
}

void MainRender::showBattleReport(const Value& reward)
{
    notices->enter(make<RewardPanel>(reward["Exp"].toInt(), reward["GameMoney"].toInt()), 100, 3, 1);
}

// A tip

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
    start(make<Tween>(tip, 0.5)->to(Prop::y, 180), notices->clock);
}

// How the power of the heroes has changed

std::vector<Ref<Clip>> MainRender::getNumberMovie(int num, const std::string& resourceName, bool isScroll,
                                                  Container* container)
{
    Frames digits;
    for (int digit = 0; digit < 10; ++digit) digits.push_back(commonPicture(resourceName + std::to_string(digit)));
    std::vector<Ref<Clip>> clips;
    double x = 0;
    for (char digit : std::to_string(num)) {
        auto clip = make<Clip>(digits, 24);
        clip->setX(x);
        x += clip->width();
        clip->setCurrentFrame(isScroll ? int(chance() * 10) : digit - '0');
        if (isScroll)
            gameClock().add(clip);
        else
            clip->pause();
        container->add(clip);
        clips.push_back(clip);
    }
    return clips;
}

void MainRender::changeNumberMovie(int num, const std::vector<Ref<Clip>>& clips)
{
    std::string digits = std::to_string(num);
    for (size_t i = 0; i < clips.size() && i < digits.size(); ++i) {
        clips[i]->pause();
        clips[i]->setCurrentFrame(digits[i] - '0');
        gameClock().remove(clips[i]);
    }
}

Ref<QuadBatch> MainRender::getNumber(int num, const std::string& resourceName, bool isAppendZero)
{
    auto number = make<QuadBatch>();
    std::string digits = (isAppendZero && num < 10 ? "0" : "") + std::to_string(num);
    addDigits(number, digits, [&](const std::string& digit) { return commonPicture(resourceName + digit); });
    return number;
}

void MainRender::afterNews(Object* owner, Call then)
{
    for (Node* news : std::initializer_list<Node*>{_newHero.get(), _levelUp.get(), _upgrade.get(), _rise.get(),
                                                   Common::battleReportWin.window()})
        if (news) // it is disposed after this event
            return void(once(news, "removedFromStage", owner,
                             [=, this] { after(owner, 0ms, [=, this] { afterNews(owner, then); }); }));
    then();
}

void MainRender::playCombatPowerEffect(int number, const std::string& type)
{
    if (type == "down") return showPower(make<Container>(), number, false);
    bool isComing = _risen;
    if (type == "up") _risen += number; // one sum for all heroes
    if (isComing || !_risen) return;
    after(this, 100ms, [this] { // the other effects of the same server message have begun
        _rise = nullptr;        // an earlier gain may still be on the screen
        afterNews(this, [this] {
            auto box = make<Container>();
            _rise = box;
            auto show = [=, this] { showPower(box, std::exchange(_risen, 0), true); };
            playEffectByName("getrole1", [=, this] { playEffectByName("getrole2", show); });
        });
    });
}

void MainRender::showPower(Container* box, int number, bool isUp)
{
    std::string prefix = isUp ? "atkPointUp" : "atkPointDown";
    auto digits = make<Container>();
    auto ground = make<Image>(commonPicture("messagebox")), word = make<Image>(commonPicture(prefix));
    for (Node* part : std::initializer_list<Node*>{ground, word, digits}) box->add(part);
    auto clips = getNumberMovie(number, prefix, isUp, digits);
    constexpr double kEdge = 16;
    word->setX(kEdge);
    digits->setX(kEdge + word->width());
    ground->setWidth(digits->x() + digits->width() + kEdge); // covers other texts beneath it
    ground->setHeight(word->height());
    double y = (int(Common::screenHeight - box->height()) >> 1) - 40;
    notices->enter(box, y, isUp ? 1 : 1.5, 0.5);
    if (isUp) start(make<Tween>(box, 0.5)->delay(1)->to(Prop::y, y - 60), notices->clock);
    after(box, 500ms, [this, number, clips] { changeNumberMovie(number, clips); });
}

// The stars of an elite stage

StarCountdown::StarCountdown(const std::vector<int>& seconds)
    : _label(make<Label>("", TextFormat{.size = 17, .color = 0x00FF84, .align = Align::Center})),
      _timer(make<Timer>(1s))
{
    constexpr Point kPlaces[] = {{20, 16}, {65, 6}, {110, 16}};
    add(make<Image>(commonPicture("starfarm")));
    _label->setWidth(100);
    _label->move(35, 55);
    add(_label);
    for (size_t i = 0; i < seconds.size(); ++i) {
        auto star = make<MaskSprite>("star01", "star", seconds[i], false, [this](MaskSprite*) { nextStar(); });
        star->move(kPlaces[i].x, kPlaces[i].y);
        add(star);
        _stars.push_back({star, seconds[i]});
    }
    listen(_timer.get(), "timer", this, [this] {
        --_seconds;
        showSeconds();
    });
    listen(this, "enterFrame", this, [this] {
        bool isCovered = Common::gameMain && Common::gameMain->isSceneLoading();
        if (!isCovered) takePlace();
        hold(isCovered);
    });
    nextStar();
}

void StarCountdown::nextStar()
{
    Common::superRaidStar = int(_stars.size());
    _running = nullptr;
    if (_stars.empty()) return;
    Star star = _stars.back();
    _stars.pop_back();
    _running = star.picture;
    _seconds = std::max(star.seconds, 1);
    showSeconds();
    _timer->reset();
    _timer->setRepeatCount(_seconds);
    _timer->start();
    star.picture->timedown();
}

void StarCountdown::hold(bool isHeld)
{
    if (!_running || std::exchange(_isHeld, isHeld) == isHeld) return;
    _running->hold(isHeld);
    isHeld ? _timer->stop() : _timer->start();
}

void StarCountdown::showSeconds() { _label->setText(converSecondToMinString(_seconds)); }

void StarCountdown::takePlace()
{
    // Right below the town where there is one, else over the battle.
    int own = parent()->indexOf(this), city = parent()->indexOf(Common::cityWin.window());
    if (city >= 0)
        parent()->setIndex(this, own < city ? city - 1 : city);
    else if (Common::battleWin)
        parent()->add(this);
}

void MainRender::starTimeDown(int first, int second, int third)
{
    clearStarTime();
    auto countdown = make<StarCountdown>(std::vector{first, second, third});
    countdown->setName("starTimeDown");
    countdown->move(0, 160); // below the stage's objective
    moveToEdge(*countdown, "left top");
    add(countdown);
}

void MainRender::clearStarTime()
{
    Common::superRaidStar = 0;
    if (Node* countdown = child("starTimeDown")) countdown->removeFromParent(true);
}
