#pragma once

#include <iterator>
#include <string_view>

/// The types of controls in a layout. Layout sources use their names (type="toggle"), the packed layouts their numbers.
/// To add one, add a name and a class here and a case in kit/Controls.cpp.
enum class ControlType {
    Unknown,
    Box,
    Button,
    Image,
    Label,
    Text, ///< with several lines
    Input,
    List,
    Quad, ///< a dark area
    Layer,
    Animation,
    Pages,
    Scroll,
    Batch, ///< draws many pictures at once
    Toggle,
    Bar,
};

struct ControlKind {
    std::string_view name, className;
};
constexpr ControlKind kControlKinds[] = {
    {"", ""},
    {"box", "Container"},
    {"button", "MyButton"},
    {"image", "MyImage"},
    {"label", "Label"},
    {"text", "Label"},
    {"input", "TextInput"},
    {"list", "List"},
    {"quad", "Quad"},
    {"layer", "Container"},
    {"animation", "Clip"},
    {"pages", "PageList"},
    {"scroll", "ScrollContainer"},
    {"batch", "QuadBatch"},
    {"toggle", "MyToggleButton"},
    {"bar", "MyProgressBar"},
};

/// ControlType::Unknown if the name isn't known.
constexpr ControlType controlType(std::string_view name)
{
    for (size_t i = 1; i < std::size(kControlKinds); ++i)
        if (kControlKinds[i].name == name) return ControlType(i);
    return ControlType::Unknown;
}
