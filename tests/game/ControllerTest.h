#pragma once

#include "core/Folder.h"
#include "data/Common.h"
#include "kestor/Kestor.h"
#include "kit/BaseUI.h"
#include "native/login/NativeLogin.h"
#include "Places.h"
#include "platform/io/Settings.h"
#include "screen/ScreenTest.h"
#include "server/GameServer.h"
#include "stage/MainRender.h"
#include "windows/events/Activities.h"
#include "windows/goals/Newssign.h"

#include <algorithm>
#include <climits>

/// The whole game with the shipped package, against the local server.
class ControllerTest : public ScreenTest
{
protected:
    void SetUp() override
    {
        ScreenTest::SetUp();
        _alive = INT_MAX; // not checked here: a game keeps objects until its process ends; session.cpp counts them
        Files::setRoots(kPackage, folder.storage());
        Settings::set("wifi", true);
        server = make<GameServer>(kPackage);
        server->habits = Habits(habits);
        ASSERT_TRUE(server->listen());
        Settings::set("serverList", server->address());
        native()->add(make<Kestor>());
        main = Common::gameMain.get();
        settle();
        step(0.1);
    }
    void TearDown() override
    {
        if (HasFailure() && !habits.empty()) std::cout << "The server's habits: " << server->habits.names() << "\n";
        server->dispose();
        if (Common::socketConn) Common::socketConn = nullptr;
        ScreenTest::TearDown();
    }

    /// Goes from the login screen into the game and closes the windows that greet the player.
    void enterGame()
    {
        signIn();
        closeGreetings();
    }
    static void closeGreetings()
    {
        for (WindowSlot* slot : std::initializer_list<WindowSlot*>{&Common::newssignWin, &Common::activitiesWin})
            if (*slot) slot->window()->closeWin();
    }
    /// Signs in through the channel and waits for the list of servers.
    void askForServers()
    {
        tap("joingamebutten");
        step(0.1);
        settle();
    }
    void signIn()
    {
        askForServers();
        tap("joingamebutten");
        settle();
        for (int i = 0; i < 100 && !Common::isLoginFinish; ++i) step(0.1);
        ASSERT_TRUE(Common::isLoginFinish);
        settle();
    }
    /// Converts a place on the stage of 854 x 480 to device pixels.
    Point onStage(Point place) { return Screen::instance().gameStage()->toScreen().apply(place); }
    void push(int code, const Value& body)
    {
        server->push(code, body);
        settle();
    }
    /// How often this code was requested since the last clearRequests().
    int timesAsked(int code) { return int(std::ranges::count(server->requests(), code, &Request::code)); }

    Folder folder;
    std::string habits = std::getenv("HABITS") ? std::getenv("HABITS") : ""; ///< of the server, see server/Habits.h
    Ref<GameServer> server;
    Kestor* main = nullptr;
};
