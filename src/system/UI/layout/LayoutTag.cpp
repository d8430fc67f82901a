/*
 * Turns an XML element and its descendants into a tree of shared tags, looking up each key and
 * typing the values on the way. inlineLayout parses a text first and then takes the same path,
 * while templateLayout builds a bare tag without any XML.
 */
#include "system/UI/layout/LayoutTag.h"

#include <optional>
#include <stdexcept>

#include "platform/Xml.h"
#include "support/Text.h"
#include "system/UI/layout/AttribValue.h"

namespace quellan {
namespace {

/// JSON and wording are no rectangles, however many commas they have.
Value typedValue(Attrib key, const std::string& text) {
    const Value typed = parseValue(text);
    const bool wording = key == Attrib::Text || key == Attrib::InitialText || key == Attrib::Tooltip;
    // Data keeps its raw text whatever it looks like. Wording does so only when it was taken for a
    // rectangle: a text of "1,2,3,4" stays text, but "12" becomes a number.
    return key == Attrib::Data || (wording && attribRect(typed)) ? Value(text) : typed;
}

void readAttribute(LayoutTag& tag, const platform::XmlAttribute& attribute) {
    const std::optional<Attrib> key = attribByName(attribute.name);
    // An unknown key is dropped without an error.
    if (!key) {
        return;
    }
    switch (*key) {
        // The name and the template list bypass the typing, so a name of "12" stays a string.
        case Attrib::Name:
            tag.name = attribute.value;
            break;
        case Attrib::Template:
            tag.templateList = attribute.value;
            break;
        default:
            tag.attribs.push_back({*key, typedValue(*key, attribute.value)});
    }
}

} // namespace

LayoutRef readLayoutTag(const platform::XmlElement& xml) {
    auto tag = std::make_shared<LayoutTag>();
    tag->spelling = xml.name;
    tag->kind = toLowerCase(xml.name);
    for (const platform::XmlAttribute& attribute : xml.attributes) {
        readAttribute(*tag, attribute);
    }
    for (const platform::XmlElement& child : xml.children) {
        tag->children.push_back(readLayoutTag(child));
    }
    // From here on the tag is reached through a pointer to const, which is what allows it to be
    // shared.
    return tag;
}

LayoutRef inlineLayout(std::string_view xml) {
    std::string error;
    const auto element = platform::parseXml(xml, &error);
    if (!element) {
        throw std::invalid_argument("Inline layout: " + error);
    }
    return readLayoutTag(*element);
}

LayoutRef templateLayout(std::string_view names) {
    auto tag = std::make_shared<LayoutTag>();
    // The kind is set by hand and must be in lower case, as readLayoutTag leaves it.
    tag->spelling = tag->kind = "element";
    tag->templateList = names;
    return tag;
}

} // namespace quellan
