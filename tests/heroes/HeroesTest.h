#pragma once

#include "battle/FightTest.h"
#include "data/RoleObj.h"

/// The windows in which heroes are improved, opened in the town.
class HeroesTest : public FightTest
{
protected:
    void press(const std::string& name)
    {
        tap(name);
        settle();
        step(0.4);
    }
    /// The requests with codes in this range since the last call.
    std::string sent(int from, int to)
    {
        std::string all;
        for (const Request& request : server->requests())
            if (request.code >= from && request.code <= to) all += request.text() + "; ";
        server->clearRequests();
        return all;
    }
    RoleObj& heroOfClass(int role) { return *Common::roleInfoList[size_t(role)]; }
};
