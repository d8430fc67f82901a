#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "system/UI/XContainer.h"

namespace quellan {

/// A row that sorts by one text under every tag, such as a separator. Subclasses may change the text.
class XSortContainer : public XContainer {
public:
    XSortContainer(XLibrary* context, LayoutRef tag, std::string sortValue = {})
        : XContainer(context, std::move(tag)), mDefaultSortValue(std::move(sortValue)) {}

    std::string getSortValue(std::string_view /*tag*/) const override { return mDefaultSortValue; }

protected:
    std::string mDefaultSortValue;
};

} // namespace quellan
