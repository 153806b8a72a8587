/*
 * Passes the name of each button bar request to notBuilt(), without touching the city or a button.
 */
#include "module/city/ButtonBar.h"

#include "common/Windows.h"

namespace city
{

void ButtonBar::initHud() { notBuilt("City::initHud"); }
void ButtonBar::initButtonBox() { notBuilt("City::initButtonBox"); }
// City::refreshButtonBox() passes the same string but doesn't call this method; the two are
// independent.
void ButtonBar::refreshButtonBox() { notBuilt("City::refreshButtonBox"); }
void ButtonBar::changeButton() { notBuilt("City::changeButton"); }
void ButtonBar::reSetButton() { notBuilt("City::reSetButton"); }
void ButtonBar::removeFirstButton() { notBuilt("City::removeFirstButton"); }
void ButtonBar::removeOffLineButton() { notBuilt("City::removeOffLineButton"); }
void ButtonBar::removeOffLineButtonEff() { notBuilt("City::removeOffLineButtonEff"); }

} // namespace city
