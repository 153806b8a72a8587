#pragma once

#include "platform/base/Object.h"

#include <string>

class Container;
class QuadBatch;
class Battle;

namespace battle
{

/// What appears over the fight: messages, banners, the way on, effects that play once.
class Signs
{
public:
    explicit Signs(Battle& battle) : _battle(battle) {}

    void step();                                 ///< messages fade
    void battleMessage(const std::string& text); ///< "kind|message"
    void streetTip();
    void bossTip();
    void initGo(); ///< the arrow onward
    void deleteGo();
    bool pointsOn() const { return bool(_go); }
    void showEffect(const std::string& name, double x, double y);
    /// "3 5" in pictures, over a background that has the separator.
    static void changeRoundNum(int now, int max, QuadBatch* batch, const std::string& font);

private:
    Battle& _battle;
    int _messageFrames = 0; ///< since the message came
    Weak<Container> _go;
};

} // namespace battle
