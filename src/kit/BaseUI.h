#pragma once

#include "kit/ComObj.h"
#include "platform/display/Clip.h"
#include "platform/io/Xml.h"
#include "platform/ui/Label.h"
#include "platform/ui/List.h"
#include "platform/ui/TextInput.h"

#include <map>
#include <set>

class GameTexture;
struct GuideRow;
struct GuideTargets;
class MyButton;
class MyImage;
class MyProgressBar;
class MyToggleButton;
class PageList;

/// What the new-player guide can point at.
class IGuideComponent
{
public:
    virtual ~IGuideComponent() = default;
    /// A touch that the guide forwards while this is its target.
    virtual void guideProcess(const Touch* touch = nullptr) = 0;
    virtual void guideClear() {}
};

/// Base class of all windows: the controls come from "xml/ui/<layout>.xml", the pictures from one atlas. A window is
/// registered in its slot before it has finished loading. Event: ON_INITIALIZE_COMPLETE.
class BaseUI : public Container, public IGuideComponent
{
public:
    static constexpr const char* ON_INITIALIZE_COMPLETE = "onInitializeComplete";

    BaseUI(std::string className, bool isMask);

    /// Pushes, and answers without a handler, whose code belongs to this window.
    virtual void dataReceive(int code, const Value& body) {}
    /// The player's data that the window shows have changed.
    virtual void refreshData() {}
    /// Subclasses release their own timers and textures, then call this. Calling it twice does no harm.
    virtual void closeWin();
    // The position of a control for the guide, and touches on it; see setGuideRows() in kit/GuideRows.h
    virtual Node* getUiButton(const std::string& name);
    void guideProcess(const Touch* touch = nullptr) override;
    /// The control that was just pressed does something else now, so repeated taps are ignored (Screen::isTapOn).
    void ignoreRepeatedTaps();
    Node* hitTest(Point own) override; ///< on the background it returns a small control right beside the point
    /// Runs the function that the layout names for a control; false, with a line in the log, if there is none.
    bool pressControl(const std::string& control);
    /// The player touched one of the window's buttons that the guide points at.
    virtual void guideTouched(const MyButton& button, const Touch& touch) {}

    const std::string& className() const { return _className; }
    /// The controls exist and initialize() has run.
    bool isReady() const { return _ready; }

    Ref<Texture> selectResByName(const std::string& picName) const;
    Ref<Texture> selectResByName2(const std::string& picName) const; ///< the same, from the second atlas
    std::vector<Ref<Texture>> selectResArrByName(const std::string& movieName) const;

    Ref<Texture> _bigTexture;    ///< the window's atlas; null while it loads
    Ref<Texture> _layoutTexture; ///< the atlas of its layout: the same, unless the layout of an update was refused
    Ref<Quad> __quad;            ///< the dimming mask

    /// Finds a control by its name in the layout. A wrong name or type is logged as an error.
    template <class T> Ref<T> control(const std::string& name) const
    {
        auto found = _comArr.find(name);
        T* control = found == _comArr.end() ? nullptr : dynamic_cast<T*>(found->second.objCom.get());
        if (!control) reportMissing(name);
        return control;
    }

protected:
    /// Sets the fields of the generated class.
    virtual void bindControls() {}
    /// `known`: all calls in the packaged layout, such as "choose(1)". The code expects no others.
    void checkCalls(const std::set<std::string_view>& known);
    /// Fills texts, adds listeners, sends the first request.
    virtual void initialize() {}
    /// Calls the function that the layout names (`fun`).
    virtual bool callFun(const std::string& fun, const std::vector<std::string>& arg) { return false; }

    void draw(Painter& painter) override;
    void loadUI(Container* parent, const std::vector<Xml>& elements);
    void touchButtonEvent(TouchEvent& event);
    /// Fills the labels whose `bindname` is a key of the record; empty values leave them unchanged.
    void setComValue(const Value& data);

    std::string _className;
    bool _isMask;              ///< the window has a mask that dims the game behind it and blocks touches there
    double _dim = 0.65;        ///< opacity of the mask
    Ref<Texture> _bigTexture2; ///< a second atlas, loaded by the window itself
    std::map<std::string, ComObj> _comArr;
    bool _ready = false;

private:
    friend void setGuideRows(BaseUI* window, std::vector<GuideRow> rows);

    void readLayout();
    void layoutRead(const std::optional<Bytes>& file);
    bool usePackagedLayout();
    void atlasLoaded(GameTexture* atlas);
    void releaseAtlases();
    void layMask();
    Node* controlOf(Node* node) const;
    Node* smallControlAround(Point own);
    double arrival();
    void enroll(Node* control, const Xml& info); ///< registers the control for the window's code and for touches
    void reportMissing(const std::string& name) const;

    Xml _uiXml;
    std::vector<std::string> _comOrder;
    mutable bool _fitsCode = true; ///< no control is missing in the layout, and no call is unknown
    bool _usesPackaged = false;    ///< the layout couldn't be used, so the packaged one was read
    bool _closed = false;
    int _framesBefore = 0; ///< Screen::drawnFrames when it became ready
    double _comesAt = 0;   ///< its first frame on the screen
    std::shared_ptr<GuideTargets> _guide;
};
