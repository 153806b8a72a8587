// Which folders a header may include.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

static std::string read(const std::filesystem::path& file)
{
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
}

TEST(Sources, headersIncludeOnlyTheirOwnAndLowerFolders)
{
    const std::regex include(R"lit(#include "([^"/]+)/)lit");
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCES)) {
        // For a file directly in SOURCES there is no slash to find, so own becomes its whole path
        // and the file is skipped.
        std::string path = std::filesystem::relative(file.path(), SOURCES), own = path.substr(0, path.find('/'));
        if (file.path().extension() != ".h" || own == path) continue;
        // The layers build on each other: platform may include itself, data also platform, and any
        // other folder these two, itself and the three shared ones.
        std::set<std::string> allowed{"platform", own};
        if (own != "platform") allowed.insert("data");
        if (own != "platform" && own != "data") allowed.insert({"kit", "childclass", "iface"}); // a window's own layout
        std::string code = read(file.path());
        for (std::sregex_iterator found(code.begin(), code.end(), include), end; found != end; ++found, ++count)
            EXPECT_TRUE(allowed.count((*found)[1].str())) << path << " includes " << (*found)[1];
    }
    // Shows that the scan has met headers with includes at all.
    EXPECT_GT(count, 100);
}
