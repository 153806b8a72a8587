// The local game server: prints the address of its server list and runs until it is terminated. Takes the game's own
// arguments; the accounts are kept in the storage folder.
#include "server/GameServer.h"

#include "platform/io/Files.h"
#include "platform/io/Json.h"
#include "platform/io/Settings.h"
#include "platform/time/Clock.h"
#include "platform/time/Loop.h"

#include <csignal>
#include <cstdio>
#include <sys/stat.h>
#include <thread>

static volatile std::sig_atomic_t ended = 0;

int main(int count, char** arguments)
{
    umask(077); // other users must not read the accounts
    std::string problem;
    if (!Settings::start(count, arguments, problem)) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return 2;
    }
    auto server = make<GameServer>(Files::package());
    if (!server->tables.isOpen()) {
        std::fprintf(stderr, "No sqlite.db in %s: build the package first.\n", Files::package().c_str());
        return 1;
    }
    if (!server->listen()) {
        std::fputs("No free port on the loopback address.\n", stderr);
        return 1;
    }
    Value begins = Settings::get("begins");
    if (!begins.isAbsent() && !parseJson(begins.toText()).isRecord()) {
        std::fprintf(stderr, "The setting \"begins\" is no JSON record: %s\n", begins.toText().c_str());
        return 2;
    }
    std::filesystem::path accounts = Files::storagePath("server.json");
    if (!server->storeAccountsIn(accounts)) {
        std::fprintf(stderr, "Cannot read %s: make it readable, or name another folder with --storage DIR\n",
                     accounts.c_str());
        return 1;
    }
    if (!server->save()) {
        std::fprintf(stderr, "Nothing can be saved in %s: make room there, or name another folder with --storage DIR\n",
                     Files::storage().c_str());
        return 1;
    }
    for (int sign : {SIGTERM, SIGINT, SIGHUP}) std::signal(sign, [](int) { ended = 1; });
    std::puts(server->address().c_str());
    std::fflush(stdout);
    for (double saved = Clock::now(); !ended;) {
        Loop::run();
        server->clearRequests(); // the list of requests is only for tests
        if (Clock::now() - saved > 3000) saved = Clock::now(), server->save();
        std::this_thread::sleep_for(5ms);
    }
    server->save();
}
