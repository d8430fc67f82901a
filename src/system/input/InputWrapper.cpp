#include "system/input/InputWrapper.h"

#include <cstdint>

#include "platform/window/Keys.h"
#include "system/app/Stage.h"

namespace quellan {

void InputWrapper::setUp() {
    XEventDispatcher::setUp();
    registerXEventListener(Stage::instance(), Stage::KEY_DOWN, &InputWrapper::onStageKey);
}

void InputWrapper::onStageKey(StageEvent& event) {
    if (!event.input().repeat) {
        reportKey(event.input().keyCode);
    }
}

void InputWrapper::reportKey(std::uint32_t keyCode) {
    if (keyCode == platform::keys::TAB) {
        dispatchSimpleXEvent(TAB_EVENT);
    } else if (keyCode == platform::keys::ENTER) {
        dispatchSimpleXEvent(ENTER_EVENT);
    }
}

} // namespace quellan
