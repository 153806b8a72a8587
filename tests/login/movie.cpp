/*
 * Loads the opening movie, plays it to its last frame and checks its size, then makes sure that
 * paths without a movie are answered with null.
 */
#include "login/LoginTest.h"
#include "platform/display/Movie.h"

using Movies = LoginTest;

TEST_F(Movies, playTheOpeningToItsEnd)
{
    Ref<Movie> movie;
    NativeResourceManager::loadModuleMovie(main, "movie/Movie0_1", [&](const Ref<Movie>& opened) { movie = opened; });
    settle();
    ASSERT_TRUE(movie);
    main->add(movie);
    main->changeSize(movie);
    int frames = 0;
    listen(movie.get(), "frame", main, [&] { ++frames; });
    for (int i = 0; movie->currentFrame() < movie->totalFrames(); ++i) {
        // Takes a picture every twenty rounds, beginning with the eleventh: rounds 10 and 30 give
        // movie0 and movie1.
        if (i % 20 == 10) look("movie" + std::to_string(i / 20));
        step(0.2);
    }
    EXPECT_GT(frames, 200);
    step(1);
    EXPECT_EQ(movie->currentFrame(), movie->totalFrames());
    EXPECT_EQ(movie->width(), 854);
}

TEST_F(Movies, refuseWhatIsNone)
{
    int refused = 0;
    // The callback has to come for failures too, or the count stays below three.
    for (const char* path : {"movie/none", "sqlite.db", "image/ui/qrk.png"})
        NativeResourceManager::loadModuleMovie(main, path, [&](const Ref<Movie>& opened) { refused += !opened; });
    settle();
    EXPECT_EQ(refused, 3);
}
