/*
 * Plays the effects, numbers, banners and backgrounds of a running scene and checks them by
 * position, parent and count. A case calls the scene through root() or Common, lets files arrive
 * with settle() and seconds pass with step(), and then looks at the children of the layer
 * concerned. Children are often found by index, so the order in which a layer adds them matters
 * here. Where things have to vanish again, the children are counted before the call and compared
 * afterwards, since the scene isn't empty at the start.
 */
#include "battle/view/BossHpEffect.h"
#include "battle/view/EffectImage.h"
#include "city/TalkTip.h"
#include "data/Common.h"
#include "engine/EngineTest.h"
#include "hud/JoyStick.h"
#include "kit/assets/TextureCache.h"
#include "kit/BaseUI.h"
#include "kit/MaskSprite.h"
#include "platform/io/Xml.h"
#include "stage/ItemMovie.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"
#include "windows/heroes/skill/Skill.h"

using Scene = SceneTest;

// Replaces the scene's list of backgrounds, so it has to be called before loadBg() looks for a
// name.
static void describeBackgrounds(const char* rows) { Common::xmlBg = Xml::parse(rows)->children(); }

TEST_F(Scene, startsWithItsLayersInOrderAndItsEffectsCutIntoFrames)
{
    GpuStage* stage = Common::gpuStage;
    EXPECT_EQ(root()->childAt(0), stage->mapRender.get());
    EXPECT_EQ(root()->childAt(1), stage->roleRender.get());
    EXPECT_EQ(root()->childAt(2), stage->blockRender.get());
    EXPECT_EQ(root()->childAt(3), root()->_movieSprite);
    // Counts the entries that are really cut, so that a list without such entries can't pass
    // unnoticed.
    int strips = 0;
    for (const Xml& entry : Common::xmlEffect.children()) {
        int count = entry.integer("f");
        const Frames& frames = root()->selectEffectByName(entry.attribute("name"));
        // An entry with a single frame gives an empty list. One with f = 4 and w = 200 gives four
        // frames, 50 wide and side by side.
        ASSERT_EQ(frames.size(), count > 1 ? size_t(count) : 0u) << entry.attribute("name");
        if (count < 2) continue;
        ++strips;
        EXPECT_EQ(frames[1]->width(), entry.integer("w") / count);
        EXPECT_EQ(frames[1]->rect().x, entry.integer("x") + entry.integer("w") / count);
    }
    EXPECT_GT(strips, 0);
    EXPECT_FALSE(root()->selectCommonByName("no such picture"));

    // 16:9 and 4:3 devices show the full width, wider ones the full height.
    EXPECT_NEAR(GpuStage::viewPort(1920, 1080).y, 0.42, 0.01);
    // The stage is 854 by 480. At a height of 1024 it is 1024 * 854 / 480 = 1821.87 wide, which
    // leaves (2048 - 1821.87) / 2 = 113.07 on either side.
    EXPECT_NEAR(GpuStage::viewPort(2048, 1024).x, 113.07, 0.01);
    EXPECT_EQ(GpuStage::viewPort(2048, 1024).y, 0);
    // The width decides here: 1024 * 480 / 854 = 575.55.
    EXPECT_NEAR(GpuStage::viewPort(1024, 768).height, 575.55, 0.01);
}

TEST_F(Scene, backgroundLayersScrollAtDifferentSpeeds)
{
    // Rows with lay 1 and 3 go to _mapBg1 and _mapBg3, the one with lay 4 to the block layer. The
    // row with _mc is an animation, whose 20 px are cut into 3 frames of 6 whole px.
    describeBackgrounds("<ico><info name='wood' lay='3' x='0' y='0' w='64' h='8' py='5'/>"
                        "<info name='wood' lay='1' x='0' y='8' w='40' h='8'/>"
                        "<info name='wood' lay='4' x='0' y='16' w='50' h='8'/>"
                        "<info name='wood_mc' f='3' x='0' y='24' w='20' h='8' mpx='30' mpy='7'/>"
                        "<info name='late' lay='3' x='0' y='0' w='64' h='8'/></ico>");
    texture("storage/RES_UPDATE/image/bg/wood.ktx", 0x00FF00, 64, 32);
    texture("storage/RES_UPDATE/image/bg/late.ktx", 0x00FF00, 64, 32);
    MapRender* map = Common::gpuStage->mapRender;
    BlockRender* block = Common::gpuStage->blockRender;

    map->loadBg("late");
    map->loadBg("wood", 1); // replaces the first one, which arrives too late
    settle();
    ASSERT_EQ(map->_mapBg3->count(), 2);
    Node* ground = map->_mapBg3->childAt(0);
    // Mirrored, so the picture is drawn leftwards from its right edge at 64; py moves it down by
    // 5.
    EXPECT_EQ(ground->scaleX(), -1);
    EXPECT_EQ(ground->x(), 64);
    EXPECT_EQ(ground->y(), 5);
    EXPECT_EQ(map->_mapBg3->childAt(1)->x(), 39.5);
    EXPECT_EQ(map->_mapBg3->childAt(1)->width(), 6);
    ASSERT_EQ(block->count(), 2);
    EXPECT_EQ(block->childAt(1)->x(), 50);
    // 480 - 8 would rest the strip on the lower edge of the stage; it lies 15 px deeper.
    EXPECT_EQ(block->y(), 480 - 8 + 15);
    map->loadBg("wood", 1);
    EXPECT_EQ(map->_mapBg3->childAt(0), ground) << "the same one is not loaded again";
    map->clearBg();
    map->loadBg("wood", 1);
    settle();
    EXPECT_EQ(map->_mapBg3->count(), 2) << "unless it was cleared away";

    // The layers follow at 0.1, 0.2, 1 and 1.4 times this distance, from far to near. Goods and
    // actors both move at 1, so they keep their places on the ground.
    root()->setMapRoleX(-1000);
    EXPECT_EQ(map->_mapBg1->x(), -100);
    EXPECT_EQ(map->_mapBg2->x(), -200);
    EXPECT_EQ(map->_goodsContainer->x(), -1000);
    EXPECT_EQ(block->x(), -1400);
    EXPECT_EQ(Common::gpuStage->roleRender->x(), -1000);
    Point goods{1500, 300};
    EXPECT_EQ(map->getScreenPointByMap(goods), (Point{500, 300}));
}

TEST_F(Scene, backgroundsAreBuiltFromTheirTiles)
{
    // At 32 px a tile the picture has two columns and two rows, so '#.+#' reads '#.' above '+#'.
    // The dot is the clear tile: at the top right, or at the top left when mirrored.
    describeBackgrounds("<ico><info name='wall' lay='1' x='0' y='0' w='64' h='64'/>"
                        "<info name='wall' lay='3' x='0' y='0' w='64' h='64' tiles='#.+#'/></ico>");
    texture("storage/RES_UPDATE/image/bg/wall.ktx", 0xFFFFFF, 64, 64);
    MapRender* map = Common::gpuStage->mapRender;
    for (int mirrored : {0, 1}) {
        map->loadBg("wall", mirrored);
        settle();
        // The picture is white, so tinting is enough to tell the layers apart: red behind, green
        // in front.
        dynamic_cast<Image*>(map->_mapBg1->childAt(0))->setColor(0xFF0000);
        dynamic_cast<Image*>(map->_mapBg3->childAt(0))->setColor(0x00FF00);
        auto picture = Screen::instance().picture();
        auto at = [&](int column, int row) {
            Point middle = map->toScreen({column * 32 + 16.0, row * 32 + 16.0});
            return picture->pixel(int(middle.x), int(middle.y)) & 0xFFFFFF;
        };
        EXPECT_EQ(at(mirrored, 0), 0x00FF00u);
        EXPECT_EQ(at(1 - mirrored, 0), 0xFF0000u) << "what is behind a clear tile";
        for (int column : {0, 1}) EXPECT_EQ(at(column, 1), 0x00FF00u);
        EXPECT_EQ(at(mirrored + 2, 0), 0x00FF00u) << "the background repeats";
    }
    map->clearBg();
}

TEST_F(Scene, endlessBackgroundsReuseTheirPages)
{
    std::string rows = "<ico>";
    for (const char* page : {"1", "2", "3"}) {
        rows += std::string("<info name='run1' lay='3' x='0' y='0' w='1000' h='4' index='") + page + "'/>";
        texture(std::string("storage/RES_UPDATE/image/bg/run0") + page + ".ktx", 0x00FF00, 1000, 4);
    }
    describeBackgrounds((rows + "</ico>").c_str());
    MapRender* map = Common::gpuStage->mapRender;
    int complete = 0;
    listen(map, MapRender::LOAD_MAP_COMPLETE, map, [&] { ++complete; });
    map->loadBg("run", 0, MapRender::MODE_CONTINUE);
    settle();
    EXPECT_EQ(complete, 1);
    auto pages = [&] {
        std::vector<double> x;
        for (int i = 0; i < 3; ++i) x.push_back(map->_mapBg3->childAt(i)->x());
        return x;
    };
    // Pages of 1000 px start 999 apart. One that is moved lands 998 from its neighbour: 1998 + 998
    // = 2996 behind the third, and 999 - 998 = 1 on the way back. At -1000 the first page still
    // touches the left edge and stays.
    const struct {
        double camera;
        std::vector<double> pages;
    } steps[] = {
        {-1000, {0, 999, 1998}},
        {-1001, {2996, 999, 1998}}, // the first page has left the screen and moves behind the third
        {-1999, {2996, 999, 1998}},
        {-1900, {1, 999, 1998}}, // and comes back
    };
    // Each step starts from the places that the one before has left, so their order matters: -1900
    // brings the page back only because -1001 had moved it.
    for (const auto& [camera, expected] : steps) {
        map->moveBg(camera);
        EXPECT_EQ(pages(), expected) << camera;
    }
}

TEST_F(Scene, eachComboLevelIsPraisedOnce)
{
    const struct {
        int count;
        const char* label;
    } hits[] = {{1, ""},       {29, ""},       {30, "nice"}, {49, ""},           {50, "cool"},     {89, ""},
                {90, "great"}, {150, "crazy"}, {229, ""},    {230, "excellent"}, {330, "amazing"}, {331, ""}};
    const int silent = root()->count();
    for (const auto& [count, label] : hits) {
        // A praise that is replaced doesn't vanish at once, so the count is taken anew for each
        // hit instead of being compared with silent.
        int before = root()->count();
        root()->loadHitLab(854, 100, count, NumSprite::Combo);
        ASSERT_EQ(root()->count(), before + (*label ? 1 : 0)) << count;
        if (*label) EXPECT_EQ(root()->childAt(before)->name(), label);
    }
    step(3);
    EXPECT_EQ(root()->count(), silent + 1) << "the highest praise stays until the next combo";
    // A combo that begins again at 1 takes the last praise away.
    root()->loadHitLab(854, 100, 1, NumSprite::Combo);
    EXPECT_EQ(root()->count(), silent);
    root()->loadHitLab(854, 100, 30, NumSprite::Combo);
    root()->hideHitFont();
    EXPECT_EQ(root()->count(), silent) << "the praise makes room for the arrow";
}

TEST_F(Scene, damageNumbersRiseAndAreReused)
{
    Container* layer = Common::gpuStage->roleRender->_harmSprire;
    root()->loadHitLab(100, 300, 567, NumSprite::Damage);
    root()->loadHitLab(100, 300, 12, NumSprite::Critical);
    root()->loadHitLab(100, 300, 8, NumSprite::Green);
    auto* number = dynamic_cast<NumSprite*>(layer->childAt(0));
    EXPECT_EQ(number->pictureCount(), 3);
    // After 26 frames the damage number has left its layer although it isn't fully transparent
    // yet. Five more frames are enough for the other two kinds.
    for (int i = 0; i < 26; ++i) root()->spriteEnterFraem();
    EXPECT_NEAR(number->y(), 258.4, 0.1);
    EXPECT_NEAR(number->alpha(), 0.45, 1e-9);
    EXPECT_FALSE(number->parent());
    for (int i = 0; i < 5; ++i) root()->spriteEnterFraem();
    EXPECT_EQ(layer->count(), 0);

    root()->loadHitLab(100, 300, 4, NumSprite::Damage);
    // The same object comes back, with its three digits replaced by one.
    EXPECT_EQ(layer->childAt(0), number);
    EXPECT_EQ(number->pictureCount(), 1);
    NumSprite::clearAllNumSprite();
    EXPECT_EQ(layer->count(), 0);
    root()->spriteEnterFraem();
}

TEST_F(Scene, newThingsFlyToTheirPlaces)
{
    effect(kOverride, "getrole1", 2);
    int children = root()->count();
    std::string log;
    // With nothing to show, neither callback is called.
    root()->playNewMovie(
        Value::list(), [&] { log += "start "; }, [&] { log += "end "; });
    EXPECT_EQ(log, "");

    auto item = [](const char* name, double x) {
        return Value::record({{"Name", name}, {"IsSkill", true}, {"pos", Value::record({{"x", x}, {"y", 10.0}})}});
    };
    root()->playNewMovie(
        Value::list({item("a", 100), item("b", 700)}), [&] { log += "start "; }, [&] { log += "end "; });
    EXPECT_EQ(log, "start ");
    step(0.5);
    EXPECT_TRUE(root()->hitTest({10, 10})) << "nothing below takes touches meanwhile";
    Node* first = find("a");
    Node* last = find("b");
    double from = first->x();
    step(1.5);
    EXPECT_GT(last->x(), from) << "the last one flies first";
    EXPECT_EQ(first->x(), from);
    step(2);
    EXPECT_EQ(log, "start end ");
    EXPECT_FALSE(root()->hitTest({10, 10}));
    EXPECT_EQ(root()->count(), children);
    EXPECT_FALSE(EffectTexture::hasResource("getrole1"));
}

TEST_F(Scene, celebrationsEndEvenWithoutTheirEffects)
{
    // Text that is no XML stands for an effect that can't be loaded. The three calls with a
    // callback still have to end, and whatever was added has to go, which is why the children are
    // counted.
    text(std::string(kOverride) + "/xml/effect/getrole1.xml", "no description");
    text(std::string(kOverride) + "/xml/effect/getrole2.xml", "no description");
    int children = root()->count(), calls = 0;
    auto call = [&] { ++calls; };
    root()->playEffectByName("getrole1", call);
    root()->playNewMovie(Value::list({Value::record({{"Pic", "skill1_15"}})}), {}, call);
    root()->playNewHeroMovie(3, {}, call);
    root()->showUpEffect(MainRender::UpSkill, 427, 240);
    step(4);
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(root()->count(), children);
}

TEST_F(Scene, starsRunOutOneAfterTheOther)
{
    // The arguments are the seconds for one, two and three stars, and the last one runs first:
    // three stars for 1 s instead of 0, two for 2 s, one for 3 s.
    root()->starTimeDown(3, 2, 0); // even a star without time lasts one second
    const int stars[] = {3, 2, 2, 1, 1, 1, 0, 0};
    // Each look then falls in the middle of a second and not on a change.
    step(0.5);
    for (int expected : stars) {
        EXPECT_EQ(Common::superRaidStar, expected);
        step(1);
    }
    EXPECT_TRUE(root()->child("starTimeDown"));
    root()->clearStarTime();
    EXPECT_FALSE(root()->child("starTimeDown"));
}

TEST_F(Scene, theLastBannerFreesTheAtlas)
{
    texture(std::string(kOverride) + "/image/ui/tipframe.ktx");
    texture(std::string(kOverride) + "/image/ui/city2.ktx");
    int children = root()->count();
    ++_alive; // the object that keeps the atlas is never freed
    root()->loadRaidTip();
    step(1);
    root()->loadRaidTip();
    auto* banner = dynamic_cast<Image*>(root()->childAt(children));
    // This reference keeps the object alive, so that it can still be asked after its release.
    Ref<GpuTexture> atlas = banner->texture()->base();
    // The banners started at 0 and 1 s. At 4.5 s the first has gone and the second is 3.5 s old;
    // at 5.5 s both have gone.
    step(3.5);
    EXPECT_EQ(root()->count(), children + 1);
    EXPECT_FALSE(atlas->released()) << "the second one still shows it";
    step(1);
    EXPECT_TRUE(atlas->released());

    int levelUps = 0;
    root()->roleLevelUp([&] { ++levelUps; });
    // A level-up that comes while another is shown is dropped together with its callback;
    // otherwise levelUps would reach 11.
    root()->roleLevelUp([&] { levelUps += 10; });
    EXPECT_TRUE(root()->getContainer());
    step(3);
    EXPECT_EQ(levelUps, 1);
    EXPECT_FALSE(root()->getContainer());
}

TEST_F(Scene, aNumberCanHaveALeadingZero)
{
    // The digits used here are equally wide, so the width tells how many there are. The flag fills
    // up to two digits and adds nothing to 57.
    double digit = commonPicture("atkPointUp7")->width();
    EXPECT_EQ(root()->getNumber(7, "atkPointUp")->width(), digit);
    EXPECT_EQ(root()->getNumber(7, "atkPointUp", true)->width(), 2 * digit);
    EXPECT_EQ(root()->getNumber(57, "atkPointUp", true)->width(), 2 * digit);
}

TEST_F(Scene, theStickFollowsTheFinger)
{
    // Half the holder, 50 px, is the full deflection: 30 gives 0.6 and 80 is cut to 1. Sideways
    // only x counts. In all directions (40, 40) is 56.6 long, so it is cut to a length of 1, which
    // is 0.707 each way.
    auto holder = GpuTexture::fromBitmap(*make<Bitmap>(100, 100))->picture();
    auto picture = GpuTexture::fromBitmap(*make<Bitmap>(20, 20))->picture();
    auto stick = make<JoyStick>(holder, picture);
    const struct {
        bool sideways;
        Point moved;
        double x, y;
    } cases[] = {{true, {30, 0}, 0.6, 0},
                 {true, {80, 0}, 1, 0},
                 {true, {-80, 5}, -1, 0},
                 {true, {40, 40}, 0.8, 0},
                 {false, {40, 40}, M_SQRT1_2, M_SQRT1_2},
                 {false, {0, -25}, 0, -0.5}};
    for (const auto& [sideways, moved, x, y] : cases) {
        stick->isAllDir = sideways;
        // The first touch sets the centre from which the distance is measured. The stick counts as
        // touched only once the finger has moved.
        Touch touch{.phase = TouchPhase::Began, .point = {300, 200}};
        stick->move(touch);
        EXPECT_FALSE(stick->touched());
        touch.phase = TouchPhase::Moved;
        touch.point = {300 + moved.x, 200 + moved.y};
        stick->move(touch);
        EXPECT_NEAR(stick->velocityX, x, 1e-9);
        EXPECT_NEAR(stick->velocityY, y, 1e-9);
        EXPECT_TRUE(stick->touched());
        touch.phase = TouchPhase::Ended;
        stick->move(touch);
        EXPECT_EQ(stick->velocityX, 0);
        EXPECT_FALSE(stick->touched());
    }
}

TEST_F(Scene, countdownMasksShrinkEverySecond)
{
    int ended = 0;
    auto mask = make<MaskSprite>("star01", "star", 3.5, true, [&](MaskSprite*) { ++ended; });
    root()->add(mask);
    Node* picture = mask->childAt(1);
    double full = picture->height();
    mask->timedown();
    step(1.1);
    // The 3.5 count as three whole seconds. After the first one two thirds are left, cut from the
    // top: y grows by what the height loses, so the lower edge stays.
    EXPECT_NEAR(picture->height(), full * 2 / 3, 1e-9);
    EXPECT_NEAR(picture->y(), full / 3, 1e-9);
    mask->setCount(0); // starts again; the picture stays cut until the next second
    step(0.5);
    EXPECT_NEAR(picture->y(), full / 3, 1e-9);
    // This is 3.2 s after the restart: the three seconds have passed once, and the mask has
    // removed itself.
    step(2.7);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(mask->parent());
}

TEST_F(Scene, closeUpsAreReusedInTheirPlaces)
{
    auto& pool = ImagePool::getInstance();
    // The repeated name takes the place of its predecessor, so "first" stays at 100 and "second"
    // 50 px below it.
    for (const char* name : {"first", "second", "first"}) {
        auto picture = make<EffectImage>();
        picture->setName(name);
        pool.setReusable(picture);
    }
    EffectImage* second = pool.getReusable("second");
    EXPECT_EQ(pool.getReusable("first")->y(), 100);
    EXPECT_EQ(second->y(), 150);
    second->goInit();
    step(0.3);
    EXPECT_NEAR(second->x(), -10, 3);
    EXPECT_FALSE(second->isComplete);
    step(0.7);
    EXPECT_TRUE(second->isComplete);
    EXPECT_EQ(second->y(), 150);
    pool.removeAllReusable();
    EXPECT_FALSE(pool.hasReusable("first"));
}

TEST_F(Scene, clipsRemoveThemselvesAtTheirEnd)
{
    TextureCache::textureRowConvertToTextureArray(root()->commonTexturea->texture(), 12, 10, "strip");
    Container* layer = Common::gpuStage->roleRender->_roleSprite;
    int cues = 0;
    Clip* light = root()->addMovieAndDeleteByOnce3("strip", 0, 0, "", 12, [&] { ++cues; });
    // The cue belongs to frame 7: there is none after 6.5 frames and one after 7.5.
    step(6.5 / 12);
    EXPECT_EQ(cues, 0);
    step(1 / 12.0);
    EXPECT_EQ(light->currentFrame(), 7);
    EXPECT_EQ(cues, 1);
    step(0.4);
    EXPECT_EQ(layer->count(), 0);

    Clip* once = root()->addMovieAndDeleteByOnce("strip", 0, 0);
    EXPECT_EQ(once->pivotY(), once->height() * 2 / 3);
    root()->addMovieAndDelete2("strip", 0, 0);
    EXPECT_EQ(root()->_movieSprite->count(), 1);
    step(1.1);
    EXPECT_EQ(layer->count() + root()->_movieSprite->count(), 0);

    // A clip over all actors runs until it is removed.
    RoleRender* actors = Common::gpuStage->roleRender;
    auto aura = make<Clip>(effectStrip("strip"), 12);
    aura->setName("aura");
    for (int i = 0; i < 2; ++i) actors->addUpWholeEff(aura);
    step(1.5);
    EXPECT_EQ(actors->_effUpRoleSprire->count(), 1);
    EXPECT_TRUE(actors->removeUpWholeEffByName("aura"));
    EXPECT_FALSE(actors->removeUpWholeEffByName("aura"));

    // A hit effect that has ended is reused.
    Clip* first = root()->addAtkEffect("strip", 10, 20, "", 60);
    Clip* second = root()->addAtkEffect("strip", 10, 20, "", 60);
    EXPECT_NE(first, second);
    step(0.3);
    EXPECT_FALSE(first->visible());
    for (double seconds : {0.3, 0.0}) { // the last ones don't end before the scene
        // Clips that have ended are hidden but stay in the layer. They return in the order in
        // which they were made, and the count stays at 2.
        EXPECT_EQ(root()->addAtkEffect("strip", 30, 20), first);
        EXPECT_EQ(root()->addAtkEffect("strip", 30, 20), second);
        EXPECT_EQ(layer->count(), 2);
        step(seconds);
    }
}

TEST_F(Scene, gainsRiseOneAfterTheOtherAtEveryFrameRate)
{
    for (int perSecond : {60, 120, 30}) {
        auto gains = make<ItemMovie>();
        for (int num : {1, 2, 3}) gains->addItem("item_hp", "灵药", num, 2);
        auto pass = [&](double seconds) {
            for (int i = 0; i < seconds * perSecond; ++i) {
                // The clock takes milliseconds and the frame seconds; both have to advance by the
                // same time.
                Clock::step(1000.0 / perSecond);
                App::instance().frame(1.0 / perSecond, false);
            }
        };
        // This makes 48, 96 or 24 frames. At each rate two of the three gains are out by then.
        pass(0.8);
        ASSERT_EQ(gains->count(), 2) << perSecond;
        EXPECT_GT(gains->childAt(1)->y(), gains->childAt(0)->y() + gains->childAt(0)->height()) << perSecond;
        pass(0.5);
        EXPECT_EQ(gains->childAt(0)->y(), 20) << perSecond;
        EXPECT_LT(gains->childAt(0)->alpha(), 1) << perSecond;
        pass(2);
        EXPECT_EQ(gains->count(), 0) << perSecond;
        gains->removeFromParent(true);
    }
}

TEST_F(Scene, olderMessagesMoveUp)
{
    for (const char* text : {"first", "second"}) Common::gameMain->alertMessage(text);
    root()->showBattleReport(Value::record({{"Exp", 5}, {"GameMoney", 5}}));
    step(0.5);
    const Container& lines = *root()->notices;
    // The newest line is at 100. The older ones have been pushed above it and may not overlap.
    EXPECT_EQ(lines.childAt(2)->y(), 100);
    for (int i : {0, 1}) EXPECT_LT(lines.childAt(i)->y() + lines.childAt(i)->height(), lines.childAt(i + 1)->y()) << i;
}

TEST_F(Scene, powerThatRisesLeavesTheRewardToBeRead)
{
    root()->showBattleReport(Value::record({{"Exp", 5}, {"GameMoney", 5}}));
    root()->playCombatPowerEffect(869);
    const Container& lines = *root()->notices;
    // The power line doesn't come at once, so up to 5 s are allowed for it. settle() is part of
    // the round so that files asked for meanwhile arrive.
    for (int i = 0; i < 50 && lines.count() < 2; ++i) step(0.1), settle();
    step(0.3);
    look("power_and_reward");
    constexpr double kFollows = 5; // px that the upper line may lag behind the rising one
    ASSERT_EQ(lines.count(), 2);
    // Looks every 0.1 s until one of the two lines goes, because an overlap could appear at any
    // moment of the rise.
    for (; lines.count() == 2; step(0.1)) {
        EXPECT_TRUE(lines.childAt(0)->visible());
        EXPECT_LT(lines.childAt(0)->y() + lines.childAt(0)->height(), lines.childAt(1)->y() + kFollows);
    }
}

TEST_F(Scene, aLongMessageStaysOnTheScreen)
{
    std::string notice;
    for (int i = 0; i < 60; ++i) notice += "字";
    for (const std::string& text : {notice, std::string("一<br/>二<br/>三")}) {
        Common::gameMain->alertMessage(text);
        const Container& lines = *root()->notices;
        const auto& bar = dynamic_cast<const Container&>(*lines.childAt(lines.count() - 1));
        const Node &ground = *bar.childAt(0), &label = *bar.childAt(2);
        EXPECT_GT(bar.x(), 0) << text;
        EXPECT_GT(label.y(), 0) << text;
        EXPECT_LT(label.y() + label.height(), ground.height()) << text;
    }
    step(3);
}

TEST_F(Scene, theHpBarsOfABossEmptyOneByOne)
{
    auto battle = make<BaseUI>("Battle", false);
    // The gauge is compared with pictures of the battle window, so that window has to be loaded
    // first.
    settle();
    auto gauge = make<BossHpEffect>(battle);
    auto color = [&](int bar) { return dynamic_cast<Image*>(gauge->childAt(bar))->texture()->rect(); };
    auto picture = [&](const char* name) { return battle->selectResByName(name)->rect(); };
    // Child 2 is the bar being emptied, child 0 the one that shows behind it.
    Node *below = gauge->childAt(0), *front = gauge->childAt(2);
    gauge->initMaxHp(3);
    EXPECT_EQ(color(2), picture("greenHpImg"));
    EXPECT_EQ(color(0), picture("yellowHpImg"));
    // With 900 HP on three bars, each bar holds 300. 450 leaves the second bar half full, so its
    // fill begins at 210 * (1 - 150 / 300) = 105. 90 leaves 30 % of the last bar, which begins at
    // 147. At exactly 600 or 300 the next bar is shown full, not the old one empty. The last row
    // comes after the boss has fallen and changes nothing.
    const struct {
        int hp;
        const char* color;
        double left; ///< x at which the bar's fill begins, of 210 px
        bool isBelow;
    } hits[] = {{900, "greenHpImg", 0, true}, {600, "yellowHpImg", 0, true}, {450, "yellowHpImg", 105, true},
                {300, "redHpImg", 0, false},  {90, "redHpImg", 147, false},  {0, "grayHpImg", 0, false},
                {900, "grayHpImg", 0, false}};
    for (const auto& [hp, name, left, isBelow] : hits) {
        gauge->nowHp(hp, 900);
        EXPECT_EQ(color(2), picture(name)) << hp;
        // x is the right edge of the fill, so taking off the width gives the left one.
        EXPECT_NEAR(front->x() - front->width(), left, 1e-9) << hp;
        EXPECT_EQ(below->visible(), isBelow) << hp;
    }
    EXPECT_EQ(gauge->getNowHp(), 0) << "the HP of a beaten boss stays 0";
    battle->closeWin();
}

TEST_F(Scene, petsTalkNowAndThen)
{
    auto lines = [](int pet, int status) {
        return SQLite::query("select Info from petstory where PetSortId = :pet and Status = :status",
                             Value::record({{"pet", pet}, {"status", status}}));
    };
    auto talk = make<TalkTip>();
    root()->add(talk);
    auto* label = dynamic_cast<Label*>(talk->childAt(1));
    talk->show(1, TalkTip::Greeting);
    EXPECT_EQ(label->text(), lines(1, TalkTip::Greeting)[0]["Info"].toText());
    step(2.1);
    EXPECT_FALSE(talk->visible());
    step(20);
    EXPECT_TRUE(talk->visible());
    bool known = false;
    // The line may be any of those the pet has for this status, so one match is enough.
    for (const Value& line : lines(1, TalkTip::InTown)) known |= line["Info"].toText() == label->text();
    EXPECT_TRUE(known) << label->text();
    talk->show(99, TalkTip::InTown);
    EXPECT_FALSE(talk->visible()) << "nothing to say";
    talk->clear();
}

/// A server may send them in this order.
TEST_F(Scene, newFunctionsFlyAfterTheLevelUp)
{
    effect(kOverride, "getrole1", 2);
    texture(std::string(kOverride) + "/image/ui/city2.ktx");
    ++_alive; // the object that keeps the atlas is never freed
    Value pos = Value::record({{"x", 100}, {"y", 10}});
    root()->playNewMovie(Value::list({Value::record({{"Name", "a"}, {"IsSkill", true}, {"pos", pos}})}));
    root()->roleLevelUp();
    // Although it was asked for first, the flight waits while the level-up has its container.
    // find() throws for a name that isn't in the scene.
    for (; root()->getContainer(); step(0.1)) EXPECT_THROW(find("a"), std::runtime_error);
    step(0.2);
    EXPECT_TRUE(find("a"));
    step(3);
}

TEST_F(Scene, powerGainedBySeveralHeroesIsShownAsOneSum)
{
    // 60 + 57 = 117, so one line with three digits is expected; shown apart, the numbers would
    // have two each.
    for (int power : {60, 57}) root()->playCombatPowerEffect(power);
    for (int i = 0; i < 30 && !root()->notices->count(); ++i) step(0.1);
    ASSERT_EQ(root()->notices->count(), 1);
    auto* digits = dynamic_cast<Container*>(dynamic_cast<Container*>(root()->notices->childAt(0))->childAt(2));
    EXPECT_EQ(digits->count(), 3);
    step(3);
}

TEST_F(Scene, theLevelUpDoesntCoverAGainOfPower)
{
    texture(std::string(kOverride) + "/image/ui/city2.ktx");
    ++_alive; // the object that keeps the atlas is never freed
    root()->playCombatPowerEffect(60);
    for (int i = 0; i < 30 && !root()->notices->count(); ++i) step(0.1);
    ASSERT_EQ(root()->notices->count(), 1);
    root()->roleLevelUp();
    // The container of the level-up exists from the start but stays empty until the gain of power
    // has gone.
    for (; root()->notices->count(); step(0.1)) EXPECT_EQ(root()->getContainer()->count(), 0);
    step(0.3);
    EXPECT_GT(root()->getContainer()->count(), 0);
    step(3);
}

TEST_F(Scene, powerIsShownAfterTheUpgradeThatRaisedIt)
{
    auto window = make<BaseUI>("Skill", false);
    Common::skillWin.set(window);
    settle();
    // Counted with the window open and before the upgrade, so the same number later means that the
    // text of the upgrade left before the power appeared.
    int children = root()->count();
    root()->showUpEffect(MainRender::UpSkill, 427, 240);
    root()->playCombatPowerEffect(65);
    for (int i = 0; i < 50 && !root()->notices->count(); ++i) step(0.1);
    look("power_after_upgrade");
    EXPECT_EQ(root()->notices->count(), 1);
    EXPECT_EQ(root()->count(), children) << "the text of the upgrade has gone";
    step(3);
    window->closeWin();
}
