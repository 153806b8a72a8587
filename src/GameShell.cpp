// The launcher: clears what an older build left behind, starts the game as a child and starts it again when asked to.
#include "platform/app/App.h"
#include "platform/base/Log.h"
#include "platform/io/Files.h"
#include "platform/io/Settings.h"
#include "platform/io/Store.h"
#include "platform/time/Clock.h"
#include "platform/time/Loop.h"

#include <algorithm>
#include <csignal>
#include <fcntl.h>
#include <sodium.h>
#include <spawn.h>
#include <sys/file.h>
#include <sys/wait.h>

namespace fs = std::filesystem;

constexpr const char* THE_SHELL_SO_OBJECT_NAME = "TheShellSoObjectName";
constexpr const char* THE_SHELL_SO_OBJECT_CODE = "TheShellObjectCode";
constexpr const char* THE_SHELL_VERSION_CODE = "CODE_THE_NEW_VERSION_26";
constexpr const char* UPDATE_RECORD_OBJECT = "Kestor_Session_Manager";

constexpr const char* kInstalled = "updateRecordObject"; // the game's record of versions and packages

// Besides the version the launcher remembers
constexpr const char* kStaleOverride = "staleOverride"; // an older build's folder that could not be moved away
constexpr const char* kBrokenModule = "brokenModule";   // the signature of a copy that did not start

static fs::path discarded() { return Files::storagePath("RES_UPDATE.old"); }

/// What the updater brought belongs to the build that it was made for: out of the way at once, deleted beside the game.
/// False when it has to stay.
static bool clearOverride()
{
    fs::path folder = Files::storagePath("RES_UPDATE");
    std::error_code error;
    fs::remove_all(discarded(), error);
    return !fs::exists(folder, error) || Files::move(folder, discarded());
}

static void checkVersion(Store& shell)
{
    std::string known = shell.get(THE_SHELL_SO_OBJECT_CODE).toText();
    bool isNew = !known.empty() && known != THE_SHELL_VERSION_CODE;
    Store session(Store::fileOf(UPDATE_RECORD_OBJECT));
    if (isNew) session.clear();
    if (isNew || shell.get(kStaleOverride).toBool()) {
        bool isCleared = clearOverride();
        if (isCleared) session.remove(kInstalled); // what it names has gone with the folder
        shell.set(kStaleOverride, !isCleared);
    }
    if (known != THE_SHELL_VERSION_CODE) shell.set(THE_SHELL_SO_OBJECT_CODE, THE_SHELL_VERSION_CODE);
}

/// Whether the Ed25519 signature beside the file fits the package's key.
static bool isSigned(const Bytes& program, const Bytes& signature)
{
    std::string hex = Settings::get("updateKey").toText();
    unsigned char key[crypto_sign_PUBLICKEYBYTES];
    size_t size = 0;
    auto bytes = [](const Bytes& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    return sodium_init() >= 0 && signature.size() == crypto_sign_BYTES &&
           sodium_hex2bin(key, sizeof key, hex.data(), hex.size(), nullptr, &size, nullptr) == 0 &&
           size == sizeof key &&
           crypto_sign_verify_detached(bytes(signature), bytes(program), program.size(), key) == 0;
}

static std::string hexOf(const Bytes& bytes)
{
    std::string hex(bytes.size() * 2 + 1, 0);
    sodium_bin2hex(hex.data(), hex.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    hex.pop_back();
    return hex;
}

/// The signature of the updated module when it may run, else nothing.
static std::string updatedModule(const Store& shell, const std::string& module)
{
    fs::path copy = Files::resolvePath(module, true);
    if (shell.get(kStaleOverride).toBool() || Files::size(copy) < 0) return {};
    auto program = Files::load(copy), signature = Files::load(Files::resolvePath(module + ".sig", true));
    if (!program || !signature || !isSigned(*program, *signature)) {
        logLine("The updated game has no valid signature: the packaged one runs");
        return {};
    }
    if (shell.get(kBrokenModule).toText() == hexOf(*signature)) {
        logLine("The updated game did not start before: the packaged one runs");
        return {};
    }
    std::error_code error;
    fs::permissions(copy, fs::perms::owner_exec, fs::perm_options::add, error);
    return hexOf(*signature);
}

/// What a program brings upon itself. Others come from the player or from a system that is short of memory.
static bool isCrash(int sign)
{
    constexpr int kCrashes[] = {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGTRAP, SIGSYS};
    return std::find(std::begin(kCrashes), std::end(kCrashes), sign) != std::end(kCrashes);
}

static pid_t child = 0;
constexpr int kNotStarted = -1;

/// Runs a program to its end and gives its exit code.
static int run(const fs::path& program, std::vector<std::string> arguments)
{
    arguments.insert(arguments.begin(), program.string());
    std::vector<char*> words;
    for (std::string& argument : arguments) words.push_back(argument.data());
    words.push_back(nullptr);
    double begin = Clock::now();
    if (posix_spawn(&child, program.c_str(), nullptr, nullptr, words.data(), environ) != 0) return kNotStarted;
    for (int sign : {SIGTERM, SIGHUP}) std::signal(sign, [](int sign) { kill(child, sign); });
    std::signal(SIGINT, [](int) {}); // the child has its own
    int status = 0;
    while (waitpid(child, &status, 0) < 0 && errno == EINTR) {
    }
    if (!WIFSIGNALED(status)) return WEXITSTATUS(status) == 127 ? kNotStarted : WEXITSTATUS(status);
    if (!isCrash(WTERMSIG(status))) return 128 + WTERMSIG(status);
    return Clock::now() - begin < 10'000 ? kNotStarted : 1;
}

/// One game at a time on a storage folder; the lock goes with the launcher and its game.
static bool lockStorage()
{
    fs::path file = Files::storagePath("lock");
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    int lock = open(file.c_str(), O_RDWR | O_CREAT, 0600);
    return lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

int main(int count, char** arguments)
{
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
    Files::remove(nullptr, discarded(), [](bool) {}); // also what an earlier start did not finish

    std::vector<std::string> passed(arguments + 1, arguments + count);
    for (const fs::path& root : {Files::package(), Files::storage()})
        passed.insert(passed.end(), {root == Files::package() ? "--package" : "--storage", root.string()});
    if (shell.get(kStaleOverride).toBool()) passed.insert(passed.end(), {"--set", "closedOverride=1"});

    std::string module = Settings::get("gameModule").toText();
    int code = App::kRestartCode;
    while (code == App::kRestartCode) {
        std::string updated = updatedModule(shell, module);
        code = run(updated.empty() ? Files::package() / module : Files::resolvePath(module, true), passed);
        if (code != kNotStarted || updated.empty()) continue;
        logLine("The updated game does not start: the packaged one runs");
        shell.set(kBrokenModule, updated);
        code = App::kRestartCode;
    }
    Loop::waitForWork(); // the removal, when the game was quicker
    if (code != kNotStarted) return code;
    std::fprintf(stderr, "The game does not start: build the package again (%s)\n",
                 (Files::package() / module).c_str());
    return 1;
}
