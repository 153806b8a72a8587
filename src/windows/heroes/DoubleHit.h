#pragma once

#include "childclass/DoubleHitClass.h"
#include "data/Windows.h"

/// A drawer at the left edge: the skills of the captain that chain, each with the button that casts it. In a fight the
/// buttons are numbered, too.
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
