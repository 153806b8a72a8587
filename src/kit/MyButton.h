#pragma once

#include "kit/BaseUI.h"
#include "platform/ui/Button.h"

#include <set>

/// The mark of something new at a button's corner; made from the town's pictures, so only while there is a town.
class RedDot
{
public:
    void show(Control* button);
    void hide();

private:
    Ref<Image> _image;
};

/// The push button of every window.
class MyButton : public Button, public IGuideComponent
{
public:
    explicit MyButton(std::string sound = {});

    // An animation that goes on over the skin, or behind it when it is a named effect
    void setLoopMovie(const std::string& strip, const BaseUI* window);
    void setMovCommon(const std::string& effectName);
    void clearLoopMovie();

    void showTip();
    void hideTip();

    void setEnabled(bool enabled) override; ///< disabled it looks pressed, unless there is a picture for that
    /// The normal look, not greyed and not locked.
    bool defColor() const { return _isDefColor; }
    void setDefColor(bool normal);
    void setDefFlag(bool normal); ///< locked, it looks pressed

    void guideProcess(const Touch* touch = nullptr) override;

    Value _data;
    std::string _sound;
    bool isTouch = false;    ///< held by its key or by the HUD
    int keyCode = 0;         ///< the key bound to it
    bool _tipIsHide = false; ///< the red dot was asked for

protected:
    void handle(Event& event) override;
    void onDispose() override;

private:
    void keyPressed(KeyEvent& event);
    void swapSkins();
    void loop(Clip* clip, bool behind);

    RedDot _dot;
    Ref<Clip> _loopMovie;
    std::set<std::string> _effects; ///< that it has shown
    int _loopRequest = 0;
    bool _isDefColor = true, _isSwapped = false;
};

/// A tab: selected, it takes no touches until code unselects it.
class MyToggleButton : public ToggleButton
{
public:
    MyToggleButton() = default;
    void setSelected(bool selected) override;
    /// Selected it stays touchable, so that a tap unselects it; from the next setting of the selection on.
    void setIsSelectAble(bool able) { _isSelectAble = able; }
    void showTip() { _dot.show(this); }
    void hideTip() { _dot.hide(); }

protected:
    void handle(Event& event) override;

private:
    RedDot _dot;
    bool _isSelectAble = false;
};
