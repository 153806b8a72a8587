/*
 * Passes City:: names to notBuilt(); _plotVos, the loader and the route tiles stay as they were
 * constructed.
 */
#include "module/city/Streets.h"

#include "common/Windows.h"

namespace city
{

// Only the reference is stored and no loading begins, so the City must outlive this object.
Streets::Streets(City& city) : _city(city) {}
void Streets::loadResource() { notBuilt("City::loadResource"); }
void Streets::loadNpc(int streetId) { notBuilt("City::loadNpc"); }
void Streets::changeCity(int cityId, const std::string& cityPic, bool isJump) { notBuilt("City::changeCity"); }
void Streets::worldJump(int cityLayoutId) { notBuilt("City::worldJump"); }
void Streets::refreshStreet(int cityLayoutId) { notBuilt("City::refreshStreet"); }
void Streets::doJumpStreet() { notBuilt("City::doJumpStreet"); }
// The parameter has the name of city::releaseLooks(), so inside this body the plain name means the
// bool and the function needs its namespace in front.
void Streets::clearAllRole(bool releaseLooks) { notBuilt("City::clearAllRole"); }
void Streets::cityloadFinish() { notBuilt("City::cityloadFinish"); }
void Streets::loadPlotData() { notBuilt("City::loadPlotData"); }

} // namespace city
