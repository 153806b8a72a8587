#pragma once

#include "hud/Portraits.h"

namespace hud
{

// The combo points in a box: a row of dark dots, with a fire on each that is filled.
void addPoint(Container* box, int point, Point first); ///< `first`: where the dot of point 0 is
void lightPoint(Container* box, int point);            ///< the dot stays visible under the fire
void fillPoint(Container* box, int point);
void spendPoint(Container* box, int point);

/// The combo points in the leader's portrait, and a bar that fills up to the next one. The values are in Common.
class ComboGauge
{
public:
    explicit ComboGauge(Container* box);
    void initSpBg(int sp, int maxSp);
    void changeSp(int change, bool isAddSp = true); ///< `isAddSp`: may fill a point
    void useSp();                                   ///< spends a point

private:
    Ref<Container> _box;
    Ref<Bar> _spImg;
    Ref<Image> _spPointbg;
};

} // namespace hud
