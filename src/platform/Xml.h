#pragma once

// A light XML tree: elements with their attributes in document order, their text and the line on which they stand.
// Comments and declarations are dropped. Elements are plain values and may be copied.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quellan::platform {

struct XmlAttribute {
    std::string name;
    std::string value;
};

struct XmlElement {
    std::string name;
    std::vector<XmlAttribute> attributes;
    std::vector<XmlElement> children;
    std::string text; ///< the element's own text, without that of its children
    int line = 0;

    /// The attribute's value, or null when the element has none of that name.
    const std::string* attribute(std::string_view attributeName) const;
    std::string attributeOr(std::string_view attributeName, std::string_view fallback = {}) const;

    /// The first child of that name, or null.
    const XmlElement* child(std::string_view childName) const;
};

/// The root element of a document; nothing when the text is not well-formed, with the line and the reason in `error`.
std::optional<XmlElement> parseXml(std::string_view text, std::string* error = nullptr);

} // namespace quellan::platform
