#pragma once

#include "platform/base/Object.h"

#include <string>

class Container;
class QuadBatch;
class Battle;

namespace battle
{

/// Everything that appears above a fight: messages, banners, the arrow to the next area, single effects.
class Signs
{
public:
    explicit Signs(Battle& battle) : _battle(battle) {}

    void step();                                 ///< fades messages; called every frame
    void battleMessage(const std::string& text); ///< "kind|message"
    void streetTip();
    void bossTip();
    void initGo(); ///< the arrow to the next area
    void deleteGo();
    bool pointsOn() const { return bool(_go); }
    void showEffect(const std::string& name, double x, double y);
    /// Shows "3 5" with pictures, on a background that has the separator.
    static void changeRoundNum(int now, int max, QuadBatch* batch, const std::string& font);

private:
    Battle& _battle;
    int _messageFrames = 0; ///< since the message appeared
    Weak<Container> _go;
};

} // namespace battle
