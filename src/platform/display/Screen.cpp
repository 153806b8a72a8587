#include "platform/display/Screen.h"

#include "platform/display/Bitmap.h"
#include "platform/display/Broadcast.h"
#include "platform/display/Changes.h"
#include "platform/display/Image.h"
#include "platform/display/Renderer.h"

/// Where touches end that the system interrupts: outside all controls.
constexpr Point kNowhere{-100000, -100000};
constexpr double kEdge = 2;  ///< px; controls this near to the stage's edge can also be touched from beside the stage
constexpr double kNew = 250; ///< ms for which a node takes no touches
/// Shares of the screen's height
constexpr double kNear = 0.1;  ///< taps on one place are this near to each other
constexpr double kRoll = 0.02; ///< a fingertip that presses rolls this far, perhaps off the control

void Root::place(const Rect& viewPort, double width, double height)
{
    ++redrawRequests;
    _viewPort = viewPort;
    _width = width;
    _height = height;
}

Matrix Root::toScreen() const
{
    return {_viewPort.width / _width, 0, 0, _viewPort.height / _height, _viewPort.x, _viewPort.y};
}

Screen& Screen::instance()
{
    static auto* screen = new Screen;
    return *screen;
}

Screen::Screen() : _native(make<Root>()) { resize(854, 480); }

void Screen::resize(double width, double height)
{
    bool changed = width != fullWidth() || height != fullHeight();
    _native->place({0, 0, width, height}, width, height);
    if (changed) dispatch("resize");
}

void Screen::startGame(const Rect& viewPort, double width, double height, std::function<Ref<Container>()> makeRoot)
{
    _game = make<Root>();
    _game->place(viewPort, width, height);
    _makeRoot = std::move(makeRoot);
}

void Screen::makeGame()
{
    if (!_makeRoot) return;
    auto makeRoot = std::exchange(_makeRoot, nullptr);
    dispatch("contextCreated");
    _gameRoot = makeRoot();
    _game->add(_gameRoot);
    dispatch("rootCreated");
}

void Screen::touch(int id, TouchPhase phase, Point screen)
{
    if (phase == TouchPhase::Moved)
        for (size_t i = _input.size(); i-- > 0;) {
            if (_input[i].isKey || _input[i].id != id) continue;
            if (_input[i].phase != TouchPhase::Moved) break;
            _input[i].point = screen;
            return;
        }
    _input.push_back({.id = id, .phase = phase, .point = screen});
}

void Screen::key(int code, bool down) { _input.push_back({.id = code, .isKey = true, .down = down}); }

void Screen::releaseAll()
{
    for (const Input& input : std::vector(_input)) // those that have not been delivered yet
        input.isKey ? key(input.id, false) : touch(input.id, TouchPhase::Ended, kNowhere);
    for (const Finger& finger : _fingers) touch(finger.touch.id, TouchPhase::Ended, kNowhere);
    for (int code : _keys) key(code, false);
}

void Screen::deliverInput()
{
    double now = Clock::real();
    _touchedAt = std::exchange(_deliveredAt, now);
    for (auto& [node, since] : _newNodes) // the last frame has shown it
        if (since > _touchedAt) since = std::max(since, now);
    for (const Input& input : std::exchange(_input, {})) input.isKey ? deliverKey(input) : deliverTouch(input);
}

void Screen::deliverKey(const Input& input)
{
    auto held = std::find(_keys.begin(), _keys.end(), input.id);
    if (input.down == (held != _keys.end())) return;
    if (input.down)
        _keys.push_back(input.id);
    else
        _keys.erase(held);
    if (input.down && typing) return;
    KeyEvent event(input.down ? "keyDown" : "keyUp", input.id);
    Broadcast::send(event, _native);
    if (_game) Broadcast::send(event, _game);
}

/// The index of the root's child that contains the node; -1 if none does. Windows cover each other as a whole.
static int layer(const Container* root, const Node* node)
{
    while (node && node->parent() != root) node = node->parent();
    return node ? root->indexOf(node) : -1;
}

/// Whether a node is drawn over another one.
static bool isOver(const Node* node, const Node* other)
{
    for (; node && node->parent(); node = node->parent())
        if (int below = layer(node->parent(), other); below >= 0) return node->parent()->indexOf(node) > below;
    return false;
}

/// The nearest point that is well inside the rectangle.
static Point inside(const Rect& area, Point at)
{
    return {std::clamp(at.x, area.x + kEdge, area.right() - kEdge),
            std::clamp(at.y, area.y + kEdge, area.bottom() - kEdge)};
}

/// Finds the node that a new touch hits: in the native tree, else in the game's, else the stage itself. A touch beside
/// the stage, where thumbs are, counts as one on its edge, unless it hits something there that no window covers and no
/// open box dims.
Screen::Finger Screen::fingerAt(const Input& input)
{
    Root* root = _native;
    Point at = input.point;
    Node* hit = root->hitTest(at);
    if (!hit && _game && _game->touchable()) {
        root = _game;
        at = root->toScreen().inverted().apply(at);
        Point onEdge = inside({0, 0, root->stageWidth(), root->stageHeight()}, at);
        Node* edge = root->hitTest(onEdge);
        hit = root->hitTest(at);
        int above = layer(gameRoot(), edge) - layer(gameRoot(), hit);
        if (!hit || above > 0)
            hit = edge;
        else if (above == 0 && dynamic_cast<Wide<Quad>*>(edge) && isOver(edge, hit))
            hit = edge, at = onEdge; // an open box dims what is there
        else if (Rect area = hit->bounds(root); hit != root && !area.contains(at))
            at = inside(area, at); // it is a small control beside the finger
    }
    Finger finger{.root = root, .down = input.point};
    finger.touch.id = input.id;
    finger.touch.point = at;
    finger.touch.target = hit ? hit : root;
    for (Node* node = hit ? hit : root; node; node = node->parent()) finger.touch.chain.emplace_back(node);
    return finger;
}

/// Identifies a control by the names of its ancestors, so a recreated control counts as the same.
static std::string namesOf(const Node* node)
{
    return node ? namesOf(node->parent()) + (node->name().empty() ? "" : "/" + node->name()) : "";
}

void Screen::ignoreRepeatedTaps(const Node* control)
{
    for (Finger& finger : _fingers) finger.isIgnored |= finger.touch.belongsTo(control);
    if (namesOf(control) == _taps.control) _taps.isOver = true, _taps.landed = Clock::real();
}

static double way(Point from, Point to) { return std::hypot(to.x - from.x, to.y - from.y); }

bool Screen::isAtTaps(Point place) const { return way(place, _taps.place) < kNear * fullHeight(); }

Screen::Finger Screen::press(const Input& input)
{
    constexpr double kApart = 450, kLong = 2000; // milliseconds at most
    double now = Clock::real();
    bool goesOn = _touchedAt - _taps.last < kApart && _touchedAt - _taps.landed < kLong && isAtTaps(input.point);
    auto isOnControl = [this](Point place) {
        return namesOf(fingerAt({.point = place}).touch.target.get()) == _taps.control;
    };
    _isTapOn = goesOn && (!isOnControl(_taps.place) || (_taps.isOver && isOnControl(input.point)));
    Finger finger = fingerAt(input);
    _taps.finger = input.id;
    _taps.last = now;
    if (!std::exchange(_isTapOn, false)) _taps = {input.id, input.point, namesOf(finger.touch.target.get()), now, now};
    bool isIgnored = finger.root == _game && _gameRoot && !_gameRoot->touchable();
    if (isIgnored && _taps.landed == now) _taps = {}; // the next tap may press what this one was meant for
    passNewNodes(finger.touch);
    return finger;
}

/// Gives a touch that hits something new to the parent of what is new.
void Screen::passNewNodes(Touch& touch)
{
    std::erase_if(_newNodes, [this](const auto& entry) { return !entry.first || _touchedAt - entry.second >= kNew; });
    while (isNew(touch.chain.front().get())) touch.chain.erase(touch.chain.begin());
    touch.target = touch.chain.front();
}

bool Screen::isNew(const Node* node) const
{
    auto isIt = [&](const auto& entry) { return entry.first == node; };
    while (node && std::ranges::none_of(_newNodes, isIt)) node = node->parent();
    return node;
}

void Screen::deliverTouch(const Input& input)
{
    auto isIt = [&](const Finger& finger) { return finger.touch.id == input.id; };
    auto found = std::find_if(_fingers.begin(), _fingers.end(), isIt);
    if (input.phase == TouchPhase::Began) {
        if (found != _fingers.end()) return;
        found = _fingers.insert(_fingers.end(), press(input));
    }
    if (found == _fingers.end()) return;
    bool isDrag = input.id == _taps.finger && !isAtTaps(input.point);
    if (input.phase == TouchPhase::Ended && isDrag) _taps = {};

    const Root* root = found->root;
    Touch& changed = found->touch;
    found->moves |= way(input.point, found->down) >= kRoll * fullHeight();
    if (found->moves) changed.point = root->toScreen().inverted().apply(input.point);
    if (found->isIgnored && input.phase == TouchPhase::Ended) changed.point = kNowhere;
    changed.phase = input.phase;

    std::vector<Touch> touches;
    for (const Finger& finger : _fingers)
        if (finger.root == root) touches.push_back(finger.touch);
    std::vector<Ref<Dispatcher>> chain;
    for (const Weak<Node>& node : changed.chain)
        if (node) chain.emplace_back(node.get());
    if (input.phase == TouchPhase::Ended)
        _fingers.erase(found);
    else
        changed.phase = TouchPhase::Stationary;

    TouchEvent event(std::move(touches));
    dispatch(event);
    dispatchAlong(event, chain);
}

void Screen::enterFrame(double seconds)
{
    Event event("enterFrame", seconds);
    Broadcast::send(event, _native);
    if (_game && !Clock::isGamePaused()) Broadcast::send(event, _game);
}

void Screen::drawRoots(Painter& painter)
{
    for (Root* root : {_game.get(), _native.get()})
        if (root) painter.draw(root, root->toScreen(), _native->viewPort());
}

bool Screen::draw()
{
    // Draws one more frame after the last change: then texts that were being scaled are drawn sharply.
    constexpr int kRest = 2;
    _quietFrames = std::exchange(_drawnChanges, redrawRequests) == redrawRequests ? _quietFrames + 1 : 0;
    if (_quietFrames >= kRest) return false;
    ++drawnFrames;
    Renderer::instance().draw(int(fullWidth()), int(fullHeight()), [this](Painter& painter) { drawRoots(painter); });
    return true;
}

Ref<Bitmap> Screen::picture()
{
    auto scene = [this](Painter& painter) {
        painter.fill(_native->viewPort(), 0);
        drawRoots(painter);
    };
    return Renderer::read(*Renderer::instance().drawTexture(int(fullWidth()), int(fullHeight()), scene));
}

double Screen::sharpness() const { return _game ? _game->toScreen().a : 1; }
bool Screen::contextLost() const { return Renderer::instance().lost(); }
void Screen::loseContext() { Renderer::instance().lose(); }
