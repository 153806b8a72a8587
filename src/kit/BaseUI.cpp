/*
 * Builds a window from an XML layout and its atlas, then handles its touches, opening animation
 * and closing. The constructor starts a chain of callbacks: readLayout(), layoutRead() and
 * atlasLoaded(), which ends with initialize() and the completion event. If layout, atlas or
 * controls turn out unusable, the chain starts once more with the packaged files. On the way
 * loadUI() enrolls controls in _comArr and _comOrder, which touches, data binding and the check of
 * calls use later.
 */
#include "kit/BaseUI.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/assets/TextureUploader.h"
#include "kit/Controls.h"
#include "kit/Edges.h"
#include "kit/GuideRows.h"
#include "kit/Visual.h"
#include "platform/base/Log.h"
#include "platform/display/Changes.h"
#include "platform/display/Painter.h"
#include "platform/display/Screen.h"
#include "platform/time/Clock.h"

#include <fmt/format.h>
#include <numbers>

BaseUI::BaseUI(std::string className, bool isMask) : _className(std::move(className)), _isMask(isMask)
{
    setName(_className);
    if (const WindowRow* row = windowRow(_className)) _dim = row->dim;
    logDebug("==================================================> BaseUI::" + _className);
    readLayout();
}

static std::string layoutFile(const std::string& className) { return "xml/ui/" + className + ".xml"; }

void BaseUI::readLayout()
{
    Files::read(this, layoutFile(_className), [this](auto file) { layoutRead(file); });
}

/// Starts again with the packaged layout and its atlas. False if that was done already.
bool BaseUI::usePackagedLayout()
{
    // std::exchange returns the old flag, so only the first call goes on. Without that, an
    // unusable packaged file would restart the loading forever.
    if (std::exchange(_usesPackaged, true)) return false;
    Files::reportDamaged(layoutFile(_className));
    removeAll(true);
    // Both have to be emptied together: enroll() adds a key to the order only if the map lacks it.
    _comArr.clear();
    _comOrder.clear();
    releaseAtlases();
    _bigTexture = nullptr;
    readLayout();
    return true;
}

void BaseUI::layoutRead(const std::optional<Bytes>& file)
{
    // A file that is missing and one that can't be parsed both end up as nullopt. Only the second
    // kind leads to the request to reinstall below.
    auto xml = file ? Xml::parse(*file) : std::nullopt;
    if (!xml && usePackagedLayout()) return;
    if (!xml) {
        if (file && Common::gameMain) Common::gameMain->askForReinstall();
        logOnce("No usable layout for the window " + _className);
        return closeWin();
    }
    _uiXml = *xml;
    std::string url = _uiXml.attribute("url");
    loadTexture(this, url, [=, this](GameTexture* atlas) {
        _bigTexture = atlas;
        // For a refused layout two atlases stay in use: _bigTexture keeps the first one for
        // pictures taken by name, while atlasLoaded() makes the packaged one _layoutTexture.
        if (!Files::isRefused(layoutFile(_className))) return atlasLoaded(atlas);
        // The update's data say where the pictures that the code takes by name lie in the update's own atlas.
        loadTexture(this, std::string(Files::kPackaged) + url,
                    [this](GameTexture* packaged) { atlasLoaded(packaged); });
    });
}

void BaseUI::atlasLoaded(GameTexture* atlas)
{
    if (!atlas->isReady) {
        if (usePackagedLayout()) return;
        if (hasTexture(_uiXml.attribute("url")) && Common::gameMain) Common::gameMain->askForReinstall();
        logOnce("No usable atlas for the window " + _className);
        return closeWin();
    }
    _layoutTexture = atlas;
    loadUI(this, _uiXml.children());
    // reportMissing() and checkCalls() clear this flag, so it is set before bindControls() and
    // read after it. If the packaged layout is already in use, usePackagedLayout() returns false
    // and the window opens with what it has.
    _fitsCode = true;
    bindControls();
    if (!_fitsCode && usePackagedLayout()) return;
    // Added only after the last point where the loading can start again, so that a restart doesn't
    // add it twice.
    listen(this, TouchEvent::kType, this, &BaseUI::touchButtonEvent);
    initialize();
    // initialize() may have closed the window; it must not become ready or announce itself then.
    if (_closed) return;
    if (_isMask) layMask();
    // arrival() compares this with the current count to see whether a frame has been drawn since.
    _framesBefore = Screen::instance().drawnFrames;
    _ready = true;
    ignoreRepeatedTaps();
    if (_isMask && _dim > 0) Screen::instance().appeared(this);
    dispatch(ON_INITIALIZE_COMPLETE);
}

void BaseUI::layMask()
{
    // initialize() may have changed the mask's touchability already.
    bool touchable = !__quad || __quad->touchable();
    __quad = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
    // Undoes the window's own offset: for a window at (100, 50) the mask lies at (-100, -50).
    // Index 0 puts it behind all controls.
    __quad->move(-x(), -y());
    __quad->setAlpha(_dim);
    __quad->setTouchable(touchable);
    addAt(__quad, 0);
}

void BaseUI::ignoreRepeatedTaps() { Screen::instance().ignoreRepeatedTaps(); }

/// The control that takes a touch on this node; null for the window's background.
Node* BaseUI::controlOf(Node* node) const
{
    auto isIt = [&](const auto& entry) { return entry.second.objCom == node && !entry.second.eventType.empty(); };
    // A label counts only if it has a touch listener or was enrolled with an event type; otherwise
    // the search goes on to its parent.
    auto takesTouches = [&] {
        return (dynamic_cast<Control*>(node) && !dynamic_cast<Label*>(node)) || node->hasListener(TouchEvent::kType) ||
               std::ranges::any_of(_comArr, isIt);
    };
    while (node && node != this && !takesTouches()) node = node->parent();
    return node == this ? nullptr : node;
}

/// The nearest control around a point that is so small that a fingertip easily lands beside it.
Node* BaseUI::smallControlAround(Point own)
{
    constexpr double kSmall = 30, kDirections = 8;
    // Searches rings of growing radius, in steps of 45 degrees, so a closer control wins. If a 20
    // x 20 button begins 10 to the right of the point, the rings 4 and 8 miss it and 12 hits it.
    // Container::hitTest() is called directly, because the override below would call this method
    // again.
    for (double away : {4, 8, 12, 16})
        for (double angle = 0; angle < 2 * std::numbers::pi; angle += 2 * std::numbers::pi / kDirections) {
            Point near{own.x + away * std::cos(angle), own.y + away * std::sin(angle)};
            Node* control = controlOf(Container::hitTest(near));
            if (control && std::min(control->width(), control->height()) < kSmall) return control;
        }
    return nullptr;
}

Node* BaseUI::hitTest(Point own)
{
    Node* hit = Container::hitTest(own);
    // The parent takes the touch instead, so no control of this window reacts to it.
    if (hit && Screen::instance().isTapOn()) return parent();
    if (!hit || controlOf(hit)) return hit;
    auto isHere = [&](const auto& entry) {
        const Ref<Node>& control = entry.second.objCom;
        return !entry.second.eventType.empty() && isShown(control) && control->bounds(this).contains(own);
    };
    if (std::ranges::any_of(_comArr, isHere)) return hit; // it is greyed, or the selected tab: the player meant it
    Node* control = smallControlAround(own);
    return control ? control : hit;
}

// The opening animation: only the picture moves, not the touchable controls --------------------------------------

/// How far the opening animation is, from 0 to 1. It begins with the first frame that shows the window. A screenshot
/// taken before that shows the finished window.
double BaseUI::arrival()
{
    constexpr double kComesMs = 140;
    if (!_ready || !_isMask || _dim == 0 || Screen::instance().drawnFrames == _framesBefore) return 1;
    // Zero means not begun. The first call that gets here sets the start, so time spent loading
    // doesn't shorten the animation; 70 ms later the result is 0.5.
    if (!_comesAt) _comesAt = Clock::now();
    return std::min((Clock::now() - _comesAt) / kComesMs, 1.0);
}

void BaseUI::draw(Painter& painter)
{
    constexpr double kRise = 14;
    if (double share = easeOut(arrival()); share < 1) {
        // Asks for another frame until the animation is over; otherwise it could stop halfway when
        // nothing else changes.
        ++redrawRequests;
        // Moves the picture up into its place: at a share of 0.25 it is still 10.5 too low, at 1
        // it has arrived.
        painter.transform(painter.matrix(), {1, 0, 0, 1, 0, kRise * (1 - share)});
        painter.fade(share);
    }
    Container::draw(painter);
}

void BaseUI::loadUI(Container* parent, const std::vector<Xml>& elements)
{
    for (const Xml& info : elements) {
        if (info.name() != "info") continue;
        auto type = ControlType(info.integer("type"));
        int width = info.integer("width"), height = info.integer("height");
        Ref<Node> control = makeControl(*this, type, info);
        if (!control) {
            logOnce(fmt::format("The layout {} asks for control type {}", _className, int(type)));
            continue;
        }
        control->setName(info.attribute("name"));
        control->move(info.integer("mapx"), info.integer("mapy"));
        if (std::string edge = info.attribute("edge"); !edge.empty()) moveToEdge(*control, edge);
        if (info.attribute("ishide") == "1") control->setVisible(false);
        if (type != ControlType::Animation) { // an animation has the size of its first frame
            // A size of 0 leaves the control as large as it made itself.
            if (width > 0) control->setWidth(width);
            if (height > 0) control->setHeight(height);
        }
        parent->add(control);
        // Enrolled before its children, so an outer control precedes the inner ones in _comOrder
        // and gets a touch first if both have an event type.
        enroll(control, info);
        auto* scroller = dynamic_cast<ScrollContainer*>(control.get());
        // Children of a scroll container belong in its content box, not in the container itself.
        Container* box = scroller ? scroller->contentBox() : dynamic_cast<Container*>(control.get());
        if (box) loadUI(box, info.children());
    }
}

void BaseUI::enroll(Node* control, const Xml& info)
{
    ComObj entry{control, info.attribute("fun"), control->name(), info.attribute("bindname"),
                 info.attribute("eventtype")};
    if (!info.attribute("arg").empty()) entry.argObjArr = split(info.attribute("arg"), "|");
    entry.isData = info.attribute("isdata") == "1";
    if (entry.eventType.empty() && !entry.isData && entry.key.empty()) return;
    // If a name occurs twice, the later control replaces the earlier one but keeps its place in
    // the order.
    if (!_comArr.count(entry.key)) _comOrder.push_back(entry.key);
    _comArr[entry.key] = entry;
}

void BaseUI::touchButtonEvent(TouchEvent& event)
{
    if (!event.touch(this, TouchPhase::Began) && !event.touch(this, TouchPhase::Ended)) return;
    // Goes through _comOrder rather than the map, so that the layout's order decides between
    // overlapping controls. The first match ends the search.
    for (const std::string& key : _comOrder) {
        const ComObj& entry = _comArr[key];
        if (entry.eventType.empty()) continue;
        // Every event type other than "began" reacts when the finger lifts.
        auto phase = entry.eventType == "began" ? TouchPhase::Began : TouchPhase::Ended;
        const Touch* touch = event.touch(entry.objCom, phase);
        // The finger must still be on the control, and a drag that scrolls is no press.
        if (!touch || !entry.objCom->hits(touch->in(entry.objCom)) || Scroller::isDraggedBy(*touch)) continue;

        event.stopNow();
        if (!entry.funName.empty()) touchInGuide(entry.objCom, [&] { return pressControl(key); });
        return;
    }
}

// Runs the function that the layout names for a control. "closeWin" is handled here, the others by
// callFun(). An unknown control counts as one without a function: it is logged, and the result is
// false.
bool BaseUI::pressControl(const std::string& control)
{
    auto found = _comArr.find(control);
    std::string fun = found == _comArr.end() ? "" : found->second.funName;
    if (fun == "closeWin") return closeWin(), true;
    if (!fun.empty() && callFun(fun, found->second.argObjArr)) return true;
    logOnce(fmt::format("A touch on {} of the window {} does nothing: {}", control, _className, fun));
    return false;
}

void BaseUI::setComValue(const Value& data)
{
    for (const auto& [name, entry] : _comArr) {
        auto* text = dynamic_cast<Label*>(entry.objCom.get());
        const Value& value = data[entry.bindName];
        // A value without text leaves the label as it is, so partial data don't blank the others.
        if (text && !value.toText().empty()) text->setText(value);
    }
}

Ref<Texture> BaseUI::selectResByName(const std::string& picName) const
{
    // The leading :: picks the free function; without it the name would mean this method, which
    // takes other arguments.
    return ::selectResByName(_bigTexture, _className, picName);
}

Ref<Texture> BaseUI::selectResByName2(const std::string& picName) const
{
    return ::selectResByName(_bigTexture2, _className, picName);
}

std::vector<Ref<Texture>> BaseUI::selectResArrByName(const std::string& movieName) const
{
    return ::selectResArrByName(_bigTexture, _className, movieName);
}

void BaseUI::reportMissing(const std::string& name) const
{
    _fitsCode = false;
    logOnce(fmt::format("The layout {} lacks the control {} or has another kind of it", _className, name));
}

void BaseUI::checkCalls(const std::set<std::string_view>& known)
{
    for (const auto& [name, entry] : _comArr) {
        if (entry.funName.empty() || entry.funName == "closeWin") continue;
        // Function and arguments are compared as one text: "open" with the arguments 1 and 2
        // becomes "open(1|2)". The loop goes on after a mismatch, so that each unknown call is
        // logged.
        std::string call = fmt::format("{}({})", entry.funName, fmt::join(entry.argObjArr, "|"));
        if (known.contains(call)) continue;
        _fitsCode = false;
        logOnce(fmt::format("The layout {} calls {}", _className, call));
    }
}

void BaseUI::releaseAtlases()
{
    for (const Ref<Texture>& atlas : {_bigTexture, _bigTexture2, _layoutTexture})
        if (atlas) atlas->releaseBase();
}

void BaseUI::closeWin()
{
    if (_closed) return;
    // Set before the steps below, so that a further call during them returns at once.
    _closed = true;
    // Leaving the parent may drop the last other reference; this one keeps the window alive until
    // the end of the method.
    Ref<BaseUI> keep(this);
    setVisible(false);
    unlisten(this, TouchEvent::kType, this, &BaseUI::touchButtonEvent);
    releaseAtlases();
    removeFromParent();
    dispose();
    // The slot may hold another window by now, which must stay registered.
    if (const WindowRow* row = windowRow(_className); row && row->slot->window() == this) row->slot->clear();
    Common::isLockUI = false; // whichever window has set it, so the interface never stays locked
    logDebug("==================================================> [GC]::" + _className);
}
