// The launcher: removes the updates of an older build, runs the game as a child process, and runs it again if asked to.
//
// It runs the packaged program `gameModule`, or the updated copy in the override folder. That copy needs a valid
// signature beside it, and a number not lower than that of any copy that ran before. Exactly the checked bytes are run.
// The setting `updateKey` is the public key in hexadecimal; without it no copy runs. tools/signer makes key and
// signature.
//
// The game records how far it has come (StartMark). If two starts in a row end while it is loading, or the updated
// program is refused or doesn't start, the override folder is deleted, and the updater downloads everything again. If
// the same version fails again, the packaged game runs without the folder until there is another version.
//
// A packaged program never reads files that belong to another program, so it can also run while an update is
// incomplete. On devices that allow no child processes, launcher and game are linked together.
#include "GameShell.h"

#include "platform/app/App.h"
#include "platform/base/Log.h"
#include "platform/io/Files.h"
#include "platform/io/Settings.h"
#include "platform/io/StartMark.h"
#include "platform/io/Store.h"
#include "platform/time/Clock.h"
#include "platform/time/Loop.h"

#include <algorithm>
#include <csignal>
#include <fcntl.h>
#include <spawn.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/wait.h>

namespace fs = std::filesystem;

constexpr const char* THE_SHELL_SO_OBJECT_NAME = "TheShellSoObjectName";
constexpr const char* THE_SHELL_SO_OBJECT_CODE = "TheShellObjectCode";
constexpr const char* UPDATE_RECORD_OBJECT = "Kestor_Session_Manager";

constexpr const char* kInstalled = "updateRecordObject"; // the game's record of installed versions and packages

// What the launcher stores besides its version
constexpr const char* kStaleOverride = "staleOverride"; // a folder of updates that could not be moved away
constexpr const char* kRenewed = "renewedVersion";      // the version that was downloaded again because it didn't work
constexpr const char* kClosed = "closedVersion";        // the version that didn't work the second time, either
constexpr const char* kFailedStarts = "failedStarts";   // number of starts that failed in a row
constexpr const char* kHighest = "highestProgram";      // the highest number of an updated program that ran

constexpr int kMostFailedStarts = 2, kMostRestarts = 5;
constexpr double kQuickEnd = 10'000, kQuickRestart = 2'000;

static fs::path discarded() { return Files::storagePath("RES_UPDATE.old"); }

/// Moves the override folder away, since its files were made for another build or don't work. It is deleted later,
/// while the game runs. False if it can't be moved.
static bool clearOverride()
{
    fs::path folder = Files::storagePath("RES_UPDATE");
    std::error_code error;
    fs::remove_all(discarded(), error);
    return !fs::exists(folder, error) || Files::move(folder, discarded());
}

static Store session() { return Store(Store::fileOf(UPDATE_RECORD_OBJECT)); }

static void discardUpdate(Store& shell)
{
    bool isCleared = clearOverride();
    if (isCleared) session().remove(kInstalled); // it describes files that are gone
    shell.set(kStaleOverride, !isCleared);
}

static void checkVersion(Store& shell)
{
    std::string known = shell.get(THE_SHELL_SO_OBJECT_CODE).toText();
    bool isNew = !known.empty() && known != THE_SHELL_VERSION_CODE;
    if (isNew) session().clear();
    if (isNew || shell.get(kStaleOverride).toBool()) discardUpdate(shell);
    if (known != THE_SHELL_VERSION_CODE) shell.set(THE_SHELL_SO_OBJECT_CODE, THE_SHELL_VERSION_CODE);
}

// Updates that do not work -----------------------------------------------------------------------------------

/// The version of the files in the override folder.
static std::string updatedVersion() { return "v" + session().get(kInstalled)["clientVersion"].toText(); }

/// Whether the packaged game runs without the override folder.
static bool isClosed(const Store& shell)
{
    bool isHalf = session().get("localValueString")["unfinishedProgram"].toBool(); // the updater continues at the login
    return isHalf || shell.get(kStaleOverride).toBool() || shell.get(kClosed).text() == updatedVersion();
}

/// The first time, deletes the override folder, so that the updater downloads everything again. If the same version
/// fails again, the packaged game runs alone until there is another version.
static void giveUpUpdate(Store& shell, std::string_view why)
{
    StartMark::clear();
    shell.set(kFailedStarts, 0);
    if (isClosed(shell) || !fs::exists(Files::overridePath(""))) return;
    logLine(std::string(why) + ": the packaged game runs");
    std::string version = updatedVersion();
    if (shell.get(kRenewed).text() == version) return shell.set(kClosed, version);
    shell.set(kRenewed, version);
    discardUpdate(shell);
}

static void judgeLastStart(Store& shell)
{
    if (StartMark::reached() == StartMark::kTown) shell.remove(kRenewed);
    int failed = StartMark::reached() == StartMark::kLoading ? shell.get(kFailedStarts).toInt() + 1 : 0;
    StartMark::clear();
    shell.set(kFailedStarts, failed);
    if (failed >= kMostFailedStarts) giveUpUpdate(shell, "The game did not get past its loading screens");
}

// The updated program ----------------------------------------------------------------------------------------

struct Program {
    Bytes bytes;
    int64_t number = 0;
};

/// Whether the signature belongs to this program and was made with the package's key.
static bool isSigned(const Program& program, const Bytes& signature)
{
    std::string hex = Settings::get("updateKey").toText();
    unsigned char key[crypto_sign_PUBLICKEYBYTES];
    size_t size = 0;
    if (sodium_init() < 0 || signature.size() <= crypto_sign_BYTES ||
        sodium_hex2bin(key, sizeof key, hex.data(), hex.size(), nullptr, &size, nullptr) != 0 || size != sizeof key)
        return false;
    crypto_sign_state state = signedState(program.bytes, signature.substr(crypto_sign_BYTES));
    return crypto_sign_final_verify(&state, reinterpret_cast<const unsigned char*>(signature.data()), key) == 0;
}

/// The program in the override folder, if it may run.
static std::optional<Program> updatedProgram(Store& shell, const std::string& module)
{
    fs::path copy = Files::overridePath(module);
    if (isClosed(shell) || Files::size(copy) < 0) return {};
    auto bytes = Files::load(copy), signature = Files::load(Files::overridePath(module + ".sig"));
    if (bytes && signature && signature->size() > crypto_sign_BYTES) {
        Program program{std::move(*bytes), Value(signature->substr(crypto_sign_BYTES)).toInt64()};
        if (isSigned(program, *signature) && program.number >= shell.get(kHighest).toInt64()) return program;
    }
    giveUpUpdate(shell, "The updated program is older than the last one or has no valid signature");
    return {};
}

/// Writes the program to a nameless file that nobody can change, so that exactly the checked bytes run. Returns its
/// path; empty on failure.
static fs::path sealed(const Bytes& program)
{
    // Stays open in the child: the interpreter of a script opens it again.
    int file = memfd_create("game", MFD_ALLOW_SEALING);
    size_t written = 0;
    for (ssize_t count; written < program.size(); written += size_t(count))
        if ((count = write(file, program.data() + written, program.size() - written)) <= 0) break;
    if (written == program.size() &&
        fcntl(file, F_ADD_SEALS, F_SEAL_WRITE | F_SEAL_GROW | F_SEAL_SHRINK | F_SEAL_SEAL) == 0)
        return "/proc/self/fd/" + std::to_string(file);
    close(file);
    return {};
}

/// Whether a signal comes from a crash. Others come from the player, or from a system that is short of memory.
static bool isCrash(int sign)
{
    constexpr int kCrashes[] = {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGTRAP, SIGSYS};
    return std::find(std::begin(kCrashes), std::end(kCrashes), sign) != std::end(kCrashes);
}

/// Whether the system couldn't load the program, for instance because it was built for a newer system.
static bool isUnloadable(int code) { return code == 127 || (code == 1 && StartMark::reached().empty()); }

static pid_t child = 0;
constexpr int kNotStarted = -1;

/// Runs a program until it ends and returns its exit code.
static int run(const fs::path& program, std::vector<std::string> arguments)
{
    arguments.insert(arguments.begin(), program.string());
    std::vector<char*> words;
    for (std::string& argument : arguments) words.push_back(argument.data());
    words.push_back(nullptr);
    double begin = Clock::now();
    if (posix_spawn(&child, program.c_str(), nullptr, nullptr, words.data(), environ) != 0) return kNotStarted;
    for (int sign : {SIGTERM, SIGHUP}) std::signal(sign, [](int sign) { kill(child, sign); });
    std::signal(SIGINT, [](int) {}); // the child gets this signal, too
    int status = 0;
    while (waitpid(child, &status, 0) < 0 && errno == EINTR) {
    }
    if (!WIFSIGNALED(status)) return isUnloadable(WEXITSTATUS(status)) ? kNotStarted : WEXITSTATUS(status);
    if (!isCrash(WTERMSIG(status))) return 128 + WTERMSIG(status);
    logLine("The game crashed with signal " + std::to_string(WTERMSIG(status)));
    if (StartMark::reached().empty()) return kNotStarted;
    bool isQuick = Clock::now() - begin < kQuickEnd;
    // A quick crash at the login counts as a failed start.
    if (isQuick && StartMark::reached() == StartMark::kLogin) StartMark::set(StartMark::kLoading);
    return 1;
}

static int runUpdated(Store& shell, const Program& program, const std::vector<std::string>& arguments)
{
    fs::path file = sealed(program.bytes);
    if (file.empty()) return kNotStarted;
    // Stored before the start, since on a phone the launcher often ends together with the game.
    int64_t before = shell.get(kHighest).toInt64();
    if (program.number != before) shell.set(kHighest, program.number);
    int code = run(file, arguments);
    if (code == kNotStarted) shell.set(kHighest, before);
    close(std::stoi(file.filename()));
    return code;
}

/// Lets only one game use a storage folder. The lock ends with the launcher and its game.
static bool lockStorage()
{
    fs::path file = Files::storagePath("lock");
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    int lock = open(file.c_str(), O_RDWR | O_CREAT, 0600);
    return lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

/// Runs the game until it ends without asking to be run again. Returns its exit code.
static int runGame(Store& shell, const std::vector<std::string>& arguments)
{
    std::string module = Settings::get("gameModule").toText();
    int code = App::kRestartCode, restarts = 0;
    while (code == App::kRestartCode) {
        judgeLastStart(shell);
        auto updated = updatedProgram(shell, module);
        Files::remove(nullptr, discarded(), [](bool) {}); // also one that an earlier start has left behind
        auto words = arguments;
        if (isClosed(shell)) words.insert(words.end(), {"--set", "closedOverride=1"});
        double begin = Clock::now();
        code = updated ? runUpdated(shell, *updated, words) : run(Files::package() / module, words);
        restarts = Clock::now() - begin < kQuickRestart ? restarts + 1 : 0;
        if (code == App::kRestartCode && restarts > kMostRestarts) code = kNotStarted;
        if (code != kNotStarted || !updated) continue;
        giveUpUpdate(shell, "The updated program does not start");
        code = App::kRestartCode;
        restarts = 0;
    }
    return code;
}

int main(int count, char** arguments)
{
    umask(077); // other users can't read the game's files
    std::string problem;
    if (!Settings::start(count, arguments, problem)) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return 1;
    }
    if (!lockStorage()) {
        std::fprintf(stderr, "The game is running already: end it, or name another folder with --storage DIR (%s)\n",
                     Files::storage().c_str());
        return 1;
    }
    Store shell(Store::fileOf(THE_SHELL_SO_OBJECT_NAME));
    checkVersion(shell);

    std::vector<std::string> passed(arguments + 1, arguments + count);
    passed.insert(passed.end(), {"--package", Files::package().string(), "--storage", Files::storage().string()});
    int code = runGame(shell, passed);
    Loop::waitForWork(); // the deletion may still be running
    if (code != kNotStarted) return code;
    std::fprintf(stderr, "The game does not start: build the package again (%s)\n",
                 (Files::package() / Settings::get("gameModule").toText()).c_str());
    return 1;
}
