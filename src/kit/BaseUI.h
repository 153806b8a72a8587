#pragma once

#include "kit/ComObj.h"
#include "platform/display/Clip.h"
#include "platform/io/Xml.h"
#include "platform/ui/Label.h"
#include "platform/ui/List.h"
#include "platform/ui/TextInput.h"

#include <map>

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

/// Base of every window: its controls come from "xml/ui/<layout>.xml", its pictures from one atlas.
/// It stands in its registry slot while it still loads. Event: ON_INITIALIZE_COMPLETE.
class BaseUI : public Container, public IGuideComponent
{
public:
    static constexpr const char* ON_INITIALIZE_COMPLETE = "onInitializeComplete";

    BaseUI(std::string className, bool isMask);

    /// Replies of the window's message block.
    virtual void dataReceive(int code, const Value& body) {}
    /// What it shows of the player has changed.
    virtual void refreshData() {}
    /// Windows release their own timers and textures, then call this one. Twice is harmless.
    virtual void closeWin();
    // What the guide points at, and its touches there: the window's rows tell (kit/GuideRows.h)
    virtual Node* getUiButton(const std::string& name);
    void guideProcess(const Touch* touch = nullptr) override;
    /// What was just pressed does something else now: a finger that taps on doesn't mean it (Screen::isTapOn).
    void restFromTaps();
    Node* hitTest(Point own) override;
    /// Does what its layout says of a touch on a control; false, and a word in the log, when that is nothing.
    bool pressOn(const std::string& control);
    /// A touch of the guide on one of the window's buttons.
    virtual void guideTouched(const MyButton& button, const Touch& touch) {}

    const std::string& className() const { return _className; }
    /// The controls stand and the window's own start has run.
    bool isReady() const { return _ready; }

    Ref<Texture> selectResByName(const std::string& picName) const;
    Ref<Texture> selectResByName2(const std::string& picName) const; ///< the same place of the second atlas
    std::vector<Ref<Texture>> selectResArrByName(const std::string& movieName) const;

    Ref<Texture> _bigTexture; ///< the window's atlas, none while it loads
    Ref<Quad> __quad;         ///< the dimming mask

    /// A control by its name in the layout; a wrong name or kind is an error in the log.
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
    /// Fills texts, adds listeners, sends the first request.
    virtual void initialize() {}
    /// Runs an operation that the layout names.
    virtual bool callFun(const std::string& fun, const std::vector<std::string>& arg) { return false; }

    void draw(Painter& painter) override;
    void loadUI(Container* parent, const std::vector<Xml>& elements);
    void touchButtonEvent(TouchEvent& event);
    /// Writes a record into the texts whose `bindname` it has; what is empty there leaves them.
    void setComValue(const Value& data);

    std::string _className;
    bool _isMask;              ///< something lies over the game behind it, and takes the touches there
    double _dim = 0.65;        ///< how dark that is
    Ref<Texture> _bigTexture2; ///< a second atlas that a window loads itself
    std::map<std::string, ComObj> _comArr;
    bool _ready = false;

private:
    friend void setGuideRows(BaseUI* window, std::vector<GuideRow> rows);

    void readLayout();
    void layoutRead(const std::optional<Bytes>& file);
    void atlasLoaded(GameTexture* atlas);
    void layMask();
    double arrival();
    void enroll(Node* control, const Xml& info); ///< for the window's code and its touches
    void reportMissing(const std::string& name) const;

    Xml _uiXml;
    std::vector<std::string> _comOrder;
    bool _closed = false;
    int _framesBefore = 0; ///< when it was ready
    double _comesAt = 0;   ///< its first frame on the screen
    std::shared_ptr<GuideTargets> _guide;
};
