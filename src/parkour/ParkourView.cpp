/*
 * Draws the run and turns touches into jumps and item requests. The record's event leads through
 * addRole and makeRole to the countdown, at whose end run starts the model and the frame listener.
 * In each frame the road is calculated first; then background, element pictures, hero and buffs
 * are placed from its results. Changes of money, time, health and items come as events of the
 * model instead. closeView gives the pooled pictures and the hero back.
 */
#include "parkour/ParkourView.h"

#include "battle/report/BattleReport.h"
#include "data/Common.h"
#include "data/Format.h"
#include "hud/MainUIWin.h"
#include "kit/assets/GameTexture.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/SoundAction.h"
#include "kit/Edges.h"
#include "kit/Visual.h"
#include "parkour/ParkourElement.h"
#include "parkour/ParkourElementResource.h"
#include "parkour/ParkourRoad.h"
#include "platform/app/App.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClipCache.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "stage/NumSprite.h"
#include "stage/RoleRender.h"

#include <cmath>
#include <fmt/format.h>
#include <numbers>

using std::numbers::pi;

enum Action { Stand = 1, Run = 2, Jump = 100 };

static const Frames& strip(const char* name) { return ParkourElementResource::getInstance().getMovieByName(name); }
static Ref<Texture> picture(const char* name)
{
    const Frames& frames = strip(name);
    return frames.empty() ? nullptr : frames.front();
}

ParkourView::ParkourView(ParkourDataModel& model)
    : road(make<ParkourRoad>(model)), _model(model), _consumes(make<Container>()), _roles(make<Container>()),
      _missiles(make<Container>())
{
    // The order is the depth: the hero stands before the coins and walls, and missiles fly before
    // him. The ground lies above all three, while the item buttons are added later and so stay
    // above the ground.
    for (Container* layer : {_consumes.get(), _roles.get(), _missiles.get()}) add(layer);
    auto ground = make<Quad>(Common::screenWidth, Common::screenHeight, 0x000000); // catches the touches
    ground->setAlpha(0.001);
    add(ground);
    // No touch counts until run switches this on, as the hero doesn't exist yet.
    setTouchable(false);
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (event.touch(this, TouchPhase::Began)) jump();
    });
    // Has to be set before the road advances: an element that comes into view without it would
    // take part in collisions but have no picture.
    road->onShown = [this](RoadElement* element) {
        _elements.push_back(ParkourElement::getElement(element));
        (element->kind == RoadElement::Missile ? _missiles : _consumes)->add(_elements.back());
    };
    using Model = ParkourDataModel;
    listen(&model, Model::INIT_PARKOUR_DATA, this, &ParkourView::addRole);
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
    _elements.clear();
    // Exploding pictures have already left _elements, so the layers are searched instead.
    // Backwards, because recycle takes each picture out of its layer and would shift the ones
    // behind it.
    for (Container* layer : {_consumes.get(), _missiles.get()}) // also what still explodes there
        for (int i = layer->count() - 1; i >= 0; --i)
            if (auto* element = dynamic_cast<ParkourElement*>(layer->childAt(i))) element->recycle();
    NumSprite::clearAllNumSprite();
    if (myHero) std::exchange(myHero, nullptr)->recycle();
    Common::gpuStage->mainRender->hideHitFont();
    removeFromParent(true);
}

// Before the run -----------------------------------------------------------------------------------------------------

/// His pictures are still loaded from the town, unless the server lets him run in another outfit.
void ParkourView::addRole()
{
    const Value& record = _model.myHeroData;
    std::string look = fmt::format("{}_{}", record["RoleId"].toInt(), record["FashionId"].toInt());
    // With RoleId 3 and FashionId 12 the look is "3_12". If its atlas is there already, the hero
    // is made at once, without a load.
    if (actorAtlas(look)) return makeRole(look);
    loadTexture(this, "image/player/" + look, [=, this](GameTexture* atlas) {
        if (atlas->isReady) Common::gpuStage->roleRender->_resTextureContainer[look] = atlas;
        // Called after a failed load too: makeRole then finds no textures and reports the failure,
        // so that the scene doesn't have to wait for its timeout.
        makeRole(look);
    });
}

void ParkourView::makeRole(const std::string& look)
{
    const Value& record = _model.myHeroData;
    int role = record["RoleId"].toInt();
    auto stand = Common::gpuStage->roleRender->getHeroTexture(look, fmt::format("{}_1", role));
    // A load that was started twice ends here twice; the second hero would replace the first one
    // and start another countdown.
    if (myHero) return;
    // The scene listens for this event and leaves the run.
    if (stand.textures.empty()) return dispatch("failed");
    myHero = HeroClipCache::getHeroMovie(stand.textures, Common::FpsWait);
    // Has to agree with the "_1" in the texture name above, which is the standing action.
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
    // Starts full, like the model's NowHp. Both must begin equal, because hurt takes the harm from
    // their difference.
    myHero->setNowHp(myHero->maxHp);
    myHero->maxMp = record["MaxMp"].toInt();
    myHero->setNowMp(myHero->maxMp);
    Common::mainUIWin->changeHpMp();
    // His foot stands at a third of the width, the same point that ParkourRoad::heroBounds uses
    // for the collisions.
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
    // On a screen 1000 wide the shield lies at 370 and the magnet at 520.
    double x = Common::screenWidth / 2.0 - kApart + 20;
    for (auto [name, goods] : {std::pair{"fly", GoodsId::Shield}, {"magnets", GoodsId::Magnet}}) {
        auto item = make<Image>(picture(name));
        item->setName("goods");
        item->move(x, kTop);
        listen(item.get(), TouchEvent::kType, this, [this, item = item.get(), goods = goods](TouchEvent& event) {
            event.stop(); // no jump
            if (event.touch(item, TouchPhase::Began)) _model.requestUseGoods(goods);
        });
        moveToEdge(*item, "bottom");
        add(item);
        auto count = make<Label>(std::string(), TextFormat{.size = 22, .color = 0xFFFFFF});
        count->move(x + item->width() + 10, kTop + 24);
        moveToEdge(*count, "bottom");
        count->setTouchable(false);
        count->setOutline(2, 0x1F2A4A);
        add(count);
        // Both labels have to be stored before showGoodsCounts runs, since it uses them unchecked.
        _goodsNums[goods] = count;
        x += kApart;
    }
    showGoodsCounts();
}

void ParkourView::showGoodsCounts()
{
    const Value& record = _model.initParkourData;
    _goodsNums[GoodsId::Shield]->setText("x" + record["ItemAegisNum"].toText());
    _goodsNums[GoodsId::Magnet]->setText("x" + record["ItemMagnetNum"].toText());
}

/// Counts down. The run begins with the "one".
void ParkourView::countDown(int number)
{
    constexpr const char* kNumbers[] = {"one", "two", "three"};
    // The number must be from 1 to 3, as it picks the name directly: 3 takes index 2, "three".
    auto image = make<Image>(picture(kNumbers[number - 1]));
    image->setPivot(image->width() / 2, image->height() / 2);
    image->move(Common::screenWidth / 2.0, Common::screenHeight / 2.0);
    image->setScale(2);
    image->setTouchable(false);
    Common::gpuStage->mainRender->add(image); // over the banner
    tween(image.get(), 0.3)
        ->to(Prop::alpha, 0)
        ->to(Prop::scaleX, 1)
        ->to(Prop::scaleY, 1)
        ->onComplete([image = image.get()] { image->removeFromParent(true); });
    // The run begins together with this picture and not after it, so two seconds pass between
    // "three" and the start.
    if (number == 1) return run();
    after(this, 1s, [=, this] { countDown(number - 1); });
}

void ParkourView::run()
{
    // First of all, because it sets HERO_RUN: without that flag the road neither scrolls nor
    // allows a jump.
    _model.requestStarting();
    setTouchable(true);
    myHero->changeAction(Run);
    listen(this, "enterFrame", this, &ParkourView::frame);
}

// Each frame ---------------------------------------------------------------------------------------------------------

void ParkourView::jump()
{
    if (road->jump()) myHero->changeAction(Jump);
}

void ParkourView::frame(Event& event)
{
    // The model's tick makes the same check, so road and clock stop together.
    if (!App::instance().active()) return;
    // Taken anew in each frame before the road is calculated, because his size and foot point
    // change with the animation and the collisions depend on them.
    road->heroPicture = {-double(myHero->_px), -double(myHero->_py), myHero->width(), myHero->height()};
    road->advance(event.data.toReal());
    Common::gpuStage->mapRender->moveBg(road->distance());
    // The layer carries the whole shift of the road, so a coin or wall can stay at its road place.
    // Missiles have a layer of their own that doesn't move.
    _consumes->setX(road->distance());
    // follow returns false once a picture is recycled or explodes, and either way it needs no more
    // placing.
    std::erase_if(_elements, [](const Ref<ParkourElement>& element) { return !element->follow(); });
    showHero();
    // After showHero, because the buffs take their place from the hero's new position.
    placeBuffs();
    if (_model.is(HERO_RUN)) Common::gpuStage->mainRender->spriteEnterFraem();
}

void ParkourView::showHero()
{
    // The push moves the layer and not the hero, so his own x stays the same and the buffs beside
    // him move along.
    _roles->setX(road->pushed());
    if (road->isJumping()) {
        // Frame 0 lasts for the whole rise. The fall goes through 1, 2 and 3, each for a sixth of
        // pi: an angle of 0.6 pi gives 0.6, rounded up to 1.
        int frame = std::max(0, int(std::ceil((road->angle() - pi / 2) / (pi / 6))));
        if (myHero->currentFrame() != frame) myHero->playFrame(frame);
    } else if (myHero->_actionType == Jump) {
        // He has just landed. If the run ended while he was in the air, this is where he comes to
        // a stand.
        myHero->changeAction(_model.is(HERO_RUN) ? Run : Stand);
    }
    myHero->setY(myHero->groundY() - road->height());
}

// Events of the model ------------------------------------------------------------------------------------------------

void ParkourView::showBuff(const char* name, bool isAdd)
{
    Ref<Clip>& buff = _buffs[name];
    // An event may repeat the present state, as when a shield renews a running magnet; the clip
    // then simply plays on.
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

static Ref<Container> addBox(Container& view, const char* background, double x, const char* edge)
{
    auto box = make<Container>();
    box->setTouchable(false);
    box->move(x, Common::screenHeight / 5.0);
    moveToEdge(*box, edge);
    box->add(make<Image>(commonPicture(background)));
    view.add(box);
    return box;
}

void ParkourView::initRaidTime(int seconds)
{
    // The box is built by the first event, which requestStarting sends, so the clock appears when
    // the run begins.
    if (!_time) {
        _time =
            make<Label>(std::string(), TextFormat{.size = 18, .color = 0xFFFFFF, .bold = true, .align = Align::Center});
        _time->setWidth(250);
        _time->move(-10, 30);
        addBox(*this, "clockBg", 0, "left top")->add(_time);
    }
    _time->setText(converSecondToMinString(seconds));
}

void ParkourView::initRaidMoney(int num)
{
    constexpr double kFromTheRight = 150;
    // Built with the first coin; until then no money box is shown.
    if (!_money) {
        _money = make<QuadBatch>();
        _money->move(50, 9);
        addBox(*this, "getgold", Common::screenWidth - kFromTheRight, "right top")->add(_money);
    }
    changeImgNum(num, _money, "goldfont");
}

void ParkourView::hurt(int hpLeft)
{
    // Read before the new value is set: from 500 to 420 the label shows 80.
    int harm = myHero->nowHp() - hpLeft;
    myHero->setNowHp(hpLeft);
    Common::mainUIWin->changeHpMp();
    Common::gpuStage->roleRender->setX(0);
    // His x lies within the layer, so the layer's shift has to be added to put the number over a
    // pushed hero.
    Common::gpuStage->mainRender->loadHitLab(myHero->x() + _roles->x(), myHero->y(), harm, 1);
}

/// May be called more than once. A hero in the air lands first.
void ParkourView::gameOver()
{
    // In the air the jump's picture stays until showHero sees him land.
    if (!road->isJumping()) myHero->changeAction(Stand);
    NumSprite::clearAllNumSprite(); // nothing moves them any more
    Common::raceGameMoney = _model.eatMoney();
    // Two bombs hit in one frame can both report the end; the check keeps a second report from
    // opening.
    if (!Common::battleReportWin) openBattleReportWindow(1, 0, false, false);
}
