/*
 * Checks that display nodes keep exact numbers: a width follows from the scale, the order of
 * children from the calls that moved them, the opacity from what was set last. Each test makes its
 * own nodes and reads them back between changes. Only the last one lets time pass, for its tweens.
 */
#include "platform/display/Image.h"
#include "screen/ScreenTest.h"

TEST_F(ScreenTest, settingTheWidthWritesOnePositiveScale)
{
    // Actors override this to turn around.
    struct Actor : Quad {
        Actor() : Quad(50, 20) {}
        void setScaleX(double scale) override
        {
            writes.push_back(scale);
            Quad::setScaleX(scale);
        }
        std::vector<double> writes;
    };
    auto actor = make<Actor>();
    actor->setScaleX(-1);
    actor->setWidth(100);
    // The quad is 50 wide, so 100 needs a scale of 2. A detour over 1, or a -2 that keeps the
    // mirroring, would show here.
    EXPECT_EQ(actor->writes, (std::vector<double>{-1, 2}));
    EXPECT_EQ(actor->width(), 100);

    auto box = make<Container>();
    box->setWidth(300); // still empty: nothing to stretch, then or later
    box->add(actor);
    EXPECT_EQ(box->width(), 100);
}

TEST_F(ScreenTest, imagesKeepTheirSizeUntilItIsReset)
{
    auto small = make<Bitmap>(10, 20), large = make<Bitmap>(40, 30);
    auto image = make<Image>();
    EXPECT_EQ(image->width(), 0);
    image->setTexture(small->texture());
    image->setScaleX(-2);
    image->setTexture(large->texture());
    EXPECT_EQ(image->width(), 20);
    // So far 10 * 2 = 20 was kept for the larger picture. Now that one gets the scale that was
    // set: 40 * 2 = 80.
    image->refit();
    EXPECT_EQ(image->width(), 80);
    image->actualSize();
    EXPECT_EQ(image->width(), 40);
    EXPECT_EQ(image->scaleX(), -1);
    image->show({0, 0, 2.5, 30});
    EXPECT_EQ(image->width(), 2.5);
    image->setTexture(nullptr); // empty again: the next picture gives the size
    EXPECT_EQ(image->width(), 0);
    image->setTexture(small->texture());
    EXPECT_EQ(image->width(), 10);
}

TEST_F(ScreenTest, childrenKeepTheRequestedOrder)
{
    auto box = make<Container>();
    auto order = [&] {
        std::string names;
        for (int i = 0; i < box->count(); ++i) names += box->childAt(i)->name();
        return names;
    };
    Ref<Quad> quads[5];
    for (int i = 0; i < 5; ++i) {
        quads[i] = make<Quad>(1, 1);
        quads[i]->setName(std::string(1, char('a' + i)));
        if (i < 4) box->add(quads[i]);
    }
    box->add(quads[0]);
    EXPECT_EQ(order(), "bcda");
    box->setIndex(quads[0], 1);
    // By now the order is bacd; an index beyond the end means the last place.
    box->setIndex(quads[1], 99);
    EXPECT_EQ(order(), "acdb");
    box->replace(quads[3], quads[4]);
    EXPECT_EQ(order(), "aceb");
    box->replace(quads[4], quads[0]); // a sibling
    EXPECT_EQ(order(), "cab");
    box->sortChildren([](const Node*, const Node*) { return true; }); // not a valid order
    EXPECT_EQ(box->count(), 3);
    auto other = make<Container>();
    other->add(quads[2]);
    EXPECT_EQ(order().size(), 2u);
    quads[0]->dispose();
    box->add(quads[0]);
    EXPECT_EQ(order(), "b");
}

TEST_F(ScreenTest, opacityReachesExactValues)
{
    auto mask = make<Quad>(10, 10);
    // As doubles this is slightly less than 0.1, while a float would round it up to slightly more.
    mask->setAlpha(1 - 0.9);
    EXPECT_LT(mask->alpha(), 0.1);
    mask->setAlpha(NAN);
    EXPECT_LT(mask->alpha(), 0.1);
    for (double end : {1.0, 0.5, 0.0}) {
        // This easing overshoots on its way, yet the tween has to finish on the exact value.
        tween(mask, 0.1, easeInOutBack)->to(Prop::alpha, end);
        step(0.2);
        EXPECT_EQ(mask->alpha(), end);
    }
}
