#include "system/UI/layout/XAttribContainer.h"

#include <algorithm>
#include <utility>

namespace quellan {

void XAttribContainer::readXML(const LayoutTag& tag) {
    mName = tag.name;
    if (mAttribs) {
        for (const LayoutAttrib& attrib : tag.attribs) {
            setAttrib(attrib.key, attrib.value);
        }
    } else {
        mAttribs = {tag.shared_from_this(), &tag.attribs};
    }
    if (!tag.templateList.empty()) {
        setAttrib(Attrib::Template, tag.templateList);
    }
}

void XAttribContainer::setAttrib(Attrib key, Value value) {
    if (key == Attrib::Name) {
        mName = value.toText();
        return;
    }
    AttribList attribs = getAttribs();
    std::erase_if(attribs, [key](const LayoutAttrib& attrib) { return attrib.key == key; });
    // Templates go first, so that the other values override what they set.
    attribs.insert(key == Attrib::Template ? attribs.begin() : attribs.end(), {key, std::move(value)});
    mAttribs = std::make_shared<const AttribList>(std::move(attribs));
}

const Value* XAttribContainer::getAttrib(Attrib key) const {
    const AttribList& attribs = getAttribs();
    const auto found = std::ranges::find(attribs, key, &LayoutAttrib::key);
    return found == attribs.end() ? nullptr : &found->value;
}

const AttribList& XAttribContainer::getAttribs() const {
    static const AttribList NONE;
    return mAttribs ? *mAttribs : NONE;
}

} // namespace quellan
