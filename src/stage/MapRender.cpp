/*
 * Loads a street background, spreads its pieces over layers of different depth and scrolls them
 * with the camera. loadBg() queues one page, or three for an endless street; pageLoaded() cuts
 * each page into pieces by the entries in Common::xmlBg. When the last endless page is there,
 * joinPages() lines them up and LOAD_MAP_COMPLETE is sent. From then on moveBg() shifts each layer
 * by its own speed, and turnPages() carries a page that has left the view to the other end.
 */
#include "stage/MapRender.h"

#include "data/Game.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/time/Timer.h"
#include "stage/GpuStage.h"

constexpr double kForegroundSpeed = 1.4;
constexpr int kForeground = 4, kGround = 3;

BlockRender::BlockRender()
{
    move(Common::MapPx, Common::MapPy);
    // On a screen higher than the design this is negative. At 854 x 640 units it is -80, which
    // draws the foreground 80 lower, towards the real bottom edge.
    setPivotY(GpuStage::screen().y);
    setTouchable(false);
}

MapRender::MapRender(BlockRender* foreground) : _foreground(foreground)
{
    for (Ref<Container>* layer : {&_mapBg1, &_mapBg2, &_mapBg3, &_goodsContainer, &_goodsLocalContainer})
        add(*layer = make<Container>());
    // At x = -100 the layers stand at -10, -20 and -100, and the foreground at -140.
    _depths = {{_mapBg1, 0.1}, {_mapBg2, 0.2}, {_mapBg3, 1}};
    move(Common::MapPx, Common::MapPy);
    setTouchable(false);
}

void MapRender::loadBg(const std::string& name, int isReversal, const std::string& mode)
{
    // The same background again keeps its pieces and starts no second load.
    if (name == _name && isReversal == _isReversal) return;
    // Has to come before the new name is stored, because it empties _name.
    clearBg();
    _name = name;
    _isReversal = isReversal;
    _mode = mode;
    _loader = make<QueqeLoader>(this, &MapRender::pageLoaded);
    int pages = mode == MODE_CONTINUE ? 3 : 1;
    for (int page = 0; page < pages; ++page) {
        auto request = ResLoaderObj::getResLoaderObject(5, "image/bg/" + name);
        if (pages > 1) request->resUrl += "0" + std::to_string(page + 1);
        // Counts from 0, while the files end in 01 to 03 and the entries' "index" starts at 1.
        request->mapIndex = page;
        _loader->addLoaderQueue(request);
    }
    _loader->startLoad();
}

void MapRender::clearBg()
{
    // A texture that is still loading belongs to the old background.
    if (_loader) _loader->dispose();
    _loader = nullptr;
    _name.clear();
    for (Depth& depth : _depths) {
        depth.layer->removeAll(true);
        depth.pages.clear();
    }
    _foreground->removeAll(true);
    // Only after the pieces are gone, since they show regions of these textures.
    for (const auto& texture : _textures) texture->releaseBase();
    _textures.clear();
}

void MapRender::pageLoaded(LoadedEvent& loaded)
{
    bool endless = _mode == MODE_CONTINUE;
    int page = loaded.request->mapIndex;
    _textures.push_back(loaded.texture);
    for (const Xml& info : Common::xmlBg)
        if (info.attribute("name") == _name + (endless ? "1" : "") && (!endless || info.integer("index") == page + 1))
            addPiece(info, loaded.texture);
    if (!endless) {
        for (const Xml& info : Common::xmlBg)
            if (info.attribute("name") == _name + "_mc") addMovie(info, loaded.texture);
    } else if (loaded.isFinish) {
        // Needs the width of every page, so it can't run earlier.
        joinPages();
        dispatch(LOAD_MAP_COMPLETE);
    }
}

static Ref<Texture> cutPiece(const Xml& info, Texture* page)
{
    return page->region({info.real("x"), info.real("y"), info.real("w"), info.real("h")});
}

void MapRender::addPiece(const Xml& info, Texture* page)
{
    auto picture = make<StreetPiece>(cutPiece(info, page), info.attribute("tiles"));
    picture->setY(info.integer("py"));
    int depth = info.integer("lay");
    // Two copies side by side make up one period, so the strip can repeat without a gap.
    if (depth == kForeground) {
        auto second = make<StreetPiece>(picture->texture(), info.attribute("tiles"));
        second->move(picture->width(), picture->y());
        for (StreetPiece* piece : {picture.get(), second.get()}) piece->setPeriod(2 * picture->width());
        _foreground->add(picture);
        _foreground->add(second);
        _foreground->setY(Common::screenHeight - _foreground->height() - Common::MapPy);
        return;
    }
    if (depth < 1 || depth > kGround) return;
    // Each farther piece is told about the nearer ones. Pages arrive one by one, so a new piece is
    // compared with both sides.
    for (int other = 1; other <= kGround; ++other)
        for (int i = 0; other != depth && i < _depths[other - 1].layer->count(); ++i)
            if (auto* piece = dynamic_cast<StreetPiece*>(_depths[other - 1].layer->childAt(i)))
                other < depth ? piece->addNearer(picture) : picture->addNearer(piece);
    // A negative scale draws to the left of x. Moving x to the right edge first brings the
    // mirrored piece back to 0 up to its width.
    if (depth == kGround && _isReversal == 1) {
        picture->setX(picture->width());
        picture->setScaleX(-1);
    }
    _depths[depth - 1].layer->add(picture);
    if (_mode == MODE_CONTINUE) _depths[depth - 1].pages.push_back(picture);
}

void MapRender::addMovie(const Xml& info, Texture* page)
{
    playClip(_mapBg3, cutWhole(cutPiece(info, page), std::max(info.integer("f"), 1)),
             {info.integer("mpx") + 9.5, info.integer("mpy") + 13.0},
             {.fps = 8, .pivot = ClipStyle::Own, .loop = true});
}

void MapRender::joinPages()
{
    for (Depth& depth : _depths) {
        double end = 0;
        // Neighbours overlap by 1 px. Three pages of 500 stand at 0, 499 and 998, and the period
        // is 1496.
        for (const auto& page : depth.pages) {
            page->setX(end);
            end += page->width() - 1;
        }
        for (const auto& page : depth.pages) page->setPeriod(end - 1);
    }
}

void MapRender::moveBg(double x)
{
    if (x == _Mx) return;
    bool forward = x < _Mx;
    _Mx = x;
    _foreground->setX(kForegroundSpeed * x);
    _goodsContainer->setX(x);
    for (Depth& depth : _depths) {
        depth.layer->setX(depth.speed * x);
        if (depth.pages.size() == 3) turnPages(depth, forward);
    }
}

void MapRender::turnPages(Depth& depth, bool forward)
{
    auto& pages = depth.pages;
    Image *first = pages.front(), *last = pages.back();
    // How far the view's left edge is past the start of the first page. With pages of 500 and the
    // layer at -520 it is 520, so the first page moves from 0 to 1496, one period on.
    double left = std::abs(depth.layer->x()) - first->x();
    if (forward && std::abs(left) > first->width()) {
        first->setX(last->x() + last->width() - 2);
        std::rotate(pages.begin(), pages.begin() + 1, pages.end());
    }
    // When the camera moves back, only the ground needs this.
    if (forward || depth.layer != _mapBg3) return;
    double total = 0;
    for (const auto& page : pages) total += page->width();
    // True when the last page lies wholly to the right of the view. With three pages of 500 and
    // left = 100, 546 remain and it moves to the front; with left = 200 only 446 remain and it
    // stays.
    if (total - (left + Common::screenWidth) > last->width()) {
        last->setX(first->x() - last->width() + 2);
        std::rotate(pages.begin(), pages.end() - 1, pages.end());
    }
}

Point& MapRender::getScreenPointByMap(Point& point) const
{
    // Changes the caller's point. With the ground at -500, a map x of 700 becomes 200.
    point.x -= std::abs(_mapBg3->x());
    point.y -= std::abs(_mapBg3->y());
    return point;
}

void MapRender::startEffect(int movieTime)
{
    if (_effect) return;
    auto picture = make<Wide<Image>>(effectPicture("battleEffect"));
    _effect = picture;
    // Cancels this container's own offset, so that the picture starts at the corner of the
    // design's area.
    picture->move(-x(), -y());
    picture->setWidth(Common::screenWidth);
    picture->setHeight(Common::screenHeight);
    add(picture);
    after(picture, Ms(movieTime), [picture = picture.get()] {
        tween(picture, 1.5, easeInOut)->to(Prop::alpha, 0)->onComplete([picture] { picture->removeFromParent(true); });
    });
}
