/*
 * Boots the game against a GameServer in the same process and steps it by hand, so that a
 * benchmark decides when a frame happens. enterTown holds the clock, opens an offscreen app, signs
 * in and steps frames until the town can be used. After that the caller moves time on, by frames()
 * or by its own steps of a sixtieth.
 */
#pragma once

#include "city/City.h"
#include "data/Game.h"
#include "kestor/Kestor.h"
#include "native/login/NativeLogin.h"
#include "platform/app/App.h"
#include "platform/base/Log.h"
#include "platform/display/Screen.h"
#include "platform/io/Settings.h"
#include "platform/net/Socket.h"
#include "platform/time/Clock.h"
#include "platform/time/Loop.h"
#include "server/GameServer.h"
#include "stage/actors/Hero.h"
#include "wire/ClientSocket.h"

inline void frames(int count)
{
    for (; count > 0; --count) {
        Loop::waitForWork();
        Clock::step(1000 / 60.0);
        App::instance().frame(1 / 60.0);
    }
}

// Read when enterTown first opens the app, so a benchmark that wants another size must set them
// before that call.
inline int screenWidth = 854, screenHeight = 480;

/// Starts the whole game against a local server and signs in. Returns when the town is open.
inline GameServer& enterTown()
{
    // Kept for the life of the process: a second benchmark gets the running game back and skips
    // the setup.
    static Ref<GameServer> server;
    if (server) return *server;
    std::string problem;
    setLogSink([](const std::string&) {});
    Clock::hold();
    if (!App::instance().open({.width = screenWidth, .height = screenHeight, .offscreen = true}, problem))
        throw std::runtime_error(problem);
    auto storage = std::filesystem::temp_directory_path() / "town_bench";
    std::filesystem::remove_all(storage);
    Files::setRoots(PACKAGE, storage);
    server = make<GameServer>(PACKAGE);
    server->listen();
    Settings::set("serverList", server->address());
    Settings::set("wifi", true);
    Screen::instance().nativeRoot()->add(make<Kestor>());
    frames(20);
    Common::loginWin->startLoadZandri("local", "player", "token");
    while (!Common::socketConn || !Common::socketConn->isConnect()) frames(1);
    Common::loginWin->sdkLogin();
    while (Common::loginWin || !Common::cityWin->_myHero || Common::gameMain->_mask) frames(1);
    return *server;
}
