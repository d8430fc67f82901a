/*
 * Turns key presses into Enter and Tab events for the wrapper's listeners, one for each press: the
 * repeats of a held key are dropped, and other keys are not reported.
 */
#include "system/input/InputWrapper.h"

#include "platform/window/Keys.h"
#include "system/app/Stage.h"

namespace quellan {

void InputWrapper::setUp() {
    XEventDispatcher::setUp();
    registerXEventListener(Stage::instance(), Stage::KEY_DOWN, &InputWrapper::onKey);
}

void InputWrapper::onKey(StageEvent& event) {
    const platform::WindowEvent& key = event.input();
    if (key.repeat) {
        return;
    }
    if (key.keyCode == platform::keys::TAB) {
        dispatchSimpleXEvent(TAB_EVENT, key.shift);
    } else if (key.keyCode == platform::keys::ENTER) {
        dispatchSimpleXEvent(ENTER_EVENT);
    }
}

} // namespace quellan
