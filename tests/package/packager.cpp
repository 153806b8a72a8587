// The program that builds the package, run on small sources of its own.
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace
{

// Gives each test a temporary folder that serves as the packager's working directory, with
// sources, cache and output inside, and deletes it afterwards.
struct Packager : testing::Test {
    fs::path root;

    void SetUp() override
    {
        // mkdtemp overwrites the X's in place, so this must be a writable array. The spaces make
        // each run cope with a path that needs quoting.
        char name[] = "/tmp/kestor test XXXXXX";
        root = mkdtemp(name);
    }
    void TearDown() override { fs::remove_all(root); }

    void write(const fs::path& file, const std::string& text) const
    {
        fs::create_directories((root / file).parent_path());
        std::ofstream(root / file) << text;
    }
    // A missing file reads as empty text, so comparing with "" also tells whether an output was
    // written.
    std::string read(const fs::path& file) const
    {
        std::ifstream in(root / file);
        return {std::istreambuf_iterator<char>(in), {}};
    }
    /// Runs the packager. Returns its error messages, empty if all went well.
    std::string pack(const std::string& kind, const std::string& source) const
    {
        // The cache variable holds for the packager alone and keeps it away from the user's real
        // cache. Its relative path works because of the cd before it.
        std::string in = "cd '" + root.string() + "' && XDG_CACHE_HOME=cache ";
        // The source goes into the shell command unquoted, so a caller whose path has spaces must
        // add quotes.
        int failed = std::system((in + PACKAGER " " + kind + " " + source + " out rows/one.sql 2>errors").c_str());
        // The prefix keeps the result from being empty when the packager fails without a message.
        return failed ? "failed " + read("errors") : "";
    }
};

} // namespace

TEST_F(Packager, deletesCachedTexturesUnusedForAMonth)
{
    write("package/art/streets/hill.street", "layer far 16 16 0\nsky 0 16 1\n");
    write("cache/kestor-package/old", "");
    write("cache/kestor-package/recent", "");
    // 40 days is past the limit of a month, while the other file keeps its fresh time.
    fs::last_write_time(root / "cache/kestor-package/old", fs::file_time_type::clock::now() - std::chrono::days(40));
    EXPECT_EQ(pack("streets", "package/art/streets/hill.street"), "");

    fs::path kept;
    for (const fs::directory_entry& file : fs::directory_iterator(root / "cache/kestor-package")) {
        EXPECT_NE(file.path().filename(), "old");
        // With recent left out and old deleted, what remains is the texture this run stored.
        if (file.path().filename() != "recent") kept = file;
    }
    EXPECT_TRUE(fs::exists(root / "cache/kestor-package/recent"));
    std::string texture = read("out/image/bg/hill.ktx");
    EXPECT_EQ(read(kept), texture);

    // A texture that is used again counts as new.
    fs::last_write_time(kept, fs::file_time_type::clock::now() - std::chrono::days(40));
    // Takes the output away so that the second run has to provide it again; the cached file's time
    // must then move from 40 days ago to now.
    fs::remove(root / "out/image/bg/hill.ktx");
    EXPECT_EQ(pack("streets", "package/art/streets/hill.street"), "");
    EXPECT_EQ(read("out/image/bg/hill.ktx"), texture);
    EXPECT_GT(fs::last_write_time(kept), fs::file_time_type::clock::now() - std::chrono::days(1));
}

TEST_F(Packager, packsWithoutACache)
{
    write("package/art/streets/hill.street", "layer far 16 16 0\nsky 0 16 1\n");
    // A plain file where the cache folder belongs makes it impossible to store anything there.
    // Packing must succeed all the same.
    write("cache", "no folder");
    EXPECT_EQ(pack("streets", "package/art/streets/hill.street"), "");
    EXPECT_NE(read("out/image/bg/hill.ktx"), "");
}

TEST_F(Packager, refusesWhatItCannotRead)
{
    const std::string body = "layers all\nbone body - 0 0 1\nlayer all\nball body 4080c0 0,-20 20,20\npose stand\n"
                             "model one\natlas npc/one\nskills skill/one\naction 1\n";
    // Packs a valid line first, so the failures below can only come from the one line that
    // differs.
    write("package/art/figures/one.fig", body + " stand 100\n");
    EXPECT_EQ(pack("figures", "package/art/figures/one.fig"), "");

    // Pairs a faulty last line with a part of the message it must cause; the rest of the message
    // is left open.
    const char* const kWrong[][2] = {{"stand in=2 100", "a number is missing"},
                                     {"stand 100 twice", "no value: twice"},
                                     {"stand 100 body.y:-380", "beyond the room"}};
    for (auto [line, complaint] : kWrong) {
        write("package/art/figures/one.fig", body + line + "\n");
        EXPECT_NE(pack("figures", "package/art/figures/one.fig").find(complaint), std::string::npos) << line;
    }
    // One root makes one bar, and its line A has eight notes. Hence three notes are refused for
    // their number, while 1 to 8 have the right number and fail at the tone 8.
    const std::string tune = "roots A 1\nnotes A 5 - 65 3 1' - - 0\n";
    write("package/art/music/one.txt", tune + "play A zheng=A,@-3\n");
    EXPECT_EQ(pack("music", "package/art/music/one.txt"), "");
    const char* const kWrongMusic[][2] = {{"play A zither=A", "no instrument \"zither\""},
                                          {"play A zheng=B", "no line \"B\""},
                                          {"notes B 1 2 3\nplay A zheng=B", "3 notes for 1 bars"},
                                          {"notes B 1 2 3 4 5 6 7 8\nplay A zheng=B", "no tone 8"}};
    for (auto [line, complaint] : kWrongMusic) {
        write("package/art/music/one.txt", tune + line + "\n");
        EXPECT_NE(pack("music", "package/art/music/one.txt").find(complaint), std::string::npos) << line;
    }
    // The layer's name is misspelled on purpose; with far the same text packs well in the tests
    // above.
    write("package/art/streets/hill.street", "layer fra 16 16 0\nsky 0 16 1\n");
    EXPECT_NE(pack("streets", "package/art/streets/hill.street").find("no layer fra"), std::string::npos);
}

TEST_F(Packager, listsItsSourcesInTheFormatOfMake)
{
    write("package/art/streets/a hill.street", "layer far 16 16 0\nsky 0 16 1\n");
    EXPECT_EQ(pack("streets", "'package/art/streets/a hill.street'"), "");
    // Make splits names at spaces, so the one in the source's name is written with a backslash.
    // The other backslash continues the rule on the next line.
    EXPECT_EQ(read("rows/one.sql.d"), "rows/one.sql: \\\n package/art/streets/a\\ hill.street\n");
}
