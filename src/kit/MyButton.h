#pragma once

#include "kit/BaseUI.h"
#include "platform/ui/Button.h"

#include <set>

/// The red dot at a button's corner that marks something new. Its pictures belong to the town, so it only works there.
class RedDot
{
public:
    void show(Control* button);
    void hide();

private:
    Ref<Image> _image;
};

/// The push button of all windows.
class MyButton : public Button, public IGuideComponent
{
public:
    explicit MyButton(std::string sound = {});

    // Plays an animation in a loop over the skin; named effects play behind it.
    void setLoopMovie(const std::string& strip, const BaseUI* window);
    void setMovCommon(const std::string& effectName);
    void clearLoopMovie();

    void showTip();
    void hideTip();

    void setEnabled(bool enabled) override; ///< a disabled button looks pressed unless it has a picture for that
    /// Whether it looks normal, not grey or locked.
    bool defColor() const { return _isDefColor; }
    void setDefColor(bool normal);
    void setDefFlag(bool normal); ///< false: locked, it looks pressed

    void guideProcess(const Touch* touch = nullptr) override;

    Value _data;
    std::string _sound;
    bool isTouch = false;    ///< pressed by its key or by the HUD
    int keyCode = 0;         ///< the key bound to it
    bool _tipIsHide = false; ///< whether the red dot should be shown

protected:
    void handle(Event& event) override;
    void onDispose() override;

private:
    void keyPressed(KeyEvent& event);
    void swapSkins();
    void loop(Clip* clip, bool behind);

    RedDot _dot;
    Ref<Clip> _loopMovie;
    std::set<std::string> _effects; ///< effects that it has loaded
    int _loopRequest = 0;
    bool _isDefColor = true, _isSwapped = false;
};

/// A tab. Once selected, it ignores touches until the code unselects it.
class MyToggleButton : public ToggleButton
{
public:
    MyToggleButton() = default;
    void setSelected(bool selected) override;
    /// Lets a tap unselect the button, too. Takes effect when the selection is next set.
    void setIsSelectAble(bool able) { _isSelectAble = able; }
    void showTip() { _dot.show(this); }
    void hideTip() { _dot.hide(); }

protected:
    void handle(Event& event) override;

private:
    RedDot _dot;
    bool _isSelectAble = false;
};
