#pragma once

#include "platform/event/Event.h"

class Kestor;

namespace kestor
{

/// Runs the updater before the town opens, and when the account reaches a new phase.
class Updates
{
public:
    explicit Updates(Kestor& main) : _main(main) {}

    void checkUpdateAndStartGame();
    void updatePhase(int newPhase, bool openAlways = false, bool notAlert = false);

private:
    void packageDone();
    void phaseDone();

    Kestor& _main;
    Ref<Object> _login, _phase; ///< they own the callbacks for the end of an update
};

} // namespace kestor
