// A row whose sort text never changes, such as the title of a group of rows.
#pragma once

#include "system/UI/XSortContainer.h"

namespace quellan {

class XFixSortContainer : public XSortContainer {
public:
    using XSortContainer::XSortContainer;

private:
    using XSortContainer::mDefaultSortValue;
};

} // namespace quellan
