#pragma once

#include "system/UI/XSortContainer.h"

namespace quellan {

/// A row whose sort text never changes, such as the title of a group of rows.
class XFixSortContainer : public XSortContainer {
public:
    using XSortContainer::XSortContainer;

private:
    using XSortContainer::mDefaultSortValue;
};

} // namespace quellan
