#pragma once

#include "kit/assets/ShowcaseAtlas.h"
#include "platform/display/Container.h"

class ClipMini;

/// The pictures of the run; loaded by the first one, then kept.
class ParkourElementResource : public ShowcaseAtlas
{
public:
    static ParkourElementResource& getInstance();
    const Frames& getMovieByName(const std::string& name) { return frames(name); }

private:
    ParkourElementResource() : ShowcaseAtlas("image/fram", "xml/fram.xml") {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);
};

/// A coin, bomb, wall or missile: one row of a layout on its way past the hero.
class ParkourElement : public Container
{
public:
    enum Kind { Coin = 1, Bomb = 2, Missile = 6, Wall = 7 };

    static Ref<ParkourElement> getElement(const Value& row);
    void recycle(); ///< off the screen, for a later one
    void reset();
    void bomMovie(); ///< explodes, then goes
    int kind() const { return elementData["BuildSortId"].toInt(); }
    /// In its layer; of a wall only the solid block is in the way.
    Rect hitBox() const;

    Value elementData;
    bool isHit = false;

private:
    void show(const std::string& picture);

    Ref<ClipMini> _clip;
    std::string _picture;
    bool _isIdle = false;
};
