#pragma once

#include "platform/event/Event.h"

class Kestor;

namespace kestor
{

/// Lets the updater do its work before the town opens, and when the account reaches a new phase.
class Updates
{
public:
    explicit Updates(Kestor& main) : _main(main) {}

    void checkUpdateAndStartGame();
    void updatePhase(int newPhase, bool openAlways, bool notAlert);

private:
    /// What waits for the end of an update.
    class Watch
    {
    public:
        void start(Kestor& main, std::function<void()> complete);
        void end();

    private:
        std::shared_ptr<Listener> _complete, _cancel;
    };
    void packageDone();
    void phaseDone();

    Kestor& _main;
    Watch _login, _phase;
};

} // namespace kestor
