/*
 * Shows the numbers of a fight and reuses their sprites. getNumSprite() takes an idle sprite from
 * the pool or makes one, and the caller puts it into a layer. stepAll() then moves those in use
 * until step() hands them back through recycle(). The type chooses the digits, the pivot, the
 * scale and the movement.
 */
#include "stage/NumSprite.h"

#include "battle/Battle.h"
#include "battle/report/BattleReport.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Digits.h"

static Ref<Texture> glyph(const std::string& name) { return effectPicture(name); }

NumSprite::NumSprite(double x, double y, int number, int type) : _type(type)
{
    setTouchable(false);
    double from = 0;
    if (type == Combo) {
        if (auto caption = glyph("war_hitfont")) addPicture(caption, 0, 0);
        if (auto first = glyph("war_hit" + std::to_string(number).substr(0, 1))) from = first->width();
    }
    addNumber(number, from);
    // Only now is the width known. The pivot is at the lower right, so with x 900 and a width of
    // 200 the right edge comes to 550.
    if (type == Combo) x -= width() + 150;
    place(x, y);
}

void NumSprite::addNumber(int number, double from)
{
    // Indexed by the type, so the order has to match the enum: a Damage of 17 uses "war_yellow1"
    // and "war_yellow7".
    static const char* const kPrefixes[] = {"", "war_yellow", "war_red", "war_green", "war_hit"};
    std::string text = std::to_string(number), prefix = kPrefixes[_type];
    auto first = glyph(prefix + text[0]);
    addDigits(
        this, text, [&](const std::string& digit) { return glyph(prefix + digit); },
        {.step = first ? first->width() - 5 : 1}, from);
}

void NumSprite::place(double x, double y)
{
    Rect size = localBounds();
    if (_type == Combo)
        setPivot(size.width, size.height);
    else
        setPivot(int(size.width) / 2, int(size.height) / 2);
    setScale(_type == Combo ? 0.6 : _type == Critical ? 0.8 : 1);
    move(_type == Combo ? x : x + chance() * 50, y);
}

// Undoes what step() changed, as a reused sprite comes back faded, scaled and with its old digits.
void NumSprite::changeNum(double x, double y, int number, int type)
{
    _timeNum = 0;
    _type = type;
    // A number hidden behind the report is still in use, so it goes on stepping and returns to the
    // pool in time.
    setVisible(!Common::battleReportWin);
    setAlpha(1);
    setScale(1);
    clear();
    addNumber(number, 0);
    if (type == Combo) {
        x -= 80;
        // The digits stand below the caption of the battle's own layout.
        if (Common::battleWin && Common::battleWin->_hitFontChar)
            y = Common::battleWin->_hitFontChar->parent()->y() + 85;
    }
    place(x, y);
}

Ref<NumSprite> NumSprite::getNumSprite(double x, double y, int number, int type)
{
    auto idle = std::find_if(_numSpriteCache.begin(), _numSpriteCache.end(), [](auto& one) { return !one->_isUse; });
    Ref<NumSprite> sprite;
    if (idle == _numSpriteCache.end()) {
        sprite = make<NumSprite>(x, y, number, type);
    } else {
        sprite = *idle;
        _numSpriteCache.erase(idle);
        sprite->changeNum(x, y, number, type);
    }
    sprite->_isUse = true;
    _numSpriteCache.push_back(sprite);
    return sprite;
}

void NumSprite::recycle()
{
    // Leaves the sprite in the pool; _isUse alone decides whether it can be handed out again.
    removeFromParent();
    _isUse = false;
}

void NumSprite::stepAll()
{
    for (size_t i = 0; i < _numSpriteCache.size(); ++i)
        if (_numSpriteCache[i]->_isUse) _numSpriteCache[i]->step();
}

void NumSprite::step()
{
    double t = _timeNum;
    bool isCritical = _type == Critical;
    // At t = 0 the subtracted power is 0, so a critical number jumps from 0.8 to the limit of 1.1;
    // from t = 2 on it shrinks. The others rise by y^0.3 less t^0.55, about 5.5 px in the first
    // step at y 300. A negative y counts as 0 there, because its power would be NaN.
    if (isCritical) // swells and shrinks
        setScale(std::min(scaleX() + std::pow(scaleX(), 0.01) - std::pow(t, 0.005), 1.1));
    else // rises and slows
        setY(y() - std::pow(std::max(y(), 0.0), 0.3) + std::pow(t, 0.55));
    ++_timeNum;
    // Fading starts with the 16th step. A number that isn't critical is recycled in the 26th, when
    // about half its alpha is left.
    if (_timeNum > 15) setAlpha(alpha() - 0.05);
    if (isCritical ? scaleX() < 0.8 : _timeNum > 25) recycle();
}

void NumSprite::clearAllNumSprite()
{
    for (const auto& sprite : std::exchange(_numSpriteCache, {})) sprite->removeFromParent(true);
}
