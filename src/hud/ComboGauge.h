#pragma once

#include "hud/Portraits.h"

namespace hud
{

/// The combo points in the leader's portrait: a dark dot for each, a fire on those that burn, and a bar that fills up
/// to the next one. What it counts stands in Common.
class ComboGauge
{
public:
    explicit ComboGauge(Container* box);
    void initSpBg(int sp, int maxSp);
    void changeSp(int change, bool isAddSp = true); ///< `isAddSp`: may light a point
    void useSp();                                   ///< spends a point

private:
    Node* dot(int slot) const;
    void light(int slot);

    Ref<Container> _box;
    Ref<Bar> _spImg;
    Ref<Image> _spPointbg;
};

} // namespace hud
