/*
 * Starts cut scenes through the game's jobs and counts calls of their end callback, which must
 * come once per scene, whether it runs out, is replaced, is skipped or doesn't exist. Other tests
 * follow the music across chained scenes and feed unsuitable or randomly altered data to the movie
 * loader.
 */
#include "platform/display/Movie.h"
#include "kestor/Jobs.h"

#include "kit/assets/SoundAction.h"
#include "native/LoginTest.h"
#include <climits>

using CutScenes = LoginTest;

TEST_F(CutScenes, playOverEverythingToTheirEnd)
{
    int ends = 0;
    main->jobs->natives.startStory(
        "0_1", [&] { ++ends; }, "");
    settle();
    EXPECT_FALSE(main->isActivate()) << "the game takes no touches";
    // Five steps of 4 pass without an end and one further step of 1 brings it.
    for (int i = 0; i < 5; ++i) {
        step(4);
        look("story" + std::to_string(i));
    }
    EXPECT_EQ(ends, 0);
    step(1);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(main->isActivate());

    main->jobs->natives.startStory(
        "0_1", [&] { ++ends; }, "");
    settle();
    main->jobs->natives.startStory(
        "0_1", [&] { ++ends; }, ""); // ends the running one
    EXPECT_EQ(ends, 2);
    settle();
    tap("skip");
    EXPECT_EQ(ends, 3);
    main->jobs->natives.startStory(
        "none", [&] { ++ends; }, "");
    settle();
    EXPECT_EQ(ends, 4) << "a missing one ends at once";
    EXPECT_TRUE(main->isActivate());
}

TEST_F(CutScenes, restoreTheMusic)
{
    _alive = INT_MAX; // loaded music is never freed
    SoundAction::playMusic("cg");
    // The first skip runs the callback, which starts the second scene. After the second skip cg
    // must be back, not the first scene's pvb.
    main->jobs->natives.startStory(
        "0_1", [&] { main->jobs->natives.startStory("0_1", {}, "bossbattle"); }, "pvb");
    for (const char* music : {"pvb", "bossbattle"}) {
        settle();
        EXPECT_EQ(SoundAction::musicType, music);
        tap("skip");
    }
    EXPECT_EQ(SoundAction::musicType, "cg");
}

TEST_F(CutScenes, surviveDamagedFiles)
{
    int refused = 0;
    for (const char* path : {"movie/none", "sqlite.db", "image/ui/qrk.png"})
        NativeResourceManager::loadModuleMovie(main, path, [&](const Ref<Movie>& opened) { refused += !opened; });
    settle();
    EXPECT_EQ(refused, 3);

    const Bytes whole = Files::readNow("movie/downloading").value_or("");
    int played = 0;
    for (int i = 0; i < 300; ++i) {
        Bytes file = whole;
        // Alters about a fifth of the digits ahead of the first embedded picture. A draw of 0.8
        // gives index 10, a minus sign.
        for (size_t at = 0; at < whole.find("\x89PNG"); ++at)
            if (std::isdigit(file[at]) && chance() < 0.2) file[at] = "0123456789-e."[size_t(chance() * 13)];
        Movie::open(main, file, [&](const Ref<Movie>& movie) {
            if (!movie) return;
            ++played;
            main->add(movie);
            step(0.1);
            movie->dispose();
        });
        settle();
    }
    // Refusing a file is allowed, but refusing nearly all would leave playback untested.
    EXPECT_GT(played, 100);
}
