/*
 * Passes City:: names to notBuilt(); no frame listener is set, so _frames stays empty.
 */
#include "module/city/Movement.h"

#include "common/Windows.h"

namespace city
{

// TaskList::start() uses the same label, as the two stop() methods do, so the text alone doesn't
// tell which class was called.
void Movement::start() { notBuilt("City::start"); }
void Movement::stop() { notBuilt("City::stop"); }
void Movement::jumpMap() { notBuilt("City::jumpMap"); }
void Movement::patrolAction(Hero* hero) { notBuilt("City::patrolAction"); }

} // namespace city
