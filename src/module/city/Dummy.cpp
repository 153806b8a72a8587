/*
 * Hands out one shared Dummy, made on the first call.
 */
#include "module/city/Dummy.h"

#include "common/Windows.h"

Dummy& Dummy::getInstance(int realHeroNum)
{
    static Ref<Dummy> dummy = make<Dummy>();
    notBuilt("Dummy::getInstance");
    return *dummy;
}

void Dummy::clearAll() {}
