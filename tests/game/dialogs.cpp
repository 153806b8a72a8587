/*
 * Exercises the native dialogs of a controller that runs by itself: how they stack and block the
 * game, how a countdown ends one, and how one leads back to a lost connection. The fixture puts a
 * Kestor on the native layer and makes it known as Common::gameMain; the tests then open dialogs,
 * let time pass with settle and step, and tap the buttons. The reconnect test plays the server
 * itself over a local socket and compares the bytes that arrive.
 */
#include "data/Common.h"
#include "kestor/Kestor.h"
#include "native/NativeConfirm.h"
#include "native/NativeResourceManager.h"
#include "Places.h"
#include "screen/ScreenTest.h"
#include "stage/GpuStage.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

using namespace std::literals;

/// The controller alone, with the packaged pictures.
struct Dialogs : ScreenTest {
    void SetUp() override
    {
        Common::isHaveSound = false; // loaded sounds are never freed
        ScreenTest::SetUp();
        Files::setRoots(kPackage, "none");
        main = make<Kestor>();
        Common::gameMain = main;
        unlisten(main.get(), "addedToStage", main.get()); // so that it opens nothing by itself
        native()->add(main);
    }
    void TearDown() override
    {
        Common::socketConn = nullptr;
        main->dispose();
        main = nullptr;
        NativeResourceManager::instance().deleteResouceByID(NativeConfirm::RESOURCE_ID);
        ScreenTest::TearDown();
    }
    Ref<Kestor> main;
};

TEST_F(Dialogs, coverEverythingAndBlockTouchesOnTheGame)
{
    std::string heard;
    NativeConfirm* first = main->createNativeConfirm("提示", "您已经掉线，请重新连接。");
    listen(first, "complete", main, [&] { heard += "complete "; });
    settle();
    step();
    step();
    EXPECT_FALSE(main->isActivate());
    EXPECT_NEAR(first->width(), GpuStage::viewPort().width, 1);

    main->createNativeConfirm("温馨提示", "第二个", NativeConfirm::ALERT_CANCEL);
    settle();
    step();
    step();
    tap("cancel");
    EXPECT_FALSE(main->isActivate()) << "one still stands";
    tap("confirm");
    EXPECT_EQ(heard, "complete ");
    EXPECT_TRUE(main->isActivate());

    NativeConfirm* counting = main->createNativeConfirm("提示", "{0}", 0);
    listen(counting, "complete", main, [&] { heard += "ended"; });
    // A countdown of 2 is still open after 2.5 seconds and has ended by itself after 3.5.
    counting->appendCountDown(2);
    settle();
    step(2.5);
    EXPECT_EQ(heard, "complete ");
    step(1);
    EXPECT_EQ(heard, "complete ended");
}

TEST_F(Dialogs, offerToReconnectAfterADrop)
{
    auto server = make<SocketServer>();
    ASSERT_TRUE(server->listen(0));
    Ref<Socket> peer;
    listen(server.get(), "connect", server, [&](Event& event) { peer = event.data.object<Socket>(); });
    Common::socketConn = make<ClientSocket>();
    ClientSocket* client = Common::socketConn;
    client->connectServer("127.0.0.1", server->port());
    settle();
    ASSERT_TRUE(client->isConnect() && peer);
    Common::userId = 7;

    peer->write("\0\0\0\x04\x28\xA3"sv); // the beginning of a reply
    peer->close();
    // Emptied so that the ASSERT after the tap proves a second connection, not the first.
    peer = nullptr;
    settle();
    ASSERT_TRUE(client->isAlertTip());
    // Sent without a connection: both have to wait until sendDataAgain.
    DataSendPack::SendData(10401, 1);
    DataSendPack::SendData(10402, 2);
    settle();
    step(0.1);
    client->alertBreakTip();
    EXPECT_EQ(main->count(), 2) << "the spinner, and one dialog at most";

    tap("confirm");
    settle();
    ASSERT_TRUE(client->isConnect() && peer);
    EXPECT_FALSE(client->isAlertTip());
    // Two bytes of command, 0x2773 = 10099, four of body length, 11, then the body. The comparison
    // is exact, so it also shows that 10401 and 10402 are still held back.
    EXPECT_EQ(peer->input().readBytes(peer->input().available()), "\x27\x73\0\0\0\x0B||1|,,,,|17"s);
    client->sendDataAgain(); // as the controller does when the server has accepted the reconnect
    settle();
    // 0x28A1 is 10401. The literals are split because "\x01" followed directly by a digit would be
    // read as one longer escape.
    EXPECT_EQ(peer->input().readBytes(peer->input().available()), "\x28\xA1\0\0\0\x01"
                                                                  "1"
                                                                  "\x28\xA2\0\0\0\x01"
                                                                  "2"s);
    server->dispose();
}
