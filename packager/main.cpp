// Builds the package folder from its sources, one step for each call:
//   packager KIND SOURCE PACKAGE ROWS.sql   packs one source
//   packager tables PACKAGE FILE.sql...     makes the database from the schema and the rows of all steps
//   packager fonts PACKAGE                  writes the fonts with the characters that the game shows
//   packager --png DIR KIND SOURCE...       writes the atlases of the sources as PNG, for checking
// Compressed textures are cached in kestor-package of the user's cache folder. Those unused for a month are removed.

#include "Package.h"
#include "Step.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <map>
#include <sstream>
#include <vector>

namespace fs = std::filesystem;

static std::map<std::string, Packing::Pack>& packings()
{
    static std::map<std::string, Packing::Pack> all;
    return all;
}

Packing::Packing(const char* kind, Pack pack) { packings()[kind] = pack; }

std::string readFile(const fs::path& file)
{
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("cannot read " + file.string());
    std::ostringstream bytes;
    bytes << in.rdbuf();
    return bytes.str();
}

void writeFile(const fs::path& file, const std::string& bytes)
{
    if (fs::exists(file) && fs::file_size(file) == bytes.size() && readFile(file) == bytes) return;
    fs::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    if (!out.write(bytes.data(), std::streamsize(bytes.size())).flush())
        throw std::runtime_error("cannot write " + file.string());
}

std::string sqlText(const std::string& text)
{
    std::string result = "'";
    for (char c : text) result += c == '\'' ? std::string("''") : std::string(1, c);
    return result + "'";
}

fs::path Step::art() const
{
    fs::path folder = fs::absolute(source);
    while (folder.filename() != "package" && folder.has_relative_path()) folder = folder.parent_path();
    return folder / "art";
}

// A path in the format of Make's rules.
static std::string escaped(const fs::path& file)
{
    std::string result;
    for (char c : file.string()) result += c == ' ' ? std::string("\\ ") : std::string(1, c);
    return result;
}

std::string Step::read(const fs::path& file)
{
    dependencies += " \\\n " + escaped(file);
    return readFile(file);
}

void Step::write(const fs::path& path, const std::string& bytes) const
{
    if (png.empty()) writeFile(package / path, bytes);
}

fs::path Step::out(std::string path) const
{
    if (!png.empty()) std::replace(path.begin(), path.end(), '/', '_');
    fs::path file = (png.empty() ? package : png) / path;
    fs::create_directories(file.parent_path());
    return file;
}

void Step::describe(const std::string& document, const std::string& element)
{
    row("INSERT INTO temp.description VALUES ({}, {})", sqlText(document), sqlText(element));
}

static void run(const std::string& kind, Step step, const fs::path& fragment)
{
    auto packing = packings().find(kind);
    if (packing == packings().end()) throw std::runtime_error("nobody packs " + kind);
    step.name = step.source.stem();
    packing->second(step);
    if (fragment.empty()) return;
    writeFile(fragment, "-- " + step.source.filename().string() + "\n" + step.rows);
    writeFile(fragment.string() + ".d", escaped(fragment) + ":" + step.dependencies + "\n");
}

int main(int count, char** arguments)
{
    std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        if (words.size() >= 4 && words[0] == "--png") {
            fs::create_directories(words[1]);
            for (size_t i = 3; i < words.size(); ++i) run(words[2], {.source = words[i], .png = words[1]}, {});
        } else if (words.size() >= 2 && words[0] == "tables") {
            packTables(words[1], {words.begin() + 2, words.end()});
        } else if (words.size() == 2 && words[0] == "fonts") {
            packFonts(words[1]);
        } else if (words.size() == 4) {
            run(words[0], {.source = words[1], .package = words[2]}, words[3]);
        } else {
            throw std::runtime_error("usage: packager KIND SOURCE PACKAGE ROWS.sql");
        }
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: error: {}\n", words.size() > 1 ? words[1] : "packager", error.what());
        return 1;
    }
}
