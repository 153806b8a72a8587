#include "stage/CombatNumbers.h"

#include "battle/Battle.h"
#include "data/Game.h"
#include "kit/Digits.h"
#include "kit/Edges.h"
#include "platform/time/Timer.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

constexpr struct {
    int from;
    const char* label;
} kPraise[] = {{330, "amazing"}, {230, "excellent"}, {150, "crazy"}, {90, "great"}, {50, "cool"}, {30, "nice"}};

/// A crowd is struck at once: each number stands above those that have just come.
static void makeRoom(NumSprite* number)
{
    constexpr int kFresh = 10, kHighest = 150; ///< steps, pixels
    const Container* layer = number->parent();
    double floor = number->y();
    for (int i = layer->count(); i-- > 0 && floor - number->y() < kHighest;) {
        auto* other = static_cast<NumSprite*>(layer->childAt(i));
        Rect own = number->bounds(layer), taken = other->bounds(layer);
        if (other == number || other->_timeNum > kFresh || !own.intersects(taken)) continue;
        number->setY(number->y() - (own.bottom() - taken.y) - 1);
        i = layer->count();
    }
}

void CombatNumbers::loadHitLab(double x, double y, int num, int type)
{
    if (type == NumSprite::Combo) return showCombo(x, y, num);
    makeRoom(Common::gpuStage->roleRender->_harmSprire->add(NumSprite::getNumSprite(x, y, num, type)));
}

void CombatNumbers::showCombo(double x, double y, int num)
{
    if (num < 10) {
        nowEffectState.clear();
        removeAmazing();
    }
    for (const auto& [from, label] : kPraise) {
        if (num < from) continue;
        if (nowEffectState != label) praise(label, y);
        break;
    }
    x -= 10;
    if (!_hitNumSprite) {
        _hitNumSprite = make<NumSprite>(x, y, num, NumSprite::Combo);
        standAtEdge(*_hitNumSprite, "right");
        _root._movieSprite->add(_hitNumSprite);
        _hitNumSprite->setVisible(false);
    } else {
        showCaption(true);
        _hitNumSprite->changeNum(x, y, num, NumSprite::Combo);
    }
}

void CombatNumbers::praise(const char* label, double y)
{
    constexpr int kBelow = 125; ///< the counter and its caption
    nowEffectState = label;
    auto picture = make<Image>(_root.effectTexture->getTexture(label));
    picture->setName(label);
    picture->setTouchable(false);
    picture->setPivot(int(picture->width()) / 2, int(picture->height()) / 2);
    picture->move(2000, y + kBelow);
    standAtEdge(*picture, "right");
    _root.add(picture);

    // The highest one fades again and again, then stays unseen until the next combo begins.
    bool stays = nowEffectState == "amazing";
    auto fade = make<Tween>(picture, 0.7, easeInOutElastic);
    fade->delay(0.8)->repeat(stays ? 50 : 1)->to(Prop::alpha, 0)->to(Prop::scaleX, 1.5)->to(Prop::scaleY, 1.5);
    if (!stays) fade->onComplete([picture = picture.get()] { picture->removeFromParent(true); });
    tween(picture, 0.4, easeInOutElastic)->to(Prop::x, Common::screenWidth - picture->width() / 3)->next(fade);
}

void CombatNumbers::removeAmazing()
{
    if (Node* picture = _root.child("amazing")) picture->removeFromParent(true);
}

void CombatNumbers::showCaption(bool visible)
{
    if (!Common::battleWin) return;
    for (MyImage* part : {Common::battleWin->_hitFontChar.get(), Common::battleWin->_hitLineImg.get()})
        if (part) part->setVisible(visible);
}

void CombatNumbers::hideHitFont()
{
    showCaption(false);
    if (_hitNumSprite) _hitNumSprite->setVisible(false);
    if (Node* praise = nowEffectState.empty() ? nullptr : _root.child(nowEffectState)) praise->removeFromParent(true);
}

void CombatNumbers::step()
{
    NumSprite::stepAll();
    if (!_hitNumSprite || _hitNumSprite->_timeNum >= 15) return;
    double scale = _hitNumSprite->scaleX();
    scale += std::pow(scale, 0.03) - std::pow(_hitNumSprite->_timeNum++, 0.01) - 0.02;
    _hitNumSprite->setScale(std::clamp(scale, 0.6, 0.8));
}

// How the power of the heroes has changed

std::vector<Ref<Clip>> MainRender::getNumberMovie(int num, const std::string& resourceName, bool isScroll,
                                                  Container* container)
{
    Frames digits;
    for (int digit = 0; digit < 10; ++digit) digits.push_back(commonPicture(resourceName + std::to_string(digit)));
    std::vector<Ref<Clip>> clips;
    double x = 0;
    for (char digit : std::to_string(num)) {
        auto clip = make<Clip>(digits, 24);
        clip->setX(x);
        x += clip->width();
        clip->setCurrentFrame(isScroll ? int(chance() * 10) : digit - '0');
        if (isScroll)
            gameClock().add(clip);
        else
            clip->pause();
        container->add(clip);
        clips.push_back(clip);
    }
    return clips;
}

void MainRender::changeNumberMovie(int num, const std::vector<Ref<Clip>>& clips)
{
    std::string digits = std::to_string(num);
    for (size_t i = 0; i < clips.size() && i < digits.size(); ++i) {
        clips[i]->pause();
        clips[i]->setCurrentFrame(digits[i] - '0');
        gameClock().remove(clips[i]);
    }
}

void MainRender::playCombatPowerEffect(int number, const std::string& type)
{
    bool up = type == "up";
    if (!up && type != "down") return;
    auto show = [this, number, up] {
        std::string prefix = up ? "atkPointUp" : "atkPointDown";
        auto box = make<Container>(), digits = make<Container>();
        auto band = make<Image>(commonPicture("pickGoodsBg")), word = make<Image>(commonPicture(prefix));
        for (Node* part : std::initializer_list<Node*>{band, word, digits}) box->add(part);
        auto clips = getNumberMovie(number, prefix, up, digits);
        band->setY((word->height() - band->height()) / 2);
        word->setX(int(band->width() - word->width() - digits->width()) / 2);
        digits->setX(word->x() + word->width());
        notices->enter(box, up ? 1 : 1.5, 0.5);
        after(box, 500ms, [this, number, clips] { changeNumberMovie(number, clips); });
    };
    if (!up) return show();
    int y = int(notices->top()) + 20; // where it will be read
    playEffectByName(
        "getrole1", [this, show, y] { playEffectByName("getrole2", show, y); }, y);
}
