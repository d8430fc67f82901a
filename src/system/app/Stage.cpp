/*
 * Turns what the window reports into events for the engine's listeners. Each frame `beginFrame`
 * drains the window's queue through `dispatchInput`, which offers an event to the focused object
 * first and sends on what that leaves, and then sends `ENTER_FRAME`. A close takes the same path
 * and sets the exit flag unless a listener prevents it.
 */
#include "system/app/Stage.h"

#include <utility>

#include "platform/window/HeadlessWindow.h"
#include "system/app/display/StageLayer.h"
#include "system/basic/UncaughtErrors.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

using Kind = platform::WindowEvent::Kind;

EventType eventTypeOf(Kind kind) {
    switch (kind) {
        case Kind::MouseDown:
            return Stage::MOUSE_DOWN;
        case Kind::MouseUp:
            return Stage::MOUSE_UP;
        case Kind::MouseMove:
            return Stage::MOUSE_MOVE;
        case Kind::MouseWheel:
            return Stage::MOUSE_WHEEL;
        case Kind::RightMouseDown:
            return Stage::RIGHT_MOUSE_DOWN;
        case Kind::RightMouseUp:
            return Stage::RIGHT_MOUSE_UP;
        case Kind::TouchBegin:
            return Stage::TOUCH_BEGIN;
        case Kind::TouchMove:
            return Stage::TOUCH_MOVE;
        case Kind::TouchEnd:
            return Stage::TOUCH_END;
        case Kind::KeyDown:
            return Stage::KEY_DOWN;
        case Kind::KeyUp:
            return Stage::KEY_UP;
        case Kind::TextInput:
            return Stage::TEXT_INPUT;
        case Kind::TextComposition:
            return Stage::TEXT_COMPOSITION;
        case Kind::Resize:
            return Stage::RESIZE;
        case Kind::Activate:
            return Stage::ACTIVATE;
        case Kind::Deactivate:
            return Stage::DEACTIVATE;
        case Kind::FullScreen:
            return Stage::FULL_SCREEN;
        case Kind::FullScreenAccepted:
            return Stage::FULL_SCREEN_ACCEPTED;
        case Kind::Acceleration:
            return Stage::ACCELERATION;
        case Kind::Attitude:
            return Stage::ATTITUDE;
        case Kind::Close:
            break;
    }
    return Stage::EXITING;
}

} // namespace

void Stage::setUp() {
    XEventDispatcher::setUp();
    mLayer = make<StageLayer>();
    // The layer has to exist by now, because `attach` hands it to the window and gives it the
    // stage's size.
    attach(std::make_shared<platform::HeadlessWindow>());
}

void Stage::onDispose() {
    // The window is shared and may outlive the stage, so its pointer to the layer is withdrawn
    // before the layer goes.
    mWindow->setOverlaySource(nullptr);
    mLayer->dispose();
    mFocus = nullptr;
    XEventDispatcher::onDispose();
}

void Stage::attach(std::shared_ptr<platform::Window> window) {
    if (mWindow) {
        mWindow->setOverlaySource(nullptr);
    }
    mWindow = std::move(window);
    mWindow->setOverlaySource(mLayer.get());
    mLayer->setStageSize(width(), height());
}

StageContainer& Stage::layer() const {
    return *mLayer;
}

StageObject* Stage::focus() const {
    return mFocus.get();
}

void Stage::setFocus(StageObject* object) {
    StageObject* previous = focus();
    if (object == previous) {
        return;
    }
    mFocus = object;
    mWindow->setTextInput(object != nullptr);
    // `mFocus` has already changed, so both objects see the new state when they are told, the one
    // losing the focus first.
    for (StageObject* changed : {previous, object}) {
        if (changed) {
            changed->onFocusChange();
        }
    }
}

void Stage::releaseFocus(const StageObject& object) {
    if (focus() == &object) {
        setFocus(nullptr);
    }
}

void Stage::beginFrame() {
    while (const auto input = mWindow->nextEvent()) {
        // Each event is guarded on its own, so that a failure in one need not cost the events
        // after it.
        guarded([&] { dispatchInput(*input); });
    }
    guarded([&] { dispatchSimpleXEvent(ENTER_FRAME); });
}

void Stage::dispatchInput(const platform::WindowEvent& input) {
    Utils::setTimer(input.time);
    if (focusTakes(input)) {
        return;
    }
    if (input.kind == Kind::Resize) {
        mLayer->setStageSize(width(), height());
    }
    StageEvent event(eventTypeOf(input.kind), input);
    dispatchXEvent(event);
    if (input.kind == Kind::Close && !event.defaultPrevented()) {
        mExitRequested = true;
    }
}

// Pairs each release with its press. If key 65 goes down without a focus, it is put in
// `mKeysSent`; should an object gain the focus before the release, `erase` still gives 1 and the
// listeners get the release. Had the object taken the press, `erase` would give 0 and the release
// would be held back while anything has the focus.
bool Stage::focusTakes(const platform::WindowEvent& input) {
    if (input.kind == Kind::KeyUp) {
        return mKeysSent.erase(input.keyCode) == 0 && focus();
    }
    const bool taken = focus() && focus()->takeInput(input);
    if (input.kind == Kind::KeyDown && !taken) {
        mKeysSent.insert(input.keyCode);
    }
    return taken;
}

void Stage::requestExit() {
    // Dispatched at once and not queued, so `exitRequested` gives the answer as soon as this
    // returns.
    dispatchInput({.kind = Kind::Close});
}

} // namespace quellan
