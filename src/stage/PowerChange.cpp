#include "data/Game.h"
#include "platform/time/Timer.h"
#include "stage/MainRender.h"

namespace
{

/// A number of clips, one for each digit. With `spins` they run for a moment before they stop at their digits.
Ref<Container> digitClips(int number, const std::string& pictures, bool spins)
{
    Frames digits;
    for (int digit = 0; digit < 10; ++digit) digits.push_back(commonPicture(pictures + std::to_string(digit)));
    auto row = make<Container>();
    double x = 0;
    for (char digit : std::to_string(number)) {
        auto clip = make<Clip>(digits, 24);
        clip->setX(x);
        x += clip->width();
        row->add(clip);
        auto stop = [clip = clip.get(), digit] {
            clip->pause();
            clip->setCurrentFrame(digit - '0');
        };
        if (spins) {
            clip->setCurrentFrame(int(chance() * 10));
            gameClock().add(clip);
            after(clip, 500ms, stop);
        } else {
            stop();
        }
    }
    return row;
}

/// Shows how the power of the heroes has changed.
void showPower(Notices& notices, Container* line, int number, bool isUp)
{
    constexpr double kEdge = 16;
    std::string pictures = isUp ? "atkPointUp" : "atkPointDown";
    auto ground = make<Image>(commonPicture("messagebox")), word = make<Image>(commonPicture(pictures));
    Ref<Container> digits = digitClips(number, pictures, isUp);
    for (Node* part : std::initializer_list<Node*>{ground, word, digits}) line->add(part);
    word->setX(kEdge);
    digits->setX(kEdge + word->width());
    ground->setWidth(digits->x() + digits->width() + kEdge); // covers other texts beneath it
    ground->setHeight(word->height());
    double y = (int(Common::screenHeight - line->height()) >> 1) - 40;
    notices.enter(line, y, isUp ? 1 : 1.5, 0.5);
    if (isUp) start(make<Tween>(line, 0.5)->delay(1)->to(Prop::y, y - 60), notices.clock);
}

} // namespace

void MainRender::playCombatPowerEffect(int number, const std::string& type)
{
    if (type == "down") return showPower(*notices, make<Container>(), number, false);
    bool isPending = _pendingPower;
    if (type == "up") _pendingPower += number; // one sum for all heroes
    if (isPending || !_pendingPower) return;
    after(this, 100ms, [this] { // the other effects of the same server message have begun
        _powerLine = nullptr;   // an earlier gain may still be on the screen
        afterNews(this, [this] {
            auto line = make<Container>();
            _powerLine = line;
            auto show = [=, this] { showPower(*notices, line, std::exchange(_pendingPower, 0), true); };
            playEffectByName("getrole1", [=, this] { playEffectByName("getrole2", show); });
        });
    });
}
