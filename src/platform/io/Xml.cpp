/*
 * Hides pugixml behind an untyped node pointer and a shared handle on the document. Moving to a
 * child copies the element and exchanges only the pointer, so each element found keeps the whole
 * document alive. An empty element acts as pugixml's null node, with empty texts and no children.
 */
#include "platform/io/Xml.h"

#include <pugixml.hpp>

static pugi::xml_node at(void* node) { return pugi::xml_node(static_cast<pugi::xml_node_struct*>(node)); }

std::optional<Xml> Xml::parse(std::string_view text)
{
    // The shared pointer remembers how to destroy an xml_document, even after it becomes a pointer
    // to void.
    auto document = std::make_shared<pugi::xml_document>();
    if (!document->load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8)) return {};
    Xml root;
    root._node = document->document_element().internal_object();
    root._document = std::move(document);
    return root;
}

std::string Xml::name() const { return at(_node).name(); }

std::string Xml::text() const
{
    // Joins only the text directly inside the element: "<a>x<b>y</b>z</a>" gives "xz".
    std::string text;
    for (pugi::xml_node part : at(_node).children())
        if (part.type() == pugi::node_pcdata || part.type() == pugi::node_cdata) text += part.value();
    return text;
}

std::string Xml::attribute(const char* name) const { return at(_node).attribute(name).value(); }
bool Xml::has(const char* name) const { return at(_node).attribute(name); }
int Xml::integer(const char* name) const { return Value(attribute(name)).toInt(); }
double Xml::real(const char* name) const { return Value(attribute(name)).toReal(); }

std::vector<Xml> Xml::children() const { return children({}); }

std::vector<Xml> Xml::children(std::string_view name) const
{
    std::vector<Xml> found;
    for (pugi::xml_node child : at(_node).children()) {
        // Skips text and other nodes that aren't elements; an empty name matches each element.
        if (child.type() != pugi::node_element || (!name.empty() && name != child.name())) continue;
        found.push_back(*this);
        found.back()._node = child.internal_object();
    }
    return found;
}

Xml Xml::child(const char* attribute, std::string_view value) const
{
    // Without has(), a search for "" would also find children that lack the attribute.
    for (const Xml& child : children())
        if (child.has(attribute) && child.attribute(attribute) == value) return child;
    return {};
}

Xml Xml::child(std::string_view name) const
{
    auto found = children(name);
    return found.empty() ? Xml() : found.front();
}
