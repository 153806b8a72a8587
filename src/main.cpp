#include "Kestor.h"
#include "platform/app/App.h"
#include "platform/display/Screen.h"
#include "platform/io/Settings.h"

/// "1024x768"; without the setting the game's own size.
static bool readWindowSize(App::Options& options, std::string& problem)
{
    std::string size = Settings::get("window").toText();
    if (size.empty()) return true;
    int end = 0;
    bool whole = std::sscanf(size.c_str(), "%dx%d%n", &options.width, &options.height, &end) == 2 &&
                 size_t(end) == size.size() && std::min(options.width, options.height) >= 100 &&
                 std::max(options.width, options.height) <= 8192;
    if (!whole) problem = "The window size \"" + size + "\" is none: write it as --set window=1280x720";
    return whole;
}

int main(int count, char** arguments)
{
    std::string problem;
    App::Options options;
    App& app = App::instance();
    if (!Settings::start(count, arguments, problem) || !readWindowSize(options, problem) ||
        !app.open(options, problem)) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return 1;
    }
    Screen::instance().nativeRoot()->add(make<Kestor>());
    int code = app.run();
    app.close();
    return code;
}
