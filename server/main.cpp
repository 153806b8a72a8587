// The local game server: prints the address of its server list and serves until it is ended.
#include "server/Peer.h"

#include "platform/time/Clock.h"
#include "platform/time/Loop.h"

#include <cstdio>
#include <thread>

int main(int count, char** arguments)
{
    if (count != 2) {
        std::fputs("usage: LocalServer <package folder>\n", stderr);
        return 2;
    }
    auto peer = make<Peer>(arguments[1]);
    if (!peer->tables.isOpen()) {
        std::fprintf(stderr, "No sqlite.db in %s: build the package first.\n", arguments[1]);
        return 1;
    }
    if (!peer->listen()) {
        std::fputs("No free port on the loopback address.\n", stderr);
        return 1;
    }
    std::puts(peer->address().c_str());
    std::fflush(stdout);
    while (true) {
        Loop::run();
        peer->forget(); // only tests ask what was sent
        std::this_thread::sleep_for(5ms);
    }
}
