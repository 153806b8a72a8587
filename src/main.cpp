/*
 * Starts the program: settings first, then the window or the offscreen picture, then the Kestor
 * controller on the root node and the main loop. A problem found before or during the run is
 * printed to stderr and turns the exit code into App::kProblemCode.
 */
#include "kestor/Kestor.h"
#include "platform/app/App.h"
#include "platform/base/Log.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"
#include "platform/io/Settings.h"
#include "platform/io/StartMark.h"
#include "platform/time/Timer.h"

/// Reads the setting "window", such as "1024x768". Without it the game keeps its own size.
static bool readWindowSize(App::Options& options, std::string& problem)
{
    std::string size = Settings::get("window").toText();
    if (size.empty()) return true;
    int end = 0;
    // %n stores how many characters were read, which exposes trailing text: "1024x768" gives 8 of
    // 8, but "1024x768px" gives 8 of 10 and is refused. Each side must also lie within 100 to
    // 8192.
    bool whole = std::sscanf(size.c_str(), "%dx%d%n", &options.width, &options.height, &end) == 2 &&
                 size_t(end) == size.size() && std::min(options.width, options.height) >= 100 &&
                 std::max(options.width, options.height) <= 8192;
    if (!whole) problem = "The window size \"" + size + "\" is none: write it as --set window=1280x720";
    return whole;
}

int main(int count, char** arguments)
{
    std::string problem;
    App::Options options{.title = "青岚纪"};
    App& app = App::instance();
    // The window size is read only if the settings were accepted, so the first problem isn't
    // overwritten.
    bool ready = Settings::start(count, arguments, problem) && readWindowSize(options, problem);
    if (Settings::get("developer").toBool()) showDebugLines();
    // With this setting the game opens no window and saves one picture of its start.
    const std::string picture = Settings::get("picture").toText();
    options.offscreen = !picture.empty();
    if (!ready || !app.open(options, problem)) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return App::kProblemCode;
    }
    StartMark::set(StartMark::kLoading);
    auto controller = make<Kestor>();
    Screen::instance().nativeRoot()->add(controller);
    if (options.offscreen) {
        after(controller, 3s, [&] {
            if (!Screen::instance().picture()->savePng(picture)) problem = "Cannot write " + picture;
            app.exit();
        });
    }
    int code = app.run();
    // Given up before app.close(), so main() no longer holds the controller when the app shuts
    // down.
    controller = nullptr;
    app.close();
    // A picture that couldn't be written sets the problem during the run, so it overrides the code
    // of run().
    if (problem.empty()) return code;
    std::fprintf(stderr, "%s\n", problem.c_str());
    return App::kProblemCode;
}
