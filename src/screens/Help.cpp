/*
 * Shows a translated help text in a box that grows with it. The help button adds the box from
 * `makeNextLevel` as a child, which leads from `Help` to `Help2` to `Help3`.
 */
#include "screens/Help.h"

#include <string_view>
#include <vector>

#include "game/tutorial/TutorialManager.h"
#include "screens/TextFitting.h"
#include "system/locale/Loca.h"

namespace quellan {

Help::Help(std::string_view title, std::string_view messageKey, const std::vector<Value>& params)
    : VeskScreen({.closeScreens = false}), mTitle(title), mMessage(Loca::translate(messageKey, params)) {}

void Help::setUp() {
    VeskScreen::setUp();
    trackPageView();
    load("Help.xml");
    onClick("uiBtHelp", [this] { addChild(makeNextLevel(mTitle)); });
}

void Help::onLoadComplete() {
    VeskScreen::onLoadComplete();
    TutorialManager::instance().solve(Tutorial::CLICK_HELP_FOR_HELP);
    setText("uiTxtMenu", mTitle);
    setText("uiMessage", mMessage);
    // Has to follow `setText`, or the box would be fitted to the layout's own text.
    growToFit(*this, findText("uiMessage"));
}

Ref<Help> Help::makeNextLevel(std::string_view title) const {
    return make<Help2>(title, "SID_HELP_HELP");
}

Ref<Help> Help2::makeNextLevel(std::string_view title) const {
    return make<Help3>(title, "SID_HELP_HELP_HELP");
}

void Help3::onLoadComplete() {
    Help::onLoadComplete();
    // The inherited `makeNextLevel` would open a `Help2` again, so the chain ends here.
    setVisible("uiBtHelp", false);
}

} // namespace quellan
