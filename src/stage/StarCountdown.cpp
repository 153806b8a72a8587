#include "battle/Battle.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/Format.h"
#include "kestor/Kestor.h"
#include "kit/Edges.h"
#include "kit/MaskSprite.h"
#include "platform/ui/Label.h"
#include "stage/MainRender.h"

namespace
{

/// The time that is left for each star of an elite stage; the last star is lost first. Stops while the loading picture
/// covers the street.
class StarCountdown : public Container
{
public:
    explicit StarCountdown(const std::vector<int>& seconds)
    {
        constexpr Point kPlaces[] = {{20, 16}, {65, 6}, {110, 16}};
        add(make<Image>(commonPicture("starfarm")));
        _label->setWidth(100);
        _label->move(35, 55);
        add(_label);
        for (size_t i = 0; i < seconds.size(); ++i) {
            auto star = make<MaskSprite>("star01", "star", seconds[i], false, [this](MaskSprite*) {
                _stars.pop_back();
                startStar();
            });
            star->move(kPlaces[i].x, kPlaces[i].y);
            add(star);
            _stars.push_back(star);
        }
        startStar();
        listen(this, "enterFrame", this, &StarCountdown::step);
    }

private:
    void startStar()
    {
        Common::superRaidStar = int(_stars.size());
        if (!_stars.empty()) _stars.back()->timedown();
        showSeconds();
    }

    void step()
    {
        bool isCovered = Common::gameMain && Common::gameMain->isSceneLoading();
        if (!isCovered) takePlace();
        if (!_stars.empty()) _stars.back()->hold(isCovered);
        showSeconds();
    }

    void showSeconds() { _label->setText(converSecondToMinString(_stars.empty() ? 0 : _stars.back()->secondsLeft())); }

    /// Right below the town where there is one, else right over the battle.
    void takePlace()
    {
        int own = parent()->indexOf(this), city = parent()->indexOf(Common::cityWin.window()),
            place = city >= 0 ? city : parent()->indexOf(Common::battleWin.window()) + 1;
        if (city >= 0 || Common::battleWin) parent()->setIndex(this, own < place ? place - 1 : place);
    }

    std::vector<Ref<MaskSprite>> _stars; ///< those that aren't lost; the last one is running out
    Ref<Label> _label = make<Label>("", TextFormat{.size = 17, .color = 0x00FF84, .align = Align::Center});
};

constexpr const char* kName = "starTimeDown";

} // namespace

void MainRender::starTimeDown(int first, int second, int third)
{
    clearStarTime();
    auto countdown = make<StarCountdown>(std::vector{first, second, third});
    countdown->setName(kName);
    countdown->move(0, 160); // below the stage's objective
    moveToEdge(*countdown, "left top");
    add(countdown);
}

void MainRender::clearStarTime()
{
    Common::superRaidStar = 0;
    if (Node* countdown = child(kName)) countdown->removeFromParent(true);
}
