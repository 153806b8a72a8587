/*
 * Runs version updates, content packages and single file downloads against local servers and
 * checks the files, phases and versions they leave behind. The fixture gives the update manager
 * fresh update data and records its complete and cancel events in one string, so a test can see
 * both their order and their number. Downloads go through a partial file and resume from it; an
 * update that fails or is cancelled must leave the version or phase as it was.
 */
#include "core/Archive.h"
#include "core/NextRun.h"
#include "kestor/Jobs.h"
#include "native/LoginTest.h"
#include "native/sdk/SdkExtension.h"
#include "native/update/FileDownload.h"
#include "native/update/UpdateFileList.h"

using namespace std::literals;

/// Updates from a service that can send parts of files.
struct Updates : LoginTest {
    void SetUp() override
    {
        LoginTest::SetUp();
        Settings::set("gameModule", "Kestor");
        info = make<UpdateInfo>();
        info->packageUrl = server->address() + "update/";
        Common::updateInfo = info;
        auto& manager = UpdateManager::updateManager();
        // Appends a word and a space per event, so a package installed and a later one cancelled
        // read "complete cancel ". A doubled event would show as well.
        for (const char* end : {"complete", "cancel"}) listen(&manager, end, main, [this, end] { ends += end + " "s; });
    }
    void TearDown() override
    {
        info = nullptr;
        LoginTest::TearDown();
    }
    std::filesystem::path updated(const std::string& path) { return Files::overridePath(path); }
    // The server's version stays 0.1.8 whatever the list says, so passing another value for to
    // makes a list that doesn't lead to the expected version.
    void offerList(const std::string& entries, const std::string& to = "0.1.8")
    {
        info->serverVersion = "0.1.8";
        server->offer("updateversion/xml/0.1.7.xml", {.body = "<u versionto='" + to + "'>" + entries + "</u>"});
    }

    // The same object as Common::updateInfo, so changes made here reach the update manager at
    // once.
    Ref<UpdateInfo> info;
    std::string ends;
};

static Bytes bigFile()
{
    // 5 << 19 is 2,621,440 bytes, enough for two full segments of 1,048,577 and a shorter third.
    Bytes bytes(5 << 19, 0);
    // The first term alone would repeat every 256 bytes; the slowly growing second one makes bytes
    // put at a wrong offset show up.
    for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = char(i * 7 + i / 1000);
    return bytes;
}

/// Downloads until the file is complete or the connection breaks. The next test runs this in processes of its own.
TEST_F(Updates, DISABLED_oneRun)
{
    std::vector<double> shares;
    bool done = false;
    auto download = make<FileDownload>();
    download->reset("image/big", getenv("ADDRESS"));
    listen(download.get(), "change", main, [&](Event& event) { shares.push_back(event.data.toReal()); });
    listen(download.get(), "complete", main, [&] { done = true; });
    download->download();
    // Steps the game before each look at the condition. A broken connection opens a question
    // instead of completing, so either one ends the run.
    EXPECT_TRUE(runUntil([&] { return step(), done || NativeConfirm::isAnyOpen(); }));
    // Progress may stand still but never fall, also when a run resumes from a partial file.
    EXPECT_TRUE(std::is_sorted(shares.begin(), shares.end()));
}

// Each run is a process of its own, so only what lies on disk can carry over. The first run is cut
// off in its second segment and the second run finishes the file.
TEST(Download, resumesInANewProcess)
{
    Folder folder;
    const Bytes whole = bigFile();
    std::vector<std::string> ranges;
    auto service = make<HttpServer>([&](const HttpServer::Request& request) {
        auto range = request.headers.find("range");
        if (range != request.headers.end()) ranges.push_back(range->second);
        // The second range request breaks off after 999 bytes; the others are answered in full.
        return HttpServer::Response{
            .body = whole, .headers = {{"etag", "1"}}, .cutAfter = ranges.size() == 2 ? 999 : -1};
    });
    service->listen(0);
    // Child processes inherit the environment, so the address has to be set before the first run.
    setenv("ADDRESS", ("http://127.0.0.1:" + std::to_string(service->port()) + "/big").c_str(), 1);
    auto run = [&] { nextRun("oneRun", folder.storage()); };
    auto file = Files::overridePath("image/big"), part = Files::overridePath("image/big_bak");
    run();
    // Exactly the first segment, bytes 0 to 1048576 with both ends included. The 999 bytes of the
    // broken one are not kept, which is why its range is asked for twice below.
    EXPECT_EQ(Files::size(part), 1'048'577);
    EXPECT_EQ(Files::size(file), -1);
    run();
    EXPECT_EQ(ranges, (std::vector{"bytes=0-1048576"s, "bytes=1048577-2097153"s, "bytes=1048577-2097153"s,
                                   "bytes=2097154-2621440"s}));
    EXPECT_EQ(Files::size(part), -1);
    EXPECT_TRUE(Files::load(file) == whole);
    service->dispose();
}

/// The service changes after the first segment of the file has been downloaded.
TEST_F(Updates, trustOnlyBytesOfTheSameFile)
{
    // The change doubles as the file's name, so no case finds the partial file of another. The
    // ranges are those asked for after trying again: the rest alone if the file is unchanged,
    // everything if its etag differs, and everything after a futile request for the rest if the
    // service sends whole files only.
    struct {
        const char* change;
        HttpServer::Response later;
        std::vector<std::string> ranges;
    } cases[] = {
        {"nothing", {.headers = {{"etag", "1"}}}, {"bytes=1048577-2097153"}},
        {"another state", {.headers = {{"etag", "2"}}}, {"bytes=0-1048576", "bytes=1048577-2097153"}},
        {"no parts", {.headers = {{"etag", "1"}}, .whole = true}, {"bytes=1048577-2097153", "bytes=0-1048576"}},
    };
    // Cut to 2,097,153 bytes, which fits into two segments.
    const Bytes file = bigFile().substr(0, 2'097'153);
    HttpServer::Response answer;
    std::vector<std::string> ranges;
    auto service = make<HttpServer>([&](const HttpServer::Request& request) {
        auto range = request.headers.find("range");
        if (range != request.headers.end()) ranges.push_back(range->second);
        return answer;
    });
    service->listen(0);
    for (const auto& [change, later, expected] : cases) {
        auto download = make<FileDownload>();
        download->reset(change, "http://127.0.0.1:" + std::to_string(service->port()) + "/");
        answer = {.body = file, .headers = {{"etag", "1"}}};
        // Makes the second request fail, which leaves one segment on disk and a question on
        // screen.
        listen(download.get(), "change", main, [&] { answer.status = 404; }); // after the first segment
        download->download();
        settle();
        step(0.1);
        // Left in place, the listener would turn the next answers into 404 too, once progress is
        // reported again.
        unlisten(download.get(), "change", main);
        answer = later;
        answer.body = file;
        // Keeps just the requests made after the confirmation.
        ranges.clear();
        tap("confirm");
        settle();
        EXPECT_EQ(ranges, expected) << change;
        EXPECT_TRUE(Files::load(updated(change)) == file) << change;
    }
    service->dispose();
}

TEST_F(Updates, neverTakeMoreBytesThanTheFileHas)
{
    auto service = make<HttpServer>([](const HttpServer::Request& request) {
        if (!request.headers.contains("range")) return HttpServer::Response{.body = std::string(1000, 'f')};
        // Announces 1000 bytes but sends 9 MiB, so a client that trusts the header and stores
        // whatever arrives would overfill the partial file.
        return HttpServer::Response{
            .status = 206, .body = std::string(9 << 20, 'f'), .headers = {{"content-range", "bytes 0-999/1000"}}};
    });
    service->listen(0);
    auto download = make<FileDownload>();
    download->reset("endless", "http://127.0.0.1:" + std::to_string(service->port()) + "/");
    download->download();
    settle();
    step(0.1);
    EXPECT_TRUE(find("confirm")) << "whether to try again";
    EXPECT_EQ(Files::size(updated("endless")), -1);
    EXPECT_LE(Files::size(updated("endless_bak")), 1000);
    download->cancelDownload();
    service->dispose();
}

TEST_F(Updates, installAContentPackageThatOverridesFiles)
{
    auto packaged = Files::load(Files::resolvePath("image/ui/qrk.png"));
    writeZip(folder.path / "a.zip", {{"image/ui/qrk.png", *packaged + "new"}});
    server->offer("updatepackage/2/update.zip", {.body = *Files::load(folder.path / "a.zip")});
    info->accountPhase = 2;
    info->allPackageList.push(Value::record({{"DownPack", 2}, {"Num1", 10}, {"Num2", 20}, {"Num3", 30}, {"Num4", 40}}));

    // The second round asks again while the first offer is still open. It must not count as
    // consent, and later just one complete event may come.
    for (int pushed = 0; pushed < 2; ++pushed) {
        UpdateManager::updateManager().updatePackageWithDynamic();
        settle();
        step(0.1);
    }
    EXPECT_EQ(info->clientPhase(), 1) << "nobody has agreed yet";
    EXPECT_TRUE(main->isActivate());
    tap("dlDownBt");
    EXPECT_FALSE(main->isActivate()) << "the game takes no touches";
    settle();
    EXPECT_EQ(ends, "complete ");
    EXPECT_EQ(info->clientPhase(), 2);
    // A newly made object reads the phase too, so it was stored and not just changed in memory.
    EXPECT_EQ(UpdateInfo().clientPhase(), 2);
    EXPECT_EQ(Files::size(updated("temp/update.zip")), -1);
    EXPECT_TRUE(Files::readNow("image/ui/qrk.png") == *packaged + "new");

    // The next package contains a path outside of its folder.
    writeZip(folder.path / "b.zip", {{"good", "1"}, {"../escaped", "2"}});
    server->offer("updatepackage/3/update.zip", {.body = *Files::load(folder.path / "b.zip")});
    UpdateManager::updateManager().updatePackageWithDynamic();
    settle();
    step(0.1);
    // One folder above the overriding files, where the entry would land if its path were followed.
    EXPECT_FALSE(std::filesystem::exists(folder.path / "storage/escaped"));
    // A valid entry of a refused package must not be installed either; the package counts as a
    // whole.
    EXPECT_FALSE(std::filesystem::exists(updated("good")));
    EXPECT_EQ(info->clientPhase(), 2);
    tap("cancel"); // instead of trying again
    EXPECT_EQ(ends, "complete cancel ");
    EXPECT_TRUE(main->isActivate());
    EXPECT_FALSE(isShown("NativeDownload"));
}

TEST_F(Updates, showEachPackageAlsoIfTheAccountReachesItsPhaseMeanwhile)
{
    writeZip(folder.path / "a.zip", {{"note", "new"}});
    server->offer("updatepackage/2/update.zip", {.body = *Files::load(folder.path / "a.zip")});
    info->accountPhase = 2;
    main->jobs->updates.checkUpdateAndStartGame();
    settle();
    step(0.1);
    // Raises the target while the offer for phase 2 is still waiting. Phase 2 must be installed
    // first, and the window then goes on with 3 instead of closing.
    main->jobs->updates.updatePhase(3);
    tap("dlDownBt");
    settle();
    step(0.1);
    EXPECT_EQ(info->clientPhase(), 2);
    EXPECT_TRUE(isShown("NativeDownload")) << "the third one is being downloaded";
    tap("cancel"); // it isn't there
}

TEST_F(Updates, installAPackageThatWasCancelledWhileUnpacking)
{
    writeZip(folder.path / "a.zip", {{"note", "new"}});
    server->offer("updatepackage/2/update.zip", {.body = *Files::load(folder.path / "a.zip")});
    auto& manager = UpdateManager::updateManager();
    // Passing true starts the download without an offer to tap. The loop below stops as soon as
    // the zip is in place, before its contents are installed.
    manager.updatePackageWithDynamic(true);
    while (Files::size(updated("temp/update.zip")) < 0) step();
    main->jobs->session.backLogin(); // after a kick
    settle();
    // Unpacking may still run after the cancel, but must not raise the phase. What it leaves
    // behind must not hinder the second attempt either.
    EXPECT_EQ(info->clientPhase(), 1);
    manager.updatePackageWithDynamic(true);
    settle();
    step(0.1);
    settle();
    EXPECT_EQ(info->clientPhase(), 2);
    EXPECT_EQ(ends, "cancel complete ");
}

TEST_F(Updates, closeTheirQuestionsWhenTheyEnd)
{
    writeZip(folder.path / "a.zip", {{"note", "new"}});
    server->offer("updatepackage/2/update.zip", {.body = *Files::load(folder.path / "a.zip")});
    auto& manager = UpdateManager::updateManager();
    // Each button opens a further question on top of the download window, and the check makes sure
    // it is there before the caller ends the update.
    auto ask = [&](bool notAlert, const char* button) {
        manager.updatePackageWithDynamic(notAlert);
        settle();
        step(0.1);
        tap(button);
        EXPECT_TRUE(NativeConfirm::isAnyOpen()) << button;
    };
    Settings::set("wifi", false);
    ask(false, "dlDownBt"); // asks whether it may use mobile data
    manager.stopNowCloseWindow();
    EXPECT_FALSE(NativeConfirm::isAnyOpen());
    ask(true, "dlCloseBt"); // asks whether to cancel, but the download is complete by then
    manager.closeUpdateWindow();
    EXPECT_FALSE(NativeConfirm::isAnyOpen());
}

TEST_F(Updates, installTheNewestVersionFileByFile)
{
    openLogin();
    // Prepares one file for each decision: same has the listed size and stays, old is listed
    // without a size and goes, must is replaced despite its matching size because it is mandatory,
    // and the signature is replaced although its size matches too.
    Files::save(updated("same"), "12345");
    Files::save(updated("old"), "1");
    Files::save(updated("must"), "12345");
    Files::save(updated("Kestor.sig"), "12345"); // of an older program
    // The new contents are as long as the old ones, 5 bytes, so only comparing the contents shows
    // which files were replaced. The space and the # in a name must survive the way into a web
    // address.
    for (const char* name : {"new #1", "must", "Kestor", "Kestor.sig"})
        server->offer("latest/"s + name, {.body = "54321"});
    // The last entry needs phase 2 while the client is at 1. The server doesn't have that file, so
    // trying to fetch it would make the update fail.
    offerList(R"(<f name='Kestor' size='5'/><f name='Kestor.sig' size='5'/><f name='same' size='5'/><f name='old'/>
                 <f name='must' size='5' ismandatory='yes'/><f name='new #1' size='5'/><f name='later' size='5' lowphase='2'/>)");
    std::string files;
    auto list = Xml::parse(R"(<u><f name='Kestor'/><f name='a'/><f name='b' lowphase='9'/><f name='c'/></u>)");
    // At phase 1 the queue leaves out b, which needs 9, and moves Kestor from first to last, so
    // the program is replaced after the other files.
    for (UpdateFileList queue(*list, 1); auto file = queue.nextUpdateFile();) files += file->fileName + " ";
    EXPECT_EQ(files, "a c Kestor ");

    auto isHalf = [] { return LocalStorageSession::localStorageSession().getFlag("unfinishedProgram"); };
    UpdateManager::updateManager().checkUpdateVersion();
    while (Files::size(updated("new #1")) < 0) step();
    EXPECT_TRUE(isHalf()) << "the launcher waits for the program";
    // Closing the windows must not stop an update that is half done; the remaining files still
    // arrive.
    main->closeAllWinodws(); // as after a reconnect
    settle();
    EXPECT_FALSE(isHalf());
    EXPECT_EQ(Files::load(updated("new #1")), "54321");
    EXPECT_EQ(Files::load(updated("must")), "54321");
    EXPECT_EQ(Files::load(updated("same")), "12345");
    EXPECT_EQ(Files::load(updated("Kestor")), "54321");
    EXPECT_EQ(Files::load(updated("Kestor.sig")), "54321");
    EXPECT_EQ(Files::size(updated("old")), -1);
    EXPECT_EQ(info->clientVersion(), "0.1.8");
    EXPECT_TRUE(find("confirmbutten")) << "the game asks to restart";
    // Neither event comes when a restart is needed; the question to restart takes their place.
    EXPECT_EQ(ends, "");
}

TEST_F(Updates, endOnceWhateverHappens)
{
    openLogin();
    // Answers successfully but with text longer than the 5 bytes listed, so the size has to reveal
    // that this isn't the file.
    server->offer("latest/page", {.body = "The service is being maintained."});
    // Empty taps stand for an update that ends by itself. The others stop at a question: a list
    // for the wrong version, a path leaving the folder, a missing file, one of the wrong size and
    // a list that can't be parsed.
    struct {
        const char *list, *to, *taps, *ends;
    } cases[] = {
        {"<f name='gone'/>", "0.1.8", "", "complete "},
        {"<f name='gone'/>", "0.1.9", "cancel", "cancel "},
        {"<f name='../gone'/>", "0.1.8", "cancel", "cancel "},
        {"<f name='missing' size='5'/>", "0.1.8", "cancel", "cancel "},
        {"<f name='page' size='5'/>", "0.1.8", "cancel", "cancel "},
        {"<", "0.1.8", "cancel", "cancel "},
    };
    for (const auto& [list, to, taps, expected] : cases) {
        ends.clear();
        // The first case raises the version to 0.1.8; without this reset the following ones would
        // have nothing to update.
        info->setClientVersion("0.1.7");
        offerList(list, to);
        UpdateManager::updateManager().checkUpdateVersion();
        settle();
        step(0.1);
        if (*taps) tap(taps);
        EXPECT_EQ(ends, expected) << list;
        EXPECT_EQ(info->clientVersion(), *taps ? "0.1.7" : "0.1.8") << list;
        UpdateManager::updateManager().closeUpdateWindow();
        EXPECT_TRUE(find("joingamebutten")) << "the login box is back";
    }
    ends.clear();
    Settings::set("wifi", false);
    UpdateManager::updateManager().checkUpdateVersion();
    settle();
    step(0.1);
    tap("cancel"); // refuses mobile data
    EXPECT_EQ(ends, "cancel ");
    UpdateManager::updateManager().checkUpdateVersion();
    // Stops the check before settle lets its answers in, so a late one must not open a question.
    UpdateManager::updateManager().stopNowCloseWindow(); // the player was kicked out
    EXPECT_FALSE(NativeConfirm::isAnyOpen()) << "nobody could accept the update any more";
}
