#pragma once

#include <vector>

#include "system/UI/layout/XAttribContainer.h"

namespace quellan {

/// A named bundle of attribute values and child tags, which any element can have applied to it.
class XTemplate : public XAttribContainer {
public:
    explicit XTemplate(const LayoutTag& tag) : mAttachedXML(tag.children) { readXML(tag); }

    const std::vector<LayoutRef>& attachedXML() const { return mAttachedXML; }

private:
    std::vector<LayoutRef> mAttachedXML;
};

} // namespace quellan
