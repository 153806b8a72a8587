/*
 * Walks through the login, server list, confirmation, download and loading screens and takes a
 * picture of each, once per device size. The download window is driven by hand, with progress
 * values set directly, so its states appear without a real transfer. Each picture's name joins the
 * screen and the device.
 */
#include "native/LoginTest.h"
#include "native/update/NativeDownload.h"

struct Size {
    const char* name;
    int width, height;
};

/// Draws the native screens for several device sizes into the gallery.
struct NativeScreens : LoginTest, testing::WithParamInterface<Size> {
    // The base set-up runs first; the window is then closed and opened again in the size under
    // test, before any screen is built.
    void SetUp() override
    {
        LoginTest::SetUp();
        App::instance().close();
        std::string problem;
        ASSERT_TRUE(App::instance().open({GetParam().width, GetParam().height, true}, problem)) << problem;
    }
    void see(const char* what) { look(std::string(what) + "_" + GetParam().name); }
};

TEST_P(NativeScreens, lookRight)
{
    openLogin();
    see("login");
    signIn();
    see("login_server");
    tap("nowServer");
    tap("section0");
    step(0.1);
    see("servers");
    tap("close");
    main->createNativeConfirm("提示", "您已经掉线，请重新连接。");
    settle();
    step(0.1);
    see("confirm");
    tap("cancel");

    // The phase and the package entry give the download window below something to offer.
    Common::updateInfo->accountPhase = 2;
    Common::updateInfo->allPackageList.push(
        Value::record({{"DownPack", 2}, {"Num1", 10}, {"Num2", 20}, {"Num3", 30}, {"Num4", 40}}));
    auto download = make<NativeDownload>(
        true, UpdateMode::Package, [] {}, false);
    main->addNativeComonent(download);
    settle();
    step(0.1);
    see("offer");
    download->switchToDownloading();
    download->updateProgress(0.64);
    step(0.1);
    see("download");
    download->updateProgress(1);
    step(1);
    see("unpack");
    download->closeView();

    Common::loginWin->startLoading();
    step(0.5);
    see("loading");
    Common::loginWin->showRestartWindow();
    see("restart");
}

// GoogleTest finds this by argument type; without it, failures would show the raw bytes of the
// struct.
static void PrintTo(const Size& size, std::ostream* out) { *out << size.name; }

// GoogleTest takes only letters, digits and underscores in these names, as in is16x9.
INSTANTIATE_TEST_SUITE_P(Devices, NativeScreens,
                         testing::Values(Size{"16x9", 1280, 720}, Size{"2x1", 1440, 720}, Size{"4x3", 1024, 768}),
                         [](auto& info) { return std::string("is") + info.param.name; });
