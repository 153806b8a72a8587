#pragma once

#include "Atlas.h"

#include <pugixml.hpp>

/// The look of the game: pictures by kind.
///
/// A picture is an XML element whose name is its kind: <button w="120" h="44" text="确定" tone="jade"/>. Elements
/// inside it are drawn over it at their x and y. One element can define several pictures, depending on its name:
///   "num#"        one for each glyph, 0 to 9 or those in `glyphs`
///   "head[1-5]"   one for each number, which other attributes use as {}: shape="hero{}"; the pictures of a button are
///                 its states: up, pressed, disabled
///   "skill1_*"    one for each drawing that matches `shape`: shape="skill1_*"; existing pictures are kept
namespace look
{

enum State { Up, Pressed, Disabled };

struct Element {
    pugi::xml_node node;
    double w, h;
    int number = -1; // the number that replaces "[1-5]" in the picture's name
    std::string glyph;
    State state = Up;
    double time = 0; // of an animation, from 0 to below 1

    // Attributes, with "{}" replaced by the number and "*" by the glyph.
    std::string text(const char* attribute, const char* otherwise = "") const;
    double value(const char* attribute, double otherwise) const;
};

/// Reads the step's source and the shared drawings, and records these files as dependencies of the step.
void begin(Step& step, pugi::xml_document& source);

/// Adds all pictures that the element defines, under its own name or under `name`.
void addPictures(Atlas& atlas, const pugi::xml_node& node, std::string name = "", State state = Up);

} // namespace look
