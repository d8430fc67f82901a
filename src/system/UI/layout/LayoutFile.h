#pragma once

#include <string>
#include <vector>

#include "system/UI/layout/LayoutTag.h"

namespace quellan {

/// What a layout file holds: a library part (atlas, imports, templates) and, for a screen, the element tree.
struct LayoutFile {
    std::string sheetName;
    std::string atlas;
    std::vector<std::string> imports;
    std::vector<LayoutRef> templates;
    LayoutRef screen; ///< null in a pure library
};

/// Throws when there is no library part, or when something else stands among its templates.
LayoutFile readLayoutFile(const platform::XmlElement& root);

} // namespace quellan
