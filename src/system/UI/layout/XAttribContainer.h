#pragma once

#include <memory>
#include <string>

#include "system/UI/layout/LayoutTag.h"

namespace quellan {

/// A named set of typed attribute values: the common part of states and templates. Copies are cheap, because the values
/// are shared with the tag that they came from until one is changed.
class XAttribContainer {
public:
    /// Takes the tag's name and adds its values, replacing those of the same key.
    void readXML(const LayoutTag& tag);

    const std::string& name() const { return mName; }
    void setAttrib(Attrib key, Value value);
    /// Null when the key is absent.
    const Value* getAttrib(Attrib key) const;
    bool hasAttrib(Attrib key) const { return getAttrib(key) != nullptr; }
    const AttribList& getAttribs() const;
    /// The values as they are now, whatever happens to this container later. Null before anything was read or set.
    std::shared_ptr<const AttribList> sharedAttribs() const { return mAttribs; }

private:
    std::string mName;
    std::shared_ptr<const AttribList> mAttribs;
};

} // namespace quellan
