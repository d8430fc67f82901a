#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "support/Value.h"
#include "system/UI/enums/Attrib.h"

namespace quellan {

namespace platform {
struct XmlElement;
}

struct LayoutTag;
using LayoutRef = std::shared_ptr<const LayoutTag>;

struct LayoutAttrib {
    Attrib key;
    Value value;
};
using AttribList = std::vector<LayoutAttrib>;

/// One tag of a layout file, with its keys looked up and its values typed. Tags never change once they are read, so
/// every element, template and state that is made from one shares it.
struct LayoutTag : std::enable_shared_from_this<LayoutTag> {
    std::string spelling; ///< the tag name as written
    std::string kind;     ///< in lower case
    std::string name;
    std::string templateList; ///< names with commas between them
    AttribList attribs;       ///< in document order, without the name, the templates and unknown keys
    std::vector<LayoutRef> children;
};

LayoutRef readLayoutTag(const platform::XmlElement& xml);

/// A tag written in code: `inlineLayout(R"(<image image="star" width="64" height="64"/>)")`. Throws for a text that is
/// not well-formed.
LayoutRef inlineLayout(std::string_view xml);

/// A tag that only names templates: `make<XContainer>(screen, templateLayout("tTitleRow"))`.
LayoutRef templateLayout(std::string_view names);

} // namespace quellan
