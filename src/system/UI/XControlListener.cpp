/*
 * Maps button names to click handlers and runs the matching one, telling the caller whether there
 * was one.
 */
#include "system/UI/XControlListener.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "system/UI/XButton.h"

namespace quellan {

void XControlListener::onClick(std::string_view buttonName, Method<XButton&> handler) {
    // Dropping the former handler first leaves one entry per name, so the search in
    // runClickHandler cannot meet a replaced one.
    std::erase_if(mClickHandlers, [&](const ClickHandler& former) { return former.buttonName == buttonName; });
    mClickHandlers.push_back({std::string(buttonName), {this, std::move(handler)}});
}

bool XControlListener::runClickHandler(XButton& button) {
    const auto found = std::ranges::find(mClickHandlers, button.name(), &ClickHandler::buttonName);
    if (found == mClickHandlers.end()) {
        return false;
    }
    found->run(button);
    return true;
}

} // namespace quellan
