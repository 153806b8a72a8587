// Makes the two generated classes of every window from its layout: the interface (IBag) with one operation for each
// `fun`, and the binding class (BagClass) with one field for each named control.
// usage: windowgen OUTPUT LAYOUT.xml...

#include "kit/ControlTypes.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <vector>

namespace fs = std::filesystem;

// One named control, held in the three spellings the output needs: the C++ member, the name
// exactly as the layout has it, which the generated lookup passes on, and the C++ class of the
// control.
struct Field {
    std::string field, name, type;
};

// The map and the set are sorted and drop repeats, so one layout always yields the same text,
// which the comparison in write relies on.
struct Window {
    std::vector<Field> fields;
    std::map<std::string, size_t> operations; // name -> number of arguments
    std::set<std::string> calls;              // such as "choose(1)"
};

// Keeps letters, digits and underscores, so "skill-Bt 1" becomes "skillBt1". The result can be
// empty or start with a digit; collect skips the former and puts an underscore before the rest.
static std::string identifier(const std::string& name)
{
    std::string field;
    // The unsigned type matters, because std::isalnum is undefined for negative values, which
    // bytes beyond ASCII can be in a plain char.
    for (unsigned char c : name)
        if (std::isalnum(c) || c == '_') field += char(c);
    return field;
}

// Walks the tree depth first, parents before their children, and adds to the same window
// throughout. Only info elements are followed, so one nested in another kind of element is not
// reached.
static void collect(const pugi::xml_node& parent, Window& window)
{
    for (const pugi::xml_node& info : parent.children("info")) {
        std::string name = info.attribute("name").value(), fun = info.attribute("fun").value();
        std::string type = info.attribute("type").value();
        const ControlKind& kind = kControlKinds[size_t(controlType(type))];
        if (kind.name.empty()) throw std::runtime_error(fmt::format("control \"{}\" has type {}", name, type));
        if (!identifier(name).empty()) {
            std::string field = "_" + identifier(name);
            // Two names can reduce to one member, as "a-b" and "ab" both give "_ab". The later
            // control replaces the earlier, since the class cannot declare a member twice.
            std::erase_if(window.fields, [&](const Field& other) { return other.field == field; });
            window.fields.push_back({field, name, std::string(kind.className)});
        }
        // This comes before the exception for closeWin, so even a control that only closes the
        // window needs a name.
        if (!fun.empty() && name.empty()) throw std::runtime_error(fmt::format("what calls {} has no name", fun));
        if (!fun.empty() && fun != "closeWin") {
            std::string arg = info.attribute("arg").value();
            // Arguments are separated by bars: "3|7" has one bar and counts as 2, while an empty
            // string counts as 0.
            size_t count = arg.empty() ? 0 : 1 + std::count(arg.begin(), arg.end(), '|');
            auto [known, fresh] = window.operations.try_emplace(fun, count);
            // Controls may call one operation with differing counts. After "1" and "1|2" it takes
            // two ints, and the shorter call gets 0 for the second.
            known->second = std::max(known->second, count);
            window.calls.insert(fmt::format("{}({})", fun, arg));
        }
        collect(info, window);
    }
}

// Controls such as skillBt1 to skillBt5 can be reached by number too.
static std::map<std::string, std::vector<const Field*>> families(const Window& window)
{
    // The result points into window.fields, so it is valid only while that vector stays unchanged.
    std::map<std::string, std::vector<const Field*>> found;
    std::set<std::string> taken;
    for (const Field& field : window.fields) taken.insert(field.field.substr(1));
    for (const Field& field : window.fields) {
        std::string stem = field.field.substr(1);
        while (!stem.empty() && std::isdigit((unsigned char)stem.back())) stem.pop_back();
        // The size test demands at least one stripped digit: "_skillBt1" has 9 characters against
        // 7 + 1 for its stem. Stems that are also operations are left out, so the class never uses
        // one name for both.
        if (stem.size() + 1 < field.field.size() && !stem.empty() && !window.operations.count(stem))
            found[stem].push_back(&field);
    }
    // An accessor has a single return type, so a family of mixed types is dropped, as is one with
    // a single member.
    std::erase_if(found, [](const auto& family) {
        for (const Field* field : family.second)
            if (field->type != family.second[0]->type) return true;
        return family.second.size() < 2;
    });
    return found;
}

static std::string parameters(size_t count)
{
    std::string text;
    for (size_t i = 1; i <= count; ++i) text += fmt::format("{}int arg{}", i > 1 ? ", " : "", i);
    return text;
}

static std::string interfaceHeader(const std::string& layout, const Window& window)
{
    std::string text =
        fmt::format("#pragma once\n\n/// The operations that the layout {} names.\nclass I{} {{\npublic:\n"
                    "    virtual ~I{}() = default;\n",
                    layout, layout, layout);
    for (const auto& [name, count] : window.operations)
        text += fmt::format("    virtual void {}({}) = 0;\n", name, parameters(count));
    return text + "};\n";
}

static std::string classHeader(const std::string& layout, const Window& window)
{
    std::string text = fmt::format("#pragma once\n\n#include \"kit/MyButton.h\"\n#include \"kit/MyControls.h\"\n"
                                   "#include \"iface/I{0}.h\"\n\n/// The controls of the layout {0}.\n"
                                   "class {0}Class : public BaseUI, public I{0} {{\nprotected:\n"
                                   "    explicit {0}Class(bool isMask = true) : BaseUI(\"{0}\", isMask) {{}}\n\n"
                                   "    void bindControls() override\n    {{\n",
                                   layout);
    for (const Field& field : window.fields)
        text += fmt::format("        {} = control<{}>(\"{}\");\n", field.field, field.type, field.name);
    // Doubled braces are literal in fmt, so the calls "a()" and "b(1)" give checkCalls({"a()",
    // "b(1)"}), and none give checkCalls({}).
    text += fmt::format("        checkCalls({{{}}});\n",
                        window.calls.empty() ? "" : fmt::format("\"{}\"", fmt::join(window.calls, "\", \"")));
    text += "    }\n    bool callFun(const std::string& fun, const std::vector<std::string>& arg) override\n    {\n"
            "        [[maybe_unused]] auto number = [&](size_t i) { return i < arg.size() ? Value(arg[i]).toInt() : 0; "
            "};\n";
    for (const auto& [name, count] : window.operations) {
        std::string arguments;
        for (size_t i = 0; i < count; ++i) arguments += fmt::format("{}number({})", i ? ", " : "", i);
        // Operations return void, so the generated line uses the comma operator to run the call
        // and then return true, as in: return choose(number(0)), true;
        text += fmt::format("        if (fun == \"{0}\") return {0}({1}), true;\n", name, arguments);
    }
    text += "        return false;\n    }\n\npublic:\n";
    for (const auto& [stem, fields] : families(window)) {
        text +=
            fmt::format("    {}* {}(int number) const\n    {{\n        switch (number) {{\n", fields[0]->type, stem);
        // Skips the underscore and the stem, so "_skillBt12" yields case 12. Too many digits for
        // an int make std::stoi throw, which main reports.
        for (const Field* field : fields)
            text += fmt::format("        case {}: return {}.get();\n", std::stoi(field->field.substr(1 + stem.size())),
                                field->field);
        text += "        default: return nullptr;\n        }\n    }\n";
    }
    text += "\n";
    for (const Field& field : window.fields) text += fmt::format("    Ref<{}> {};\n", field.type, field.field);
    return text + "};\n";
}

// Writes only changed files, so that only their users are compiled again.
static void write(const fs::path& file, const std::string& text)
{
    std::ostringstream present;
    // A missing file reads as empty and so differs from the generated text. The stream closes at
    // the end of this statement, before the file is opened for writing.
    if (std::ifstream in(file); in) present << in.rdbuf();
    if (present.str() == text) return;
    fs::create_directories(file.parent_path());
    std::ofstream out(file);
    // Flushing here brings out errors that the destructor would swallow.
    if (!(out << text).flush()) throw std::runtime_error("cannot write " + file.string());
}

// Each layout is loaded, collected into a fresh Window and turned into two headers below the
// output directory. The first failure ends the run with 1; headers already written stay.
int main(int count, char** arguments)
{
    for (int i = 2; i < count; ++i) {
        fs::path file = arguments[i];
        // The file name without its extension becomes part of the class names, so it has to be
        // usable in a C++ identifier.
        std::string layout = file.stem();
        pugi::xml_document document;
        if (auto result = document.load_file(file.c_str()); !result) {
            fmt::print(stderr, "{}: {}\n", file.string(), result.description());
            return 1;
        }
        try {
            Window window;
            collect(document.document_element(), window);
            write(fs::path(arguments[1]) / "iface" / ("I" + layout + ".h"), interfaceHeader(layout, window));
            write(fs::path(arguments[1]) / "childclass" / (layout + "Class.h"), classHeader(layout, window));
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}: {}\n", file.string(), error.what());
            return 1;
        }
    }
}
