/*
 * Passes the name of each guide request to notBuilt() under "City::", and returns null or a
 * default Point where a result is due.
 */
#include "module/city/GuideHooks.h"

#include "common/Windows.h"

namespace city
{

Node* GuideHooks::getUiButton(const std::string& name)
{
    notBuilt("City::getUiButton");
    // Null for every name, so the caller has to check before using the node.
    return nullptr;
}
void GuideHooks::uiButtonDo(const Touch* touch, const std::string& name) { notBuilt("City::uiButtonDo"); }
Point GuideHooks::coverBoxPos() const
{
    notBuilt("City::coverBoxPos");
    // A default Point, which a caller can't tell from a real position of that value.
    return {};
}
Point GuideHooks::topBoxPos() const
{
    notBuilt("City::topBoxPos");
    return {};
}
Point GuideHooks::box1Pos() const
{
    notBuilt("City::box1Pos");
    return {};
}
Point GuideHooks::box2Pos() const
{
    notBuilt("City::box2Pos");
    return {};
}
void GuideHooks::taskNew(const Touch* touch) { notBuilt("City::taskNew"); }
void GuideHooks::clickTaskNew() { notBuilt("City::clickTaskNew"); }
void GuideHooks::taskNewGuide() { notBuilt("City::taskNewGuide"); }
void GuideHooks::showButton(bool show) { notBuilt("City::showButton"); }
void GuideHooks::clearByUi2() { notBuilt("City::clearByUi2"); }
void GuideHooks::getNew() { notBuilt("City::getNew"); }
void GuideHooks::getNewNoGuide() { notBuilt("City::getNewNoGuide"); }
// Strip, position and icon are all left unused, so two different effects pass the same text.
void GuideHooks::showEffect(const std::string& strip, double x, double y, const std::string& icon)
{
    notBuilt("City::showEffect");
}
void GuideHooks::showTaskEffect(const std::string& strip, double x, double y) { notBuilt("City::showTaskEffect"); }

} // namespace city
