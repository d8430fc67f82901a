/*
 * Parses with tinyxml2 and copies the result into plain `XmlElement` values, so nothing returned
 * depends on the parser's document. The lookups search an element's own lists from the front and
 * return pointers into them, which hold only while the element lives and its lists are unchanged.
 */
#include "platform/Xml.h"

#include <tinyxml2.h>

#include <algorithm>

namespace quellan::platform {
namespace {

// The recursion is bounded: the parser refuses documents that nest too deeply.
XmlElement convert(const tinyxml2::XMLElement& source) {
    XmlElement element;
    element.name = source.Name();
    element.line = source.GetLineNum();
    for (const auto* attribute = source.FirstAttribute(); attribute; attribute = attribute->Next()) {
        element.attributes.push_back({attribute->Name(), attribute->Value()});
    }
    for (const auto* node = source.FirstChild(); node; node = node->NextSibling()) {
        if (const auto* child = node->ToElement()) {
            element.children.push_back(convert(*child));
        } else if (const auto* text = node->ToText()) {
            // Pieces around child elements are joined: "<a>x<b>y</b>z</a>" gives `a` the text
            // "xz". Comments match neither branch and drop out.
            element.text += text->Value();
        }
    }
    return element;
}

} // namespace

const std::string* XmlElement::attribute(std::string_view attributeName) const {
    const auto found = std::ranges::find(attributes, attributeName, &XmlAttribute::name);
    return found == attributes.end() ? nullptr : &found->value;
}

std::string XmlElement::attributeOr(std::string_view attributeName, std::string_view fallback) const {
    const std::string* value = attribute(attributeName);
    // An attribute that is present but empty gives the empty text, not the fallback.
    return value ? *value : std::string(fallback);
}

const XmlElement* XmlElement::child(std::string_view childName) const {
    const auto found = std::ranges::find(children, childName, &XmlElement::name);
    return found == children.end() ? nullptr : &*found;
}

std::optional<XmlElement> parseXml(std::string_view text, std::string* error) {
    tinyxml2::XMLDocument document;
    // The length is passed along because a string view need not end in a null. A document can
    // parse and still have no root, for instance when it holds only a comment.
    if (document.Parse(text.data(), text.size()) == tinyxml2::XML_SUCCESS && document.RootElement()) {
        return convert(*document.RootElement());
    }
    if (error) {
        *error = document.Error() ? "line " + std::to_string(document.ErrorLineNum()) + ": " + document.ErrorName()
                                  : "no root element";
    }
    return std::nullopt;
}

} // namespace quellan::platform
