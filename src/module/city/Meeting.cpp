/*
 * Passes the City:: names of Meeting's public methods to notBuilt(), leaving the _gather fields as
 * they were.
 */
#include "module/city/Meeting.h"

#include "common/Windows.h"

namespace city
{

bool Meeting::talkEvent(Hero* hero)
{
    notBuilt("City::talkEvent");
    // False tells the caller that the leader is still in the street, so it may go on using it.
    return false;
}
bool Meeting::autoJumpStreet()
{
    notBuilt("City::autoJumpStreet");
    return false;
}
void Meeting::pick() { notBuilt("City::pick"); }
void Meeting::stopGather() { notBuilt("City::stopGather"); }

} // namespace city
