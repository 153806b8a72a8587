/*
 * Draws small scenes and compares single pixels with the colours they should have: painting order,
 * opacity, clips, the space beside the stage, stretched slices, and textures that are lost,
 * damaged or more than the graphics driver can bind at once. One test counts drawn frames instead,
 * to show that an unchanged scene isn't drawn again. Compressed textures and a new context are
 * finished by later frames, so the tests that look at them call settle() first.
 */
#include "screen/ScreenTest.h"

#include "platform/display/Image.h"
#include "platform/text/TextNode.h"

/// Whether a pixel has this colour, apart from rounding.
static testing::AssertionResult looks(const Ref<Bitmap>& picture, int x, int y, unsigned color)
{
    unsigned pixel = picture->pixel(x, y);
    // Compares the three colour bytes and leaves out the top one. A half-transparent white may
    // come out as 0x7F or 0x80, and both pass.
    for (int shift : {0, 8, 16})
        if (std::abs(int(pixel >> shift & 255) - int(color >> shift & 255)) > 3)
            return testing::AssertionFailure()
                   << std::hex << pixel << " in place of " << color << std::dec << " at " << x << ", " << y;
    return testing::AssertionSuccess();
}

TEST_F(ScreenTest, drawsInOrderWithColourOpacityAndClip)
{
    auto atlas = make<Bitmap>(64, 64, 0x0000FF, 1);
    atlas->fill({10, 10, 20, 20}, 0xFFFFFF);
    auto image = make<Image>(atlas->texture()->region({10, 10, 20, 20}));
    image->move(100, 100);
    // The region of 20 x 20 now covers 100 to 200 on both axes. Pixel 199 falls at the very edge
    // of the region, where smoothing could mix in the neighbouring blue.
    image->setScale(5); // the blue around it must not shine through
    // The colour multiplies the white of the picture, which gives 0xFF8000 itself.
    image->setColor(0xFF8000);
    game()->add(image);
    auto veil = make<Quad>(50, 50, 0x000000);
    veil->move(100, 100);
    // Half black over 0xFF8000 gives 0x804000, in the area from 100 to 150.
    veil->setAlpha(0.5);
    game()->add(veil);
    auto cut = make<Container>();
    // The clip shows 300 to 310 on the screen. The turned quad is centred on 300 and reaches far
    // beyond on both sides, so 295 and 311 are black because of the clip.
    cut->setClip(Rect{0, 0, 10, 10});
    cut->move(300, 100);
    auto turned = make<Quad>(100, 100, 0x00FF00);
    turned->setPivot(50, 50);
    turned->setRotation(0.7);
    cut->add(turned);
    game()->add(cut);

    auto picture = Screen::instance().picture();
    EXPECT_TRUE(looks(picture, 199, 199, 0xFF8000));
    EXPECT_TRUE(looks(picture, 160, 100, 0xFF8000));
    EXPECT_TRUE(looks(picture, 120, 120, 0x804000));
    EXPECT_TRUE(looks(picture, 305, 105, 0x00FF00));
    EXPECT_TRUE(looks(picture, 311, 105, 0));
    EXPECT_TRUE(looks(picture, 295, 105, 0));

    // The new cyan times the image's 0xFF8000 leaves green alone: 0x008000.
    atlas->fill({10, 10, 20, 20}, 0x00FFFF); // shared by the image, not copied
    EXPECT_TRUE(looks(Screen::instance().picture(), 199, 199, 0x008000));
}

TEST_F(ScreenTest, theSceneContinuesBesideTheStage)
{
    Screen& screen = Screen::instance();
    double beside = screen.fullWidth() / 4;
    // The stage takes the middle half of the screen, with a quarter left free on either side.
    screen.startGame({beside, 0, 2 * beside, screen.fullHeight()}, 400, 400, [] { return make<Container>(); });
    settle();
    auto street = make<Quad>(100, 400, 0x00FF00);
    street->move(-100, 0);
    screen.gameRoot()->add(street);
    // Covers the free quarters too. Over the green street half blue gives 0x008080, over the empty
    // background 0x000080.
    auto veil = make<Wide<Quad>>(400, 400, 0x0000FF);
    veil->setAlpha(0.5);
    screen.gameRoot()->add(veil);
    auto picture = screen.picture();
    EXPECT_TRUE(looks(picture, int(beside) - 5, 9, 0x008080));
    for (double x : {0.0, 2 * beside, 4 * beside - 1}) EXPECT_TRUE(looks(picture, int(x), 9, 0x000080));

    // Touches beside the stage reach the upper of two nodes: one that ends at the stage's edge, and one that covers the
    // whole screen. They may be windows, or a control and the quad of a box in the same window.
    auto window = make<Container>();
    screen.gameRoot()->add(window);
    const Node* touched = nullptr;
    bool isInside = false;
    // Each listener copies its node, so that touched tells which of the two was hit.
    for (Node* node : std::initializer_list<Node*>{street, veil})
        listen(node, TouchEvent::kType, node, [&, node](TouchEvent& event) {
            touched = node;
            isInside = node->hits(event.touches[0].in(node));
        });
    for (Container* parent : {screen.gameRoot(), window.get()})
        for (Node* top : std::initializer_list<Node*>{veil, street}) {
            // Adding a child again moves it to the end, so whichever node is top comes last and
            // lies above the other.
            for (Node* node : std::initializer_list<Node*>{veil, street, top}) parent->add(node);
            touch(TouchPhase::Began, {beside - 5, 9});
            touch(TouchPhase::Ended, {beside - 5, 9});
            EXPECT_EQ(touched, top);
            EXPECT_TRUE(isInside || parent == screen.gameRoot()) << "beside the box counts as on its quad";
        }
}

TEST_F(ScreenTest, slicesStretchTheirMiddle)
{
    // A picture with red ends and a blue middle, each 10 wide.
    auto pictureOf = [](int height) -> Ref<Texture> {
        auto bitmap = make<Bitmap>(30, height, 0xFF0000, 1);
        bitmap->fill({10, 0, 10, double(height)}, 0x0000FF);
        return bitmap->texture();
    };
    Ref<Texture> low = pictureOf(10), high = pictureOf(40);
    // The cuts at 10 and 20 separate the ends from the middle. With a width of 100 the ends must
    // stay 10 wide for both textures: 8 and 92 are red, 16 and 84 blue. If they grew with the
    // height, the low picture's ends would be 40 wide and 16 would be red.
    auto bar = make<SliceImage>(low, 10, 20, true);
    bar->setWidth(100);
    bar->setHeight(40);
    game()->add(bar);
    for (Texture* texture : {low.get(), high.get()}) {
        bar->setTexture(texture);
        auto picture = Screen::instance().picture();
        for (int y : {1, 38})
            for (int x : {8, 16, 84, 92}) EXPECT_TRUE(looks(picture, x, y, x == 8 || x == 92 ? 0xFF0000 : 0x0000FF));
    }
    // Narrower than the two ends of 10, so each gets 4 and no middle is left: 6 is still red, 9
    // lies outside.
    bar->setWidth(8); // the ends shrink together
    auto picture = Screen::instance().picture();
    EXPECT_TRUE(looks(picture, 6, 20, 0xFF0000));
    EXPECT_TRUE(looks(picture, 9, 20, 0));
}

TEST_F(ScreenTest, picturesSurviveALostContext)
{
    std::string told;
    auto load = [&](unsigned color, const char* name) {
        return GpuTexture::fromCompressed(compressedTexture(color), [&told, name](bool) { told += name; });
    };
    auto first = load(0xFFFF0000, "a"), second = load(0xFF00FF00, "b");
    EXPECT_EQ(told, ""); // never before fromCompressed() has returned
    settle();
    EXPECT_EQ(told, "ab");

    auto kept = make<Image>(first->picture()), freed = make<Image>(second->picture());
    freed->move(100, 0);
    game()->add(kept);
    game()->add(freed);
    // The image that shows it keeps its size but draws nothing, so the picture is black at 104.
    second->release();
    EXPECT_EQ(freed->width(), 8);
    // The pixels go with the context, so the owner of a texture has to upload them again when
    // asked.
    first->onRestore([&] {
        told += "r";
        first->upload(compressedTexture(0xFFFF0000), [&](bool) { told += "u"; });
    });
    second->onRestore([] { FAIL() << "was released"; });
    listen(&Screen::instance(), "contextCreated", game(), [&] { told += "c"; });

    auto before = Screen::instance().picture();
    EXPECT_TRUE(looks(before, 4, 4, 0xFF0000));
    EXPECT_TRUE(looks(before, 104, 4, 0));
    Screen::instance().loseContext();
    EXPECT_TRUE(Screen::instance().contextLost());
    // While the context is lost, no texture can be made.
    EXPECT_THROW(load(0xFFFFFFFF, "x"), std::runtime_error);
    settle();
    // The context comes first, then the request to restore, then the finished upload. Neither the
    // released texture nor the refused one adds anything.
    EXPECT_EQ(told, "abcru");
    EXPECT_TRUE(looks(Screen::instance().picture(), 4, 4, 0xFF0000));
}

TEST_F(ScreenTest, damagedTexturesAreRefused)
{
    // 132 bytes: a head of 68, then 4 blocks of 16. No shorter piece of it may pass as a texture.
    Bytes good = compressedTexture(0xFFFFFFFF);
    for (size_t length = 0; length < good.size(); ++length)
        EXPECT_THROW(GpuTexture::fromCompressed(good.substr(0, length), nullptr), std::runtime_error) << length;
    for (unsigned run = 0; run < 3000; ++run) {
        Bytes file = good;
        // Strikes the head, where the sizes and the format stand, and leaves the pixels as they
        // are.
        for (int i = 0; i < 3; ++i) file[size_t(chance() * 68)] = char(int(chance() * 256));
        // Three random bytes may happen to leave a usable file, so success is allowed. What counts
        // is that a refusal comes as a std::runtime_error and nothing crashes.
        try {
            GpuTexture::fromCompressed(file, nullptr);
        } catch (const std::runtime_error&) {
        }
    }
    // Finishes the textures that were accepted after all.
    settle();
}

TEST_F(ScreenTest, aStillScreenIsNotDrawnAgain)
{
    Ref<Texture> red = make<Bitmap>(8, 8, 0xFF0000, 1)->texture(), blue = make<Bitmap>(8, 8, 0x0000FF, 1)->texture();
    auto box = make<Container>();
    auto bitmap = make<Bitmap>(4, 4);
    auto image = make<Image>(red), other = make<Image>(blue), painted = make<Image>(bitmap->texture());
    auto quad = make<Quad>(5, 5);
    auto batch = make<QuadBatch>();
    auto slices = make<SliceImage>(red, Rect{2, 2, 4, 4});
    auto text = make<TextNode>("静", TextFormat{});
    for (Node* node : std::initializer_list<Node*>{image, other, quad, batch, slices, text, painted}) box->add(node);
    native()->add(box);

    // Each entry has to cause exactly one drawn frame. They run in this order on the same nodes,
    // so an entry finds what the earlier ones left: when red is released, the image already shows
    // blue, but batch and slices still use red.
    const std::function<void()> changes[] = {
        [&] { image->setX(3); },
        [&] { image->setAlpha(0.5); },
        [&] { image->setVisible(false), image->setVisible(true); },
        [&] { image->setTexture(blue); },
        [&] {
            image->show({0, 0, 4, 4});
        },
        [&] { image->refit(); },
        [&] { image->setColor(0x808080); },
        [&] { quad->setColor(0x808080); },
        [&] { quad->resize(6, 6); },
        [&] { batch->addPicture(red, 0, 0); },
        [&] { slices->setWidth(20); },
        [&] { text->setText("动"); },
        [&] {
            bitmap->fill({0, 0, 2, 2}, 0xFFFFFF);
        },
        [&] {
            box->setClip(Rect{0, 0, 50, 50});
        },
        [&] { box->setIndex(image, 1); },
        [&] { box->remove(other); },
        [&] { red->releaseBase(); },
        [&] { Screen::instance().loseContext(); },
    };
    // A reference, so that it follows the count while frames run.
    int& drawn = Screen::instance().drawnFrames;
    int number = 0;
    for (const auto& change : changes) {
        // Lets the previous change come to rest, even one that takes several frames, such as the
        // lost context.
        for (int frame = 0; frame < 4; ++frame) App::instance().frame(0);
        int before = drawn;
        App::instance().frame(0);
        // Setting the same place and adding the last child again leave the scene as it was, so
        // they must not count as changes.
        image->setX(image->x());
        box->add(box->childAt(box->count() - 1));
        App::instance().frame(0);
        EXPECT_EQ(drawn, before) << number;
        change();
        App::instance().frame(0);
        EXPECT_EQ(drawn, before + 1) << number;
        ++number;
    }
}

/// A phone that offers nothing beyond OpenGL ES 3.0. Some can't read compressed textures.
struct OldPhone : ScreenTest, testing::WithParamInterface<const char*> {
    // The variables are set before the app opens, because the driver reads them when it starts.
    void SetUp() override
    {
        setenv("GALLIUM_DRIVER", "softpipe", 1); // draws as phones do
        setenv("MESA_GLES_VERSION_OVERRIDE", "3.0", 1);
        setenv("MESA_EXTENSION_OVERRIDE", GetParam(), 1);
        ScreenTest::SetUp();
    }
};

TEST_P(OldPhone, drawsMorePicturesThanItHasTextureUnits)
{
    // Neighbours differ by 12 in red and in green, more than looks() forgives, so a picture drawn
    // with the wrong texture is noticed. The first is 0x00F080, the last 0xE40C80.
    auto colorOf = [](int i) { return unsigned(i * 0x0C0000 + (20 - i) * 0x000C00 + 0x80); };
    for (int i = 0; i < 20; ++i) {
        auto image = make<Image>(GpuTexture::fromCompressed(compressedTexture(0xFF000000 | colorOf(i)), {})->picture());
        // The pictures are 8 wide and 10 apart, so the pixel at 4 lies inside its own picture.
        image->setX(i * 10);
        native()->add(image);
    }
    settle();
    auto picture = Screen::instance().picture();
    for (int i = 0; i < 20; ++i) EXPECT_TRUE(looks(picture, i * 10 + 4, 4, colorOf(i)));
}

// The second value takes away the extension for these textures; the pictures must look the same
// without it.
INSTANTIATE_TEST_SUITE_P(, OldPhone, testing::Values("", "-GL_KHR_texture_compression_astc_ldr"));
