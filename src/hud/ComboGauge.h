#pragma once

#include "hud/Portraits.h"

namespace hud
{

/// The combo points in the leader's portrait: a dark dot for each, with a fire on it if it is filled, and a bar that
/// fills up to the next point. The values are in Common.
class ComboGauge
{
public:
    explicit ComboGauge(Container* box);
    void initSpBg(int sp, int maxSp);
    void changeSp(int change, bool isAddSp = true); ///< `isAddSp`: may fill a point
    void useSp();                                   ///< spends a point

private:
    Node* dot(int slot) const;
    void light(int slot);

    Ref<Container> _box;
    Ref<Bar> _spImg;
    Ref<Image> _spPointbg;
};

} // namespace hud
