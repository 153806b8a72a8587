#pragma once

#include "platform/base/Value.h"

#include <memory>
#include <optional>

/// One element of a parsed document; keeps the document alive. Cheap to copy.
class Xml
{
public:
    Xml() = default;
    /// Parses a document and returns its root element; empty if the text isn't valid XML. External entities aren't
    /// loaded.
    static std::optional<Xml> parse(std::string_view text);

    explicit operator bool() const { return _node; }
    std::string name() const;
    std::string text() const;

    /// "" if there is no such attribute; has() tells the difference.
    std::string attribute(const char* name) const;
    bool has(const char* name) const;
    int integer(const char* name) const;
    double real(const char* name) const;

    std::vector<Xml> children() const;
    std::vector<Xml> children(std::string_view name) const;
    /// The first child whose attribute has the value.
    Xml child(const char* attribute, std::string_view value) const;
    Xml child(std::string_view name) const;

private:
    std::shared_ptr<void> _document;
    void* _node = nullptr;
};
