#pragma once

#include <string_view>

#include "system/UI/layout/XAttribContainer.h"

namespace quellan {

/// The attribute values that an element takes on when it is switched to the state of this name.
class XState : public XAttribContainer {
public:
    /// Every element has this state, even without a tag for it.
    static constexpr std::string_view DEFAULT = "normal";
    static constexpr std::string_view DISABLED = "disabled";
    static constexpr std::string_view SELECTED = "selected";
    static constexpr std::string_view HIGHLIGHTED = "highlighted";
    static constexpr std::string_view PRESSED = "pressed";

    explicit XState(const LayoutTag& tag) { readXML(tag); }
};

} // namespace quellan
