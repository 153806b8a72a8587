/*
 * Opens the app before each test and closes it afterwards, and lets a test find, touch and picture
 * what is shown. The clock is held, so time passes when the test steps its phone, while settle()
 * runs frames of no length until background work, requests and sockets are idle. A tap finds its
 * node, aims at the middle, goes through the phone and settles. The objects alive after opening
 * are counted, and at the end, with stages and clocks emptied, there may not be more.
 */
#include "screen/ScreenTest.h"

#include "platform/net/Http.h"
#include "platform/net/Socket.h"
#include "platform/time/Loop.h"
#include "platform/time/Tween.h"
#include "platform/ui/Label.h"

/// The number of living objects. The game's stage and its root don't count: they stay until new ones replace them.
static int objects() { return Object::liveCount() - (Screen::instance().gameStage() ? 2 : 0); }

void ScreenTest::SetUp()
{
    Clock::hold();
    seedChance(1);
    std::string problem;
    // Makes the driver draw on this thread only, since other tests run at the same time.
    setenv("mesa_glthread", "false", 1);
    setenv("LP_NUM_THREADS", "0", 1);
    if (const char* screen = getenv("SCREEN")) sscanf(screen, "%dx%d", &device.width, &device.height);
    ASSERT_TRUE(App::instance().open(device, problem)) << problem;
    _alive = objects();
}

// The nodes and clocks are emptied while the app is still open, because settle() needs its frames
// to finish what is under way.
void ScreenTest::TearDown()
{
    native()->removeAll(true);
    if (Root* stage = Screen::instance().gameStage()) stage->removeAll(true);
    nativeClock().clear();
    gameClock().clear();
    settle();
    App::instance().close();
    EXPECT_LE(objects(), _alive) << "objects were left behind";
}

// The checks follow the frame, since a frame may itself start new work.
void ScreenTest::settle()
{
    do {
        Loop::waitForWork();
        App::instance().frame(0, false);
    } while (Loop::working() || HttpRequest::anyRunning() || !Socket::quiet());
}

// Searches depth first and from the last child to the first, so among nodes of the same name the
// one added later wins. A hidden node hides all that is in it.
static Node* findIn(Node* node, const std::string& name)
{
    if (!node || !node->visible()) return nullptr;
    if (node->name() == name) return node;
    auto* container = dynamic_cast<Container*>(node);
    for (int i = container ? container->count() : 0; i-- > 0;)
        if (Node* found = findIn(container->childAt(i), name)) return found;
    return nullptr;
}

static Node* findAnywhere(const std::string& name)
{
    Node* found = findIn(Screen::instance().nativeRoot(), name);
    return found ? found : findIn(Screen::instance().gameStage(), name);
}

Node* ScreenTest::find(const std::string& name)
{
    if (Node* found = findAnywhere(name)) return found;
    throw std::runtime_error("nothing shown is called \"" + name + "\"");
}

bool ScreenTest::isShown(const std::string& name) { return findAnywhere(name); }
// The cast isn't checked, so the name must belong to a Label.
std::string ScreenTest::text(const std::string& label) { return static_cast<Label*>(find(label))->text(); }

void ScreenTest::touch(TouchPhase phase, Point screen, int id)
{
    phone.touch(id, phase, screen);
    settle();
}

void ScreenTest::tap(Node* node)
{
    Rect bounds = node->localBounds();
    Point middle{bounds.x + bounds.width / 2, bounds.y + bounds.height / 2}, centre = node->toScreen(middle);
    // The middle must lie within the clip of every container around the node, each tested in that
    // container's own coordinates. A player couldn't tap a row that is scrolled out of its list.
    for (const Node* box = node->parent(); box; box = box->parent()) {
        auto* container = dynamic_cast<const Container*>(box);
        if (container && container->clip() && !container->clip()->contains(box->fromGlobal(node->toGlobal(middle))))
            throw std::runtime_error("\"" + node->name() + "\" lies outside of what its list shows");
    }
    Screen::instance().forgetTaps();
    _tapped = centre;
    tapAgain();
}

void ScreenTest::tapAgain()
{
    touch(TouchPhase::Began, _tapped);
    touch(TouchPhase::Ended, _tapped);
}

Ref<Bitmap> ScreenTest::look(const std::string& name)
{
    auto picture = Screen::instance().picture();
    std::filesystem::create_directories("gallery");
    EXPECT_TRUE(picture->savePng("gallery/" + name + ".png"));
    return picture;
}

Container* ScreenTest::game()
{
    Screen& screen = Screen::instance();
    if (!screen.gameRoot() || screen.gameRoot()->disposed()) {
        screen.startGame({0, 0, 854, 480}, 854, 480, [] { return make<Container>(); });
        settle();
    }
    return screen.gameRoot();
}

Bytes compressedTexture(unsigned color, int width, int height)
{
    Bytes file("\xABKTX 11\xBB\r\n\x1A\n", 12), block("\xFC\xFD\xFF\xFF\xFF\xFF\xFF\xFF", 8);
    // Red, green, blue and alpha, each byte written twice: 0x80 becomes 0x8080, the same share of
    // 16 bits.
    for (int shift : {16, 8, 0, 24}) block.append(2, char(color >> shift & 255));
    // Blocks cover 4 x 4 pixels and are rounded up: 8 x 8 takes 4 blocks, 9 x 8 takes 6.
    int blocks = (width + 3) / 4 * ((height + 3) / 4);
    for (uint32_t value : {0x04030201u, 0u, 1u, 0u, 0x93B0u, 0x1908u, uint32_t(width), uint32_t(height), 0u, 0u, 1u, 1u,
                           0u, uint32_t(blocks * 16)})
        file.append(reinterpret_cast<char*>(&value), 4);
    while (blocks-- > 0) file += block;
    return file;
}

Bytes silence(int frames)
{
    Bytes mp3 = "ID3\x04";
    mp3.resize(20);
    // The length of the tag behind its header of 10 bytes, which makes up the 20 bytes.
    mp3[9] = 10;
    for (int i = 0; i < frames; ++i) mp3 += "\xFF\xFB\x90\xC4" + Bytes(413, '\0');
    return mp3;
}
