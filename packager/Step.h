#pragma once

#include <filesystem>
#include <fmt/format.h>
#include <stdexcept>
#include <string>

/// One step of the build: packs one source file.
///
/// Besides files for the package it makes rows for the database, as SQL that runs after the schema.
struct Step {
    std::string name;              // of the source, without folder and extension
    std::filesystem::path source;  // package/layouts/Bag.xml
    std::filesystem::path package; // the folder that the game will read
    std::filesystem::path png;     // with --png: the folder for atlases as PNG; otherwise empty
    std::string rows;
    std::string dependencies;

    /// The folder package/art beside the source.
    std::filesystem::path art() const;
    /// Reads another source file. If that file changes, the step runs again.
    std::string read(const std::filesystem::path& file);
    void write(const std::filesystem::path& path, const std::string& bytes) const;
    /// The path for a file of the package that a library writes by itself.
    std::filesystem::path out(std::string path) const;
    template <class... T> void row(fmt::format_string<T...> text, T&&... values)
    {
        rows += fmt::format(text, std::forward<T>(values)...) + ";\n";
    }
    /// Adds an element to xml/embedded/<document>.xml, which several steps may share.
    void describe(const std::string& document, const std::string& element);
};

std::string readFile(const std::filesystem::path& file);
/// Doesn't touch a file that has this content already.
void writeFile(const std::filesystem::path& file, const std::string& bytes);
/// A text as an SQL literal.
std::string sqlText(const std::string& text);

/// The entry with this name. An unknown name ends the build with an error.
template <class Map> const auto& named(const Map& map, const std::string& name, const char* what)
{
    auto found = map.find(name);
    if (found == map.end()) throw std::runtime_error(fmt::format("no {} \"{}\"", what, name));
    return found->second;
}

/// Registers the function that packs the sources of a kind: those in package/art/<kind>, or "layouts".
struct Packing {
    using Pack = void (*)(Step&);
    Packing(const char* kind, Pack pack);
};
