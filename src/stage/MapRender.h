#pragma once

#include "kit/assets/QueqeLoader.h"
#include "platform/display/Clip.h"
#include "platform/io/Xml.h"
#include "stage/StreetPiece.h"

/// The foreground, in front of the actors, at the lower edge of the screen.
class BlockRender : public Container
{
public:
    BlockRender();
};

/// The background in three layers of different depth, with the goods that lie on the ground.
/// Event: LOAD_MAP_COMPLETE when the pages of an endless background are in place.
class MapRender : public Container
{
public:
    static constexpr const char *MODE_NORMAL = "normal", *MODE_CONTINUE = "continue";
    static constexpr const char* LOAD_MAP_COMPLETE = "loadMapComplete";

    explicit MapRender(BlockRender* foreground);

    /// Does nothing if this background was loaded last.
    void loadBg(const std::string& name, int isReversal = 0, const std::string& mode = MODE_NORMAL);
    void clearBg();
    bool isLoading() const { return _loader && _loader->hasLoaderList(); }
    /// Moves the camera; each layer follows at its own speed.
    void moveBg(double x);
    /// Converts a point on the ground to the screen. Changes the given point.
    Point& getScreenPointByMap(Point& point) const;
    /// Shows a picture over everything at the end of a battle.
    void startEffect(int movieTime = 1000);

    Ref<Container> _mapBg1, _mapBg2, _mapBg3; ///< far, middle, ground
    Ref<Container> _goodsContainer;           ///< scrolls with the ground
    Ref<Container> _goodsLocalContainer;      ///< doesn't scroll: goods on their way to the HUD

private:
    struct Depth {
        Container* layer;
        double speed;
        std::vector<Ref<StreetPiece>> pages = {}; ///< of an endless background, from left to right
    };
    void pageLoaded(LoadedEvent& loaded);
    void addPiece(const Xml& info, Texture* page);
    void addMovie(const Xml& info, Texture* page);
    void joinPages();
    void turnPages(Depth& depth, bool forward);

    Ref<BlockRender> _foreground;
    std::vector<Depth> _depths;
    Ref<QueqeLoader> _loader;
    std::vector<Ref<GameTexture>> _textures;
    std::string _name, _mode;
    int _isReversal = 0;
    double _Mx = 0;
    Weak<Image> _effect;
};
