#include "system/UI/layout/XElements.h"

#include <stdexcept>

#include "system/UI/XCheckButton.h"
#include "system/UI/XGraph.h"
#include "system/UI/XList.h"
#include "system/UI/XRendererHook.h"
#include "system/UI/XSlider.h"
#include "system/UI/XTextInput.h"

namespace quellan {

void XElements::setUp() {
    add<XDisplayObject>("element");
    add<XImage>("image");
    add<XText>("text");
    add<XButton>("button");
    add<XTextInput>("input");
    add<XSlider>("slider");
    add<XCheckButton>("check");
    add<XList>("list");
    add<XContainer>("container");
    add<XRendererHook>("hook");
    add<XGraph>("graph");
    mFactories["state"] = nullptr;
    mFactories["template"] = nullptr;
}

Ref<XDisplayObject> XElements::create(XLibrary* context, const LayoutTag& tag) const {
    const auto found = mFactories.find(tag.kind);
    if (found == mFactories.end()) {
        throw std::runtime_error("Element " + tag.spelling + " not found");
    }
    return found->second ? found->second(context, tag.shared_from_this()) : nullptr;
}

} // namespace quellan
