/*
 * Fills the elements that dialogs share once the layout has loaded, setting the message before
 * `growToFit` runs on it.
 */
#include "screens/Dialog.h"

#include "screens/TextFitting.h"

namespace quellan {

void Dialog::setUp() {
    XScreen::setUp();
    block();
}

void Dialog::onLoadComplete() {
    setText("uiTxtMenu", mTitle);
    setText("uiMessage", mMessage);
    growToFit(*this, findText("uiMessage"));
    if (!mIcon.empty()) {
        setImage("uiIcon", mIcon);
    }
    XScreen::onLoadComplete();
}

} // namespace quellan
