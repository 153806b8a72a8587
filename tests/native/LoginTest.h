/*
 * Prepares and clears away what the login tests share: a temporary storage folder, a local game
 * server and the game's main object, which is kept from opening anything by itself. SetUp() has to
 * run in its order, because the server's address exists only once it listens and the game looks it
 * up in the settings. A test then calls openLogin() and, where it needs an account, signIn().
 */
#pragma once

#include "city/Dummy.h"
#include "core/Folder.h"
#include "data/Game.h"
#include "data/LocalStorageSession.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "native/login/NativeLogin.h"
#include "native/NativeConfirm.h"
#include "native/sdk/ChannelSdk.h"
#include "native/StoryManager.h"
#include "native/update/UpdateInfo.h"
#include "native/update/UpdateManager.h"
#include "Places.h"
#include "platform/io/Settings.h"
#include "platform/io/Store.h"
#include "platform/ui/TextInput.h"
#include "screen/ScreenTest.h"
#include "server/GameServer.h"
#include "wire/ClientSocket.h"

/// The shipped package against the local server, with a temporary storage folder.
class LoginTest : public ScreenTest
{
protected:
    void SetUp() override
    {
        UpdateManager::updateManager(); // these are never freed
        StoryManager::storyManager();
        Dummy::getInstance();
        ChannelSdk::init(nullptr);
        Common::isHaveSound = false; // loaded sounds are never freed
        ScreenTest::SetUp();
        // The roots come before the database, which is opened by a relative name.
        Files::setRoots(kPackage, folder.storage());
        SQLite::setLocalSQLServer("sqlite.db");
        Settings::set("wifi", true);
        server = make<GameServer>(kPackage);
        ASSERT_TRUE(server->listen());
        Settings::set("serverList", server->address());
        for (int login : {10000, 10050}) server->reply(login, {}); // no answer, so the game doesn't begin
        main = make<Kestor>();
        Common::gameMain = main;
        unlisten(main.get(), "addedToStage", main.get()); // so that it opens nothing by itself
        native()->add(main);
    }
    void TearDown() override
    {
        // The objects in Common and the managers outlive the fixture, so whatever points to this
        // game is released here, before the game and the server go.
        UpdateManager::updateManager().removeListeners();
        UpdateManager::updateManager().stopNowCloseWindow();
        if (Common::socketConn) Common::socketConn->dispose();
        Common::socketConn = nullptr;
        Common::loginWin = nullptr;
        Common::updateInfo = nullptr;
        NativeResourceManager::instance().clear();
        main->dispose();
        main = nullptr;
        server->dispose();
        server = nullptr;
        ScreenTest::TearDown();
    }

    void openLogin()
    {
        Common::loginWin = make<NativeLogin>();
        main->addNativeComonent(Common::loginWin);
        settle();
        step(0.1);
    }
    void signIn()
    {
        // The values contain a space and signs that have a meaning in an address, so signing in
        // works only if they are escaped.
        Common::loginWin->startLoadZandri("zandri", "u 7&sess=x", "t/k?");
        settle();
        step(0.1);
    }

    // Declared first and therefore destroyed last, after the server and the game.
    Folder folder;
    Ref<GameServer> server;
    Ref<Kestor> main;
};
