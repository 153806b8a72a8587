/*
 * Answers lookups from two records: values given at run time win over those of the packaged file.
 * start() works out the folders, applies the arguments and must set the roots before load() reads
 * from the package. Calling load() again replaces the packaged values and keeps the given ones.
 */
#include "platform/io/Settings.h"

#include "platform/io/Files.h"
#include "platform/io/Json.h"

static Value packaged, given = Value::record();

namespace fs = std::filesystem;

static fs::path userFolder()
{
    // An empty variable counts as unset.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return data;
    const char* home = std::getenv("HOME");
    return fs::path(home ? home : ".") / ".local/share";
}

bool Settings::start(int count, char** arguments, std::string& problem)
{
    std::error_code error;
    // If the link can't be read, this is an empty path and the package is looked for in the
    // working directory.
    fs::path beside = fs::read_symlink("/proc/self/exe", error).parent_path();
    fs::path package = fs::exists(beside / "settings.json", error) ? beside : beside / "package";
    fs::path storage = userFolder() / "Kestor";
    // Options come in pairs. A last option without a value gets "", which no branch accepts, so it
    // ends in the error.
    for (int i = 1; i < count; i += 2) {
        std::string option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
        // Only the first "=" separates: "a=b=c" sets a to "b=c".
        size_t equals = value.find('=');
        if (option == "--package" && !value.empty()) {
            package = value;
        } else if (option == "--storage" && !value.empty()) {
            storage = value;
        } else if (option == "--set" && equals != value.npos) {
            set(value.substr(0, equals), value.substr(equals + 1));
        } else {
            problem = "cannot use \"" + option + "\": the options are --package DIR, --storage DIR, --set name=value";
            return false;
        }
    }
    Files::setRoots(fs::absolute(package), fs::absolute(storage));
    return load(problem);
}

bool Settings::load(std::string& problem)
{
    auto bytes = Files::readPackagedNow("settings.json");
    packaged = bytes ? parseJson(*bytes) : Value();
    // Must follow the parsing, because the setting may come from the file; one given with --set
    // still wins.
    Files::closeOverride(get("closedOverride").toBool());
    if (packaged.isRecord()) return true;
    problem = bytes ? "settings.json in " + Files::package().string() + " is damaged: build the package again"
                    : "no game package in " + Files::package().string() +
                          ": build it with ./play or name its folder "
                          "with --package DIR";
    return false;
}

void Settings::set(std::string_view name, Value value) { given.set(name, std::move(value)); }

Value Settings::get(std::string_view name) { return given.has(name) ? given[name] : packaged[name]; }
