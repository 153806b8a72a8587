// Draws 5,000 pictures from four atlases and compares the main thread's time with that of SDL's own renderer.
#include "platform/app/App.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Screen.h"

#include <ctime>
#include <GLES3/gl3.h>
#include <SDL.h>
#include <sys/wait.h>
#include <unistd.h>

// kRuns is odd, so that the median is a measured value and not a mean of two.
constexpr int kPictures = 5000, kAtlases = 4, kFrames = 10, kRuns = 9, kSize = 24;

// Time of the calling thread alone. What a driver does on other threads is not counted, for either
// renderer.
static double cpuMs()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

/// Milliseconds a frame, median of the runs.
static double measure(const std::function<void()>& frame)
{
    std::vector<double> runs;
    // Five frames go unmeasured, so that first uploads and other setup don't distort the first
    // run.
    for (int i = 0; i < 5; ++i) frame();
    for (int run = 0; run < kRuns; ++run) {
        double time = 0;
        for (int i = 0; i < kFrames; ++i) {
            // Taking off each start and adding each end sums up the ten frames. glFinish stands
            // outside the span, so its waiting isn't counted.
            time -= cpuMs();
            frame();
            time += cpuMs();
            glFinish(); // the drawing threads catch up, as they do between the frames of a display
        }
        runs.push_back(time / kFrames);
    }
    // Puts the fifth smallest of the nine values at index 4 without sorting the rest. A few slow
    // runs don't move it.
    std::nth_element(runs.begin(), runs.begin() + kRuns / 2, runs.end());
    return runs[kRuns / 2];
}

// Scatters the pictures, in the same way for both renderers. The furthest corner is 829 + 24 = 853
// by 455 + 24 = 479, so all lie within 854 x 480.
static Point placeOf(int i) { return {double(i * 37 % 830), double(i * 101 % 456)}; }
// A grid of 20 by 20 cells, 25 pixels apart. Picture 45 takes column 5 of row 2, at (125, 50). The
// last cell ends at 499, inside the 512 of the atlas.
static Rect partOf(int i) { return {double(i % 20 * 25), double(i / 20 % 20 * 25), kSize, kSize}; }
// Picture 120 uses atlas 2 when run is 50. With a run of 1 the atlas changes at each picture,
// which works against batching.
static int atlasOf(int i, int run) { return i / run % kAtlases; }

static double ours(int run)
{
    std::string problem;
    if (!App::instance().open({}, problem)) throw std::runtime_error(problem);
    std::vector<Ref<Bitmap>> atlases;
    for (int i = 0; i < kAtlases; ++i) atlases.push_back(make<Bitmap>(512, 512, 0x406080 * (i + 1), 0.9));
    Container* root = Screen::instance().nativeRoot();
    for (int i = 0; i < kPictures; ++i) {
        auto image = make<Image>(atlases[atlasOf(i, run)]->texture()->region(partOf(i)));
        image->move(placeOf(i).x, placeOf(i).y);
        root->add(image);
    }
    int frames = 0;
    double time = measure([&] {
        root->setX(++frames % 2); // a picture in which nothing moves is not drawn again
        App::instance().frame(1 / 60.0);
    });
    // The pictures and the bitmaps are let go while the app is still open.
    root->removeAll(true);
    atlases.clear();
    App::instance().close();
    return time;
}

static double theirs(int run)
{
    // Hints have to be set before the renderer is created, or they have no effect on it.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    // Naming a driver turns SDL's batching off by default, so it is asked for here. Otherwise the
    // comparison would favour our side.
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_Init(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 854, 480, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, 0);
    SDL_Texture* atlases[kAtlases];
    // The alpha of 0xE0 is not opaque, so blending has real work to do, as it has with the 0.9 in
    // ours().
    std::vector<uint32_t> pixels(512 * 512, 0xE0406080);
    for (SDL_Texture*& atlas : atlases) {
        atlas = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, 512, 512);
        SDL_UpdateTexture(atlas, nullptr, pixels.data(), 512 * 4);
        SDL_SetTextureBlendMode(atlas, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(atlas, SDL_ScaleModeLinear);
    }
    double time = measure([&] {
        SDL_RenderClear(renderer);
        for (int i = 0; i < kPictures; ++i) {
            Rect part = partOf(i);
            SDL_Rect from{int(part.x), int(part.y), kSize, kSize};
            SDL_FRect to{float(placeOf(i).x), float(placeOf(i).y), kSize, kSize};
            SDL_RenderCopyF(renderer, atlases[atlasOf(i, run)], &from, &to);
        }
        SDL_RenderPresent(renderer);
        glFlush();
    });
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_Quit();
    return time;
}

/// Runs a renderer in a process of its own, so that it can't use what the other one has set up.
static double apart(double (*renderer)(int), int run)
{
    int ends[2];
    if (pipe(ends) != 0) return 0;
    // The parent never opens a renderer, so each child starts from the same state. _exit leaves
    // without running the exit handlers copied from the parent.
    if (fork() == 0) {
        double time = renderer(run);
        _exit(write(ends[1], &time, sizeof time) != sizeof time);
    }
    double time = 0;
    // The parent has to close its writing end. If the child dies before it writes, read() then
    // returns 0 and the program exits with 1, instead of waiting forever.
    close(ends[1]);
    if (read(ends[0], &time, sizeof time) != sizeof time) std::exit(1);
    close(ends[0]);
    wait(nullptr);
    return time;
}

int main()
{
    // The 0 keeps a value the caller has set. The children inherit both variables.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    bool held = true;
    // A ratio of 0.4 would pass with 50 pictures in a row and fail with one. Both rows are printed
    // even if the first fails, and the exit code tells whether both held.
    for (auto [run, limit] : {std::pair(50, 0.5), std::pair(1, 0.1)}) {
        double own = apart(ours, run), other = apart(theirs, run), ratio = own / other;
        std::printf("the atlas changes every %2d pictures: %.2f ms, SDL %.2f ms, ratio %.3f (at most %.1f)\n", run, own,
                    other, ratio, limit);
        held &= ratio <= limit;
    }
    return held ? 0 : 1;
}
