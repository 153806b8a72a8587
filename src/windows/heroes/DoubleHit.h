#pragma once

#include "childclass/DoubleHitClass.h"
#include "data/Windows.h"

/// A panel that slides in from the left: the captain's combos of skills, each skill with the number of its button. In a
/// fight the buttons show their numbers, too.
class DoubleHit : public DoubleHitClass
{
public:
    void closeWin() override; ///< slides out first

private:
    void initialize() override;
    void touchEvent(TouchEvent& event);
    void showCombos(int captain, const Value& learned);
    void numberButtons();
    void slide(double x, std::function<void()> then = {});

    bool _isClosing = false;
};

namespace Common
{
inline Slot<DoubleHit> doubleHitWin;
}
void openDoubleHitWindow();
