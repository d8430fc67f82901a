// How the UI root finds the element under the pointer, and whom it tells.
#include <cmath>
#include <optional>
#include <utility>

#include "system/UI/XButton.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XUITouchEvent.h"
#include "system/UI/tooltip/XTooltip.h"
#include "system/app/Stage.h"
#include "system/input/InputManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::uint32_t TOOLTIP_REST_MS = 500;
/// How far apart, on the canvas, two quick taps may be and still be aimed at the same thing.
constexpr double SAME_SPOT = 40;
/// After a press that counted, the next one counts again at the latest.
constexpr std::int64_t STRAY_MS = 500;
/// A drag begins once the pointer has moved this share of the stage's width and height together.
constexpr double DRAG_THRESHOLD_DIVISOR = 150;

struct Report {
    EventType input;
    EventType outside;
    std::optional<EventType> onElement;
};

constexpr Report REPORTS[] = {
    {XUITouchAction::PRESS, XUITouchEvent::TOUCH_OUTSIDE, XUITouchEvent::TOUCH},
    {XUITouchAction::MOVE, XUITouchEvent::TOUCH_MOVE_OUTSIDE, XUITouchEvent::TOUCH_MOVE},
    {XUITouchAction::ZOOM, XUITouchEvent::TOUCH_ZOOM_OUTSIDE, XUITouchEvent::TOUCH_ZOOM},
    {XUITouchAction::RELEASE, XUITouchEvent::TOUCH_FINISHED_OUTSIDE, std::nullopt},
    {XUITouchAction::DOUBLE_TOUCH, XUITouchEvent::DOUBLE_TOUCH_OUTSIDE, std::nullopt},
};

std::optional<EventType> reportFor(EventType input, bool onElement) {
    for (const Report& report : REPORTS) {
        if (report.input == input) {
            return onElement ? report.onElement : report.outside;
        }
    }
    return std::nullopt;
}

/// The element or the nearest one around it that passes the test.
template <class Test>
XDisplayObject* findOutward(XDisplayObject* element, Test test) {
    while (element && !test(*element)) {
        element = element->parent();
    }
    return element;
}

/// Whom a drag that begins on the element is for, as is the wheel. Null is the scene, which gets all that begins beside
/// the elements or on a marker in the scene.
XDisplayObject* dragTakerOf(XDisplayObject* hit) {
    const XDisplayObject* nearest = findOutward(hit, [](auto& it) { return it.takesDrags() || it.inScene(); });
    return nearest && !nearest->takesDrags() ? nullptr : hit;
}

/// The element's own, or that of the nearest one around it.
std::string_view tooltipFor(XDisplayObject* element) {
    const XDisplayObject* owner = findOutward(element, [](auto& it) { return !it.tooltip().empty(); });
    return owner ? std::string_view(owner->tooltip()) : std::string_view();
}

/// The element's name and those around it, since a list may name its rows by what they show.
std::string placeName(const XDisplayObject* element) {
    return element ? placeName(element->parent()) + "/" + element->name() : std::string();
}

} // namespace

XDisplayObject* XUIManager::findInBounds(XDisplayObject& element, double x, double y) {
    if (&element == existing() && existing()->mNewBlocker) {
        return existing()->mNewBlocker;
    }
    // Without a draw it has no place yet, and would take the touches in the canvas's corner.
    if (!element.visible() || !element.takesTouches() || !element.hasBeenDrawn()) {
        return nullptr;
    }
    const Point local = element.canvasToBox({x, y});
    if (const Rectangle* clip = element.clipRect();
        clip && !Rectangle{0, 0, clip->width, clip->height}.contains(local)) {
        return nullptr;
    }
    if (element.enabled() && element.clickableChildren()) {
        for (int index = element.numChildren() - 1; index >= 0; --index) {
            if (XDisplayObject* hit = findInBounds(*element.children()[index], x, y)) {
                return hit;
            }
        }
    }
    if (!element.testHit(local.x, local.y)) {
        return nullptr;
    }
    element.setMouse(local);
    return &element;
}

bool XUIManager::checkElement(const XDisplayObject* element) const {
    return element && (!mExclusiveElement || mExclusiveElement.refersTo(element));
}

/// A press begins a tap and may begin a drag, and the two need not be for the same. A marker in the scene takes the tap
/// and leaves the drag to the scene; a stray press is nobody's tap. Such a drag is passed on once it is one.
void XUIManager::notePress(XDisplayObject* hit) {
    XDisplayObject* taker = dragTakerOf(hit);
    mStray = isStray(hit);
    mDrag = {.awaited = mStray || taker != hit, .taker = taker, .start = mPointer};
    if (!mStray) {
        mPress = {.time = Utils::timer(),
                  .place = mPointer,
                  .element = hit,
                  .screen = &screenOf(hit),
                  .name = placeName(hit),
                  .missesInARow = hit ? 0 : mPress.missesInARow + 1};
    }
}

/// Whether the second of two taps lands on what the first has only just opened or uncovered. A player who is quick, or
/// has had no picture since, cannot have seen that, and still means what was there before. What the first tap has
/// replaced by its like, such as a row, is no other.
bool XUIManager::isStray(XDisplayObject* hit) {
    const Point distance = mPointer - mPress.place;
    const bool quick = InputManager::instance().soonAfterLastRelease() && Utils::timer() - mPress.time < STRAY_MS;
    if ((mPress.followed && !quick) || std::hypot(distance.x, distance.y) >= SAME_SPOT) {
        return false;
    }
    return hit ? !mPress.screen.refersTo(&screenOf(hit)) || mPress.name != placeName(hit) : mPress.missesInARow == 0;
}

XLibrary& XUIManager::screenOf(XDisplayObject* hit) {
    return hit && !findOutward(hit, [](auto& it) { return it.inScene(); }) ? hit->context() : *this;
}

/// Whether a release would still press a button, which allows a longer slip than a drag needs to begin.
bool XUIManager::mayBeTap() const {
    const auto* button = as<XButton>(findOutward(mPress.element, [](auto& it) { return as<XButton>(&it); }));
    return button && button->awaitsTap() && InputManager::instance().getNumTouchPoints() < 2;
}

void XUIManager::beginDrag(const InputEvent& input) {
    mDrag.awaited = mStray = false;
    const Point pointer = std::exchange(mPointer, mDrag.start);
    // Whoever sees the pointer leave makes no tap of its press.
    deliver(XUITouchAction::MOVE_OUT, mPress.element, true);
    mPress.element = nullptr;
    deliver(XUITouchAction::PRESS, mDrag.taker, true);
    deliver(XUITouchAction::MOVE_OUT, mDrag.taker, true);
    report(mDrag.taker ? XUITouchEvent::TOUCH : XUITouchEvent::TOUCH_OUTSIDE, input);
    mPointer = pointer;
}

bool XUIManager::pressIsDrag() {
    const InputManager& input = InputManager::instance();
    const Point moved = input.getAsoluteSlideDelta();
    const Stage& stage = Stage::instance();
    return input.getNumTouchPoints() > 1 ||
           std::hypot(moved.x, moved.y) > (stage.width() + stage.height()) / DRAG_THRESHOLD_DIVISOR;
}

bool XUIManager::wasPressed(const XDisplayObject& element) const {
    return mPress.element && (mPress.element.refersTo(&element) || element.isDeepChild(mPress.element));
}

void XUIManager::onTouchEvent(const InputEvent& input) {
    const EventType type = input.type;
    mWheelTurns = type == XUITouchAction::ZOOM;
    mPointer = toCanvas(input.position());
    XDisplayObject* hit = findInBounds(*this, toInt(mPointer.x), toInt(mPointer.y));
    if (!checkElement(hit)) {
        hit = nullptr;
    }

    if (!mMouseOverObject) { // One that was disposed under the pointer could not take its cursor back.
        setCursor(MOUSE_CURSOR_STANDARD);
    } else if (!mMouseOverObject.refersTo(hit)) {
        deliver(XUITouchAction::MOVE_OUT, mMouseOverObject, input.buttonDown());
    }
    if (type == XUITouchAction::PRESS) {
        notePress(hit);
    } else if (type == XUITouchAction::RELEASE) {
        mDrag.awaited = false;
    } else if (type == XUITouchAction::MOVE && mDrag.awaited && pressIsDrag() && !mayBeTap()) {
        beginDrag(input);
    }
    if (!mStray || type == XUITouchAction::MOVE || type == XUITouchAction::ZOOM) {
        if (hit && type == XUITouchAction::ZOOM) {
            mTouchAction.deltaZoom = input.deltaZoom();
        }
        deliver(type, hit, input.buttonDown());
        // By the second release, an element that took either tap may have closed.
        const bool onElement = type == XUITouchAction::ZOOM
                                   ? dragTakerOf(hit) != nullptr
                                   : hit || (type == XUITouchAction::DOUBLE_TOUCH && mPress.missesInARow < 2);
        if (const std::optional<EventType> reported = reportFor(type, onElement)) {
            report(*reported, input);
        }
    }
    if (type == XUITouchAction::RELEASE) {
        report(XUITouchEvent::TOUCH_FINISHED, input);
    }
    mMouseOverObject = hit;
    const bool hovering = type == XUITouchAction::MOVE && !input.buttonDown(); // A finger is always down.
    mMouseRestsSince = hovering ? std::optional(Utils::timer()) : std::nullopt;
    if (XTooltip* panel = hovering ? nullptr : XTooltip::existing()) {
        panel->hide();
    }
    if (type == XUITouchAction::PRESS && !mStray) {
        dispatchSimpleXEvent(XUITouchEvent::TOUCH_OBJECT, hit);
    }
}

void XUIManager::updateTooltip() {
    const bool due = mMouseRestsSince && Utils::timer() - *mMouseRestsSince >= TOOLTIP_REST_MS;
    const bool open = XTooltip::existing() && XTooltip::existing()->parent();
    if (!due && !open) {
        return;
    }
    if (due) {
        mMouseRestsSince.reset();
    }
    // Things move, open and close under a resting mouse without any event.
    XDisplayObject* hit = findInBounds(*this, toInt(mPointer.x), toInt(mPointer.y));
    const bool unchanged = mMouseOverObject.refersTo(hit);
    if (open && !unchanged) {
        XTooltip::instance().hide();
    } else if (due && unchanged && !tooltipFor(hit).empty()) {
        XTooltip::instance().show(*hit, tooltipFor(hit));
    }
}

void XUIManager::deliver(EventType type, XDisplayObject* element, bool buttonDown) {
    if (checkElement(element) && element->valid()) {
        element->onTouchAction(mTouchAction.setStd(type, element, mPointer.x, mPointer.y, buttonDown));
    }
}

void XUIManager::report(EventType type, const InputEvent& input) {
    XUITouchEvent event(type);
    event.mouseX = toInt(mPointer.x);
    event.mouseY = toInt(mPointer.y);
    event.touchDown = input.buttonDown() || InputManager::instance().getNumTouchPoints() == 1;
    event.rightMouse = input.rightButtonDown();
    event.moved = input.type == XUITouchAction::MOVE;
    if (input.type == XUITouchAction::MOVE) {
        event.deltaX = toInt(input.deltaX());
        event.deltaY = toInt(input.deltaY());
    } else if (input.type == XUITouchAction::ZOOM) {
        event.deltaZoom = input.deltaZoom();
    }
    dispatchXEvent(event);
}

} // namespace quellan
