#include "platform/display/Image.h"
#include "screen/ScreenTest.h"

TEST_F(ScreenTest, aWrittenWidthIsOnePositiveScale)
{
    // Actors turn this write into their facing.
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
    EXPECT_EQ(actor->writes, (std::vector<double>{-1, 2}));
    EXPECT_EQ(actor->width(), 100);

    auto box = make<Container>();
    box->setWidth(300); // still empty: nothing to stretch, then or later
    box->add(actor);
    EXPECT_EQ(box->width(), 100);
}

TEST_F(ScreenTest, opacityIsComparedExactly)
{
    auto mask = make<Quad>(10, 10);
    mask->setAlpha(1 - 0.9);
    EXPECT_LT(mask->alpha(), 0.1);
    mask->setAlpha(NAN);
    EXPECT_LT(mask->alpha(), 0.1);
    for (double end : {1.0, 0.5, 0.0}) {
        tween(mask, 0.1, easeInOutBack)->to(Prop::alpha, end);
        step(0.2);
        EXPECT_EQ(mask->alpha(), end);
    }
}
