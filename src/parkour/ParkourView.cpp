#include "parkour/ParkourView.h"

#include "data/Common.h"
#include "data/IncClass.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/assets/Pictures.h"
#include "kit/assets/SoundAction.h"
#include "kit/Visual.h"
#include "parkour/ParkourElement.h"
#include "stage/actors/HeroClipCache.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"

#include <cmath>
#include <fmt/format.h>
#include <numbers>

using std::numbers::pi;

enum Action { Stand = 1, Run = 2, Jump = 100 };

constexpr double kFrames = 60;                ///< speeds are in pixels for each sixtieth of a second
constexpr double kLongestFrame = 3 / kFrames; ///< a hitch must not end a run
constexpr double kJumpHeight = 200, kJumpsASecond = 1.2;

static const Frames& strip(const char* name) { return ParkourElementResource::getInstance().getMovieByName(name); }
static Ref<Texture> picture(const char* name)
{
    const Frames& frames = strip(name);
    return frames.empty() ? nullptr : frames.front();
}

ParkourView::ParkourView(ParkourDataModel& model)
    : _model(model), _consumes(make<Container>()), _roles(make<Container>()), _missiles(make<Container>())
{
    for (Container* layer : {_consumes.get(), _roles.get(), _missiles.get()}) add(layer);
    auto ground = make<Quad>(Common::screenWidth, Common::screenHeight, 0x000000); // takes the touches
    ground->setAlpha(0.001);
    add(ground);
    setTouchable(false);
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (event.touch(this, TouchPhase::Began)) jump();
    });
    using Model = ParkourDataModel;
    listen(&model, Model::INIT_PARKOUR_DATA, this, &ParkourView::addRole);
    listen(&model, Model::MISSILE_APPEAR, this, [this](Event& event) {
        _flying.push_back(ParkourElement::getElement(event.data));
        _missiles->add(_flying.back());
    });
    listen(&model, Model::THE_MONEY_CHANGED, this, [this] { initRaidMoney(_model.eatMoney()); });
    listen(&model, Model::THE_COUNT_DOWN_CHANGED, this, [this](Event& event) { initRaidTime(event.data.toInt()); });
    listen(&model, Model::THE_GAME_OVER, this, &ParkourView::gameOver);
    listen(&model, Model::THE_HERO_HP_CHANGED, this, [this](Event& event) { hurt(event.data.toInt()); });
    listen(&model, Model::THE_HERO_INVINCIBLE, this, [this](Event& event) { showBuff("super", event.data.toBool()); });
    listen(&model, Model::THE_HERO_SUCK_MONEY, this,
           [this](Event& event) { showBuff("havegoldeffect", event.data.toBool()); });
    listen(&model, Model::THE_GOODS_CHANGED, this, &ParkourView::showGoodsCounts);
}

void ParkourView::closeView()
{
    for (Elements* elements : {&_queue, &_shown, &_flying})
        for (const auto& element : std::exchange(*elements, {})) element->recycle();
    for (Container* layer : {_consumes.get(), _missiles.get()}) // what still explodes there
        for (int i = layer->count() - 1; i >= 0; --i)
            if (auto* element = dynamic_cast<ParkourElement*>(layer->childAt(i))) element->recycle();
    if (myHero) std::exchange(myHero, nullptr)->recycle();
    Common::gpuStage->mainRender->hideHitFont();
    removeFromParent(true);
}

// Before the run -----------------------------------------------------------------------------------------------------

/// The town has left his look where all actors have theirs.
void ParkourView::addRole()
{
    const Value& record = _model.myHeroData;
    int role = record["RoleId"].toInt();
    std::string look = fmt::format("{}_{}", role, record["FashionId"].toInt());
    auto stand = Common::gpuStage->roleRender->getHeroTexture(look, fmt::format("{}_1", role));
    if (stand.textures.empty()) return;
    myHero = HeroClipCache::getHeroMovie(stand.textures, Common::FpsWait);
    myHero->_actionType = Stand;
    myHero->_px = stand.px;
    myHero->_py = stand.py;
    myHero->_resName = look;
    myHero->_roleId = role;
    myHero->_id = record["Id"].toInt();
    myHero->_userId = record["UserId"].toInt();
    myHero->_roleSpeed = record["RoleSpeed"].toReal();
    myHero->_weight = record["Weight"].toInt();
    myHero->_isLeader = true;
    myHero->maxHp = record["MaxHp"].toInt();
    myHero->setNowHp(myHero->maxHp);
    myHero->move(Common::screenWidth / 3.0 - myHero->_px, myHero->groundY());
    _roles->add(myHero);
    gameClock().add(myHero);

    addGoods();
    if (Common::mainUIWin->_mainBox) Common::mainUIWin->_mainBox->setVisible(true);
    SoundAction::playSound("321go");
    Common::gpuStage->mainRender->loadRaidTip();
    countDown(3);
}

void ParkourView::addGoods()
{
    constexpr double kTop = 400, kApart = 150;
    double x = Common::screenWidth / 2.0 - kApart + 20;
    for (auto [name, goods] : {std::pair{"fly", ParkourDataModel::Shield}, {"magnets", ParkourDataModel::Magnet}}) {
        auto item = make<Image>(picture(name));
        item->setName("goods");
        item->move(x, kTop);
        listen(item.get(), TouchEvent::kType, this, [this, item = item.get(), goods = goods](TouchEvent& event) {
            event.stop(); // no jump
            if (event.touch(item, TouchPhase::Began)) _model.requestUseGoods(goods);
        });
        add(item);
        auto count = make<Label>(std::string(), TextFormat{.size = 22, .color = 0xFFFFFF});
        count->move(x + item->width() + 10, kTop + 24);
        count->setTouchable(false);
        add(count);
        _goodsNums[goods] = count;
        x += kApart;
    }
    showGoodsCounts();
}

void ParkourView::showGoodsCounts()
{
    const Value& record = _model.initParkourData;
    _goodsNums[ParkourDataModel::Shield]->setText("x" + record["ItemAegisNum"].toText());
    _goodsNums[ParkourDataModel::Magnet]->setText("x" + record["ItemMagnetNum"].toText());
}

/// With the "one" he runs.
void ParkourView::countDown(int number)
{
    constexpr const char* kNumbers[] = {"one", "two", "three"};
    auto image = make<Image>(picture(kNumbers[number - 1]));
    image->setPivot(image->width() / 2, image->height() / 2);
    image->move(Common::screenWidth / 2.0, Common::screenHeight / 2.0);
    image->setScale(2);
    image->setTouchable(false);
    add(image);
    tween(image.get(), 0.3)
        ->to(Prop::alpha, 0)
        ->to(Prop::scaleX, 1)
        ->to(Prop::scaleY, 1)
        ->onComplete([image = image.get()] { image->removeFromParent(true); });
    if (number == 1) return run();
    after(this, 1s, [=, this] { countDown(number - 1); });
}

void ParkourView::run()
{
    _model.requestStarting();
    setTouchable(true);
    myHero->changeAction(Run);
    _isRunning = true;
    listen(this, "enterFrame", this, &ParkourView::frame);
}

// Each frame ---------------------------------------------------------------------------------------------------------

void ParkourView::frame(Event& event)
{
    double time = std::min(event.data.toReal(), kLongestFrame), way = _model.speed() * kFrames * time;
    if (_isRunning) scroll(way);
    if (_isRunning) hitElements();
    if (_isRunning) push(way);
    if (_isRunning && _model.is(HERO_MAGNET)) suckMoney(way);
    if (_isRunning) Common::gpuStage->mainRender->spriteEnterFraem();
    flyMissiles(time);
    if (_angle >= 0) fly(time);
    placeBuffs();
}

void ParkourView::scroll(double way)
{
    _distance -= way;
    Common::gpuStage->mapRender->moveBg(_distance);
    _consumes->setX(_distance);
    if (_queue.empty()) appendElements();
    refreshElements();
}

/// A layout begins a little behind the one before, whose last element has just reached the screen's edge.
void ParkourView::appendElements()
{
    constexpr double kGap = 100;
    double start = _roadEnd + kGap;
    for (const Value& row : _model.requestNextRound()) {
        if (row["BuildSortId"].toInt() == ParkourElement::Missile) continue;
        row.set("X", row["X"].toReal() + start);
        _roadEnd = std::max(_roadEnd, row["X"].toReal());
        _queue.push_back(ParkourElement::getElement(row));
    }
}

void ParkourView::refreshElements()
{
    std::erase_if(_queue, [&](const Ref<ParkourElement>& element) {
        if (element->x() >= -_distance + Common::screenWidth) return false;
        _consumes->add(element);
        _shown.push_back(element);
        return true;
    });
    std::erase_if(_shown, [&](const Ref<ParkourElement>& element) {
        if (element->x() + element->width() >= -_distance) return false;
        element->recycle();
        return true;
    });
}

void ParkourView::hitElements()
{
    Rect hero = myHero->bounds(this);
    hero = {hero.x + hero.width / 5, hero.y, hero.width * 3 / 5, hero.height};
    Elements hits;
    _model.heroStatus &= ~HERO_OBSTRUCT;
    for (const Elements& elements : {_shown, _flying})
        for (const auto& element : elements) {
            Rect box = element->hitBox();
            if (element->kind() != ParkourElement::Missile) box.x += _distance;
            if (!box.intersects(hero)) continue;
            if (element->kind() == ParkourElement::Wall) _model.heroStatus |= HERO_OBSTRUCT;
            if (!element->isHit) hits.push_back(element);
        }
    for (const auto& element : hits) hit(*element);
}

void ParkourView::hit(ParkourElement& element)
{
    element.isHit = true;
    int kind = element.kind(), harm = element.elementData["Res_Harm"].toInt();
    if (kind == ParkourElement::Wall) return;
    std::erase(_shown, &element);
    std::erase(_flying, &element);
    if (kind == ParkourElement::Coin) {
        element.recycle();
        return _model.requestAddMoney();
    }
    element.bomMovie();
    _model.requestSubHeroHP(harm);
}

/// A wall takes him along; free of it he comes back to his place at half the speed.
void ParkourView::push(double way)
{
    if (_model.is(HERO_OBSTRUCT) && !_model.is(HERO_INVINCIBLE)) {
        _roles->setX(_roles->x() - way);
        Rect hero = myHero->bounds(this);
        if (hero.x + hero.width < 0) return _model.requestGameOver();
    } else {
        _returns = true;
    }
    if (!_returns) return;
    _roles->setX(std::min(0.0, _roles->x() + way / 2));
    _returns = _roles->x() < 0;
}

void ParkourView::suckMoney(double way)
{
    constexpr double kReach = 300, kPull = 50;
    Rect hero = myHero->bounds(_consumes);
    for (const auto& element : _shown) {
        double dx = hero.x - element->x(), dy = hero.y - element->y(), distance = std::hypot(dx, dy);
        if (element->kind() != ParkourElement::Coin || distance > kReach || distance == 0) continue;
        double step = std::min((kReach - distance) / kPull * way, distance); // not past him
        element->move(element->x() + dx / distance * step, element->y() + dy / distance * step);
    }
}

/// Also after the end, until they have left the screen.
void ParkourView::flyMissiles(double time)
{
    std::erase_if(_flying, [&](const Ref<ParkourElement>& missile) {
        missile->setX(missile->x() - missile->elementData["speed"].toReal() * time * kFrames);
        if (missile->x() >= 0) return false;
        missile->recycle();
        return true;
    });
}

// The jump -----------------------------------------------------------------------------------------------------------

void ParkourView::jump()
{
    if (!myHero || _angle >= 0 || !_model.is(HERO_RUN)) return;
    _angle = 0;
    myHero->changeAction(Jump);
}

void ParkourView::fly(double time)
{
    _angle += pi * time * kJumpsASecond;
    if (_angle > pi) {
        _angle = -1;
        myHero->changeAction(_model.is(HERO_RUN) ? Run : Stand);
        myHero->setY(myHero->groundY());
        return;
    }
    int frame = _angle <= pi / 2 ? 0 : int(std::ceil((_angle - pi / 2) / (pi / 6)));
    if (myHero->currentFrame() != frame) myHero->playFrame(frame);
    myHero->setY(myHero->groundY() - std::sin(_angle) * kJumpHeight);
}

// What the model tells -----------------------------------------------------------------------------------------------

void ParkourView::showBuff(const char* name, bool isAdd)
{
    Ref<Clip>& buff = _buffs[name];
    if (isAdd == bool(buff)) return;
    if (!isAdd) return std::exchange(buff, nullptr)->removeFromParent(true);
    buff = playClip(_roles, strip(name), {}, {.pivot = ClipStyle::Own, .loop = true});
    buff->setTouchable(false);
    placeBuffs();
}

void ParkourView::placeBuffs()
{
    for (const auto& [name, buff] : _buffs)
        if (buff)
            buff->move(myHero->x() + myHero->_px - buff->width() / 2,
                       myHero->y() + myHero->_py / 2.0 - buff->height() / 2);
}

static Ref<Container> addBox(Container& view, const char* background, double x)
{
    auto box = make<Container>();
    box->setTouchable(false);
    box->move(x, Common::screenHeight / 5.0);
    box->add(make<Image>(commonPicture(background)));
    view.add(box);
    return box;
}

void ParkourView::initRaidTime(int seconds)
{
    if (!_time) {
        _time =
            make<Label>(std::string(), TextFormat{.size = 18, .color = 0xFFFFFF, .bold = true, .align = Align::Center});
        _time->setWidth(250);
        _time->move(-10, 30);
        addBox(*this, "clockBg", 0)->add(_time);
    }
    _time->setText(IncClass::converSecondToMinString(seconds));
}

void ParkourView::initRaidMoney(int num)
{
    constexpr double kFromTheRight = 150;
    if (!_money) {
        _money = make<QuadBatch>();
        _money->move(50, 9);
        addBox(*this, "getgold", Common::screenWidth - kFromTheRight)->add(_money);
    }
    IncClass::changeImgNum(num, _money, "goldfont");
}

void ParkourView::hurt(int hpLeft)
{
    int harm = myHero->nowHp() - hpLeft;
    myHero->setNowHp(hpLeft);
    Common::gpuStage->roleRender->setX(0);
    Common::gpuStage->mainRender->loadHitLab(myHero->x() + _roles->x(), myHero->y(), harm, 1);
}

/// May come more than once. In the air he lands first.
void ParkourView::gameOver()
{
    if (_angle < 0) myHero->changeAction(Stand);
    _isRunning = false;
    Common::gpuStage->mainRender->hideHitFont();
    Common::raceGameMoney = _model.eatMoney();
    if (!Common::battleReportWin) Common::gameMain->openBattleReportWindow(1, 0, false, false);
}
