#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "support/Text.h"
#include "system/UI/XDisplayObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The table from layout tag to element class. It starts with the toolkit's own tags; the game adds its own at boot.
class XElements : public BaseObject, public Singleton<XElements> {
public:
    /// Adds or replaces a tag, whose name is in lower case.
    template <class Element>
    void add(std::string_view tagName) {
        mFactories[std::string(tagName)] = [](XLibrary* context, LayoutRef tag) -> Ref<XDisplayObject> {
            return make<Element>(context, std::move(tag));
        };
    }

    /// Null for the tags that hold values and are no elements. Throws for an unknown tag.
    Ref<XDisplayObject> create(XLibrary* context, const LayoutTag& tag) const;

protected:
    void setUp() override;

private:
    using Factory = Ref<XDisplayObject> (*)(XLibrary*, LayoutRef);

    TextMap<Factory> mFactories;
};

} // namespace quellan
