#include "system/input/InputWrapper.h"

#include "platform/window/Keys.h"
#include "system/app/Stage.h"

namespace quellan {

void InputWrapper::setUp() {
    XEventDispatcher::setUp();
    registerXEventListener(Stage::instance(), Stage::KEY_DOWN, &InputWrapper::onStageKey);
}

void InputWrapper::onStageKey(StageEvent& event) {
    if (!event.input().repeat) {
        reportKey(event.input());
    }
}

void InputWrapper::reportKey(const platform::WindowEvent& key) {
    if (key.keyCode == platform::keys::TAB) {
        dispatchSimpleXEvent(TAB_EVENT, key.shift);
    } else if (key.keyCode == platform::keys::ENTER) {
        dispatchSimpleXEvent(ENTER_EVENT);
    }
}

} // namespace quellan
