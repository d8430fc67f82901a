/*
 * Drives the interface by sending window events to the stage and running frames on a fake clock. A
 * target is resolved to a shown element, then to a point in canvas units that a touch can reach,
 * and that point is scaled to pixels for the event. The pointer's position, its button and the
 * time of its last release are kept between calls, as later events and the double tap wait depend
 * on them. Waiting is a loop of frames until a condition holds, and failures throw with a
 * description of the screen or element.
 */
#include "harness/UIDriver.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <stdexcept>
#include <utility>

#include "harness/LayoutCheck.h"
#include "harness/TestGpu.h"
#include "platform/window/HeadlessWindow.h"
#include "platform/window/Keys.h"
#include "support/Text.h"
#include "system/UI/XList.h"
#include "system/UI/XScreen.h"
#include "system/UI/XTextInput.h"
#include "system/UI/XUIManager.h"
#include "system/app/Stage.h"
#include "system/load/LoadingManager.h"

namespace quellan::test {
namespace {

using Kind = platform::WindowEvent::Kind;

// How long `tapAt` keeps away from the release before it, so that the two do not pair up.
constexpr std::uint32_t DOUBLE_TAP_MS = 300;
constexpr int DRAG_STEPS = 8;

XUIManager& root() {
    return XUIManager::instance();
}

void send(const platform::WindowEvent& event) {
    Stage::instance().dispatchInput(event);
}

bool usesFinger() {
    return Stage::instance().window().device().maxTouchPoints > 0;
}

// Events carry pixels, while the driver works in canvas units: at a scale of 1.5, (100, 40) is
// sent as (150, 60).
platform::WindowEvent mouseEvent(Kind kind, Point point, bool buttonDown) {
    const Point pixels = point * root().scale();
    return {.kind = kind, .x = pixels.x, .y = pixels.y, .buttonDown = buttonDown};
}

/// Every shown element at the path, in drawing order.
std::vector<XDisplayObject*> findShown(std::string_view path) {
    // Each name is sought below the elements that the name before it found, so a path may leave
    // out the levels between.
    std::vector<XDisplayObject*> scopes{&root()};
    for (const std::string_view name : split(path, "/")) {
        std::vector<XDisplayObject*> found;
        for (XDisplayObject* scope : scopes) {
            forEachShown(*scope, [&](XDisplayObject& element) {
                // The scope itself is passed over, or "a/a" would match a single element named
                // "a".
                if (&element != scope && element.name() == name) {
                    found.push_back(&element);
                }
            });
        }
        scopes = std::move(found);
    }
    return scopes;
}

bool screensAtRest() {
    bool atRest = true;
    forEachShown(root(), [&](XDisplayObject& element) {
        const auto* screen = dynamic_cast<XScreen*>(&element);
        // A screen that has not loaded does not hold up the wait.
        atRest &= !screen || !screen->screenLoaded() || !screen->inTransition();
    });
    return atRest;
}

// Works outwards from the element, so that nested containers are each centred, the innermost
// first.
void scrollTo(XDisplayObject& element) {
    for (XDisplayObject* node = &element; node; node = node->parent()) {
        if (auto* row = dynamic_cast<XContainer*>(node)) {
            row->center();
        }
    }
}

// Indents by two spaces a level and writes "-" for an element without a name. A hidden child is
// left out together with all below it.
void describeInto(std::string& out, XDisplayObject& element, int depth) {
    const Rectangle box = drawnBox(element);
    const auto* label = dynamic_cast<XText*>(&element);
    out += fmt::format("{:{}}{} ({:.0f}, {:.0f}, {:.0f} x {:.0f}){}{}\n", "", depth * 2,
                       element.name().empty() ? "-" : element.name(), box.x, box.y, box.width, box.height,
                       element.enabled() ? "" : " disabled", label ? " \"" + label->text() + '"' : "");
    for (XDisplayObject* child : element.children()) {
        if (child->visible()) {
            describeInto(out, *child, depth + 1);
        }
    }
}

} // namespace

// A path is looked up anew on each call, so a target may be made before its element appears.
XDisplayObject& UIDriver::Target::resolve() const {
    XDisplayObject* element = mPath.empty() ? mElement : shown(mPath);
    if (!element) {
        // Looks for the last name alone, hidden elements included, just to choose the wording of
        // the error.
        const bool hidden = !mPath.empty() && root().find(split(mPath, "/").back());
        throw std::runtime_error(fmt::format("Element \"{}\" {}", mPath, hidden ? "is not shown" : "does not exist"));
    }
    return *element;
}

void UIDriver::frame(std::uint32_t milliseconds) {
    Stage::instance().beginFrame();
    mClock.frame(milliseconds);
}

void UIDriver::frames(int count) {
    for (int i = 0; i < count; ++i) {
        frame();
    }
}

// The last frame takes what is left over: if FRAME_MS were 16, 100 would run as six frames of 16
// and one of 4.
void UIDriver::run(std::uint32_t milliseconds) {
    while (milliseconds > 0) {
        const std::uint32_t step = std::min(milliseconds, FakeClock::FRAME_MS);
        frame(step);
        milliseconds -= step;
    }
}

// Checks before the first frame, so a condition that already holds costs no time. Patience is
// measured on the fake clock, not in real time.
void UIDriver::waitFor(const std::function<bool()>& condition, std::string_view what, std::uint32_t patienceMs) {
    const std::int64_t start = mClock.milliseconds();
    while (!condition()) {
        if (mClock.milliseconds() - start > patienceMs) {
            throw std::runtime_error(fmt::format("Waited in vain for {}. On screen: {}", what, join(texts(), " | ")));
        }
        frame();
    }
}

XDisplayObject& UIDriver::waitForElement(std::string_view path) {
    waitFor([&] { return shown(path) != nullptr; }, path);
    settle();
    // Looked up again, because the element may have gone or been replaced while the screens
    // settled; then this throws.
    return element(std::string(path));
}

void UIDriver::settle() {
    // One step of loading leads to the next only in the frame after it.
    constexpr int CALM_FRAMES = 3;
    // Starts at -1 so that the first calm check counts as 0. The checks then give 0, 1, 2, 3, with
    // three frames run between them, and any unrest sets the count back to -1.
    int calm = -1;
    const auto staysCalm = [&] {
        calm = LoadingManager::instance().fetcher().idle() && screensAtRest() ? calm + 1 : -1;
        return calm >= CALM_FRAMES;
    };
    waitFor(staysCalm, "the screens to come to rest");
}

void UIDriver::resize(int width, int height) {
    // Throws when the stage's window is not a headless one.
    dynamic_cast<platform::HeadlessWindow&>(Stage::instance().window()).resize(width, height);
    frame();
}

XDisplayObject* UIDriver::shown(std::string_view path) {
    const std::vector<XDisplayObject*> found = findShown(path);
    if (found.empty()) {
        return nullptr;
    }
    // The last element found is drawn on top, so its screen wins; of that screen's matches, the
    // first is returned. With one match on screen A and then two on B, that is the first on B.
    // Elements outside any screen compare as null, and the search cannot fail, since the last
    // element matches itself.
    const XScreen* topmost = found.back()->ancestor<XScreen>();
    return *std::ranges::find(found, topmost, &XDisplayObject::ancestor<XScreen>);
}

std::string UIDriver::text(const Target& target) {
    const std::vector<std::string> all = texts(target);
    return all.empty() ? "" : all.front();
}

std::vector<std::string> UIDriver::texts(const Target& target) {
    std::vector<std::string> found;
    forEachShown(target.resolve(), [&](XDisplayObject& element) {
        if (const auto* label = dynamic_cast<XText*>(&element); label && !label->text().empty()) {
            found.push_back(label->text());
        }
    });
    return found;
}

std::vector<std::string> UIDriver::texts() {
    return texts(root());
}

bool UIDriver::showsText(std::string_view wanted) {
    return std::ranges::any_of(texts(), [&](const std::string& shownText) { return contains(shownText, wanted); });
}

std::string UIDriver::describe(const Target& target) {
    std::string out;
    describeInto(out, target.resolve(), 0);
    return out;
}

// Tries the cheapest way first: as things stand, then after a frame, then after scrolling and
// another frame.
Point UIDriver::touchPoint(const Target& target) {
    const Ref<XDisplayObject> element = &target.resolve();
    std::optional<Point> point = reachablePoint(*element, root());
    if (!point) { // It may not have been drawn yet.
        frame();
        point = reachablePoint(*element, root());
    }
    if (!point) {
        scrollTo(*element);
        frame();
        point = reachablePoint(*element, root());
    }
    if (!point) {
        const Point centre = drawnBox(*element).centre();
        // Names what lies at the centre instead, which tells a covered element from a disabled
        // one.
        const XDisplayObject* hit = XUIManager::findInBounds(root(), centre.x, centre.y);
        throw std::runtime_error(fmt::format("{} cannot be touched: it is {}, and its centre hits {}", pathOf(*element),
                                             element->enabled() ? "enabled" : "disabled",
                                             hit ? pathOf(*hit) : "nothing"));
    }
    return *point;
}

// Sends the stored position and button, so both must be up to date before the call.
void UIDriver::sendPointer(Kind byMouse, Kind byFinger) const {
    send(mouseEvent(usesFinger() ? byFinger : byMouse, mPointer, mButtonDown));
}

void UIDriver::moveTo(Point point) {
    mPointer = point;
    sendPointer(Kind::MouseMove, Kind::TouchMove);
    frame();
}

void UIDriver::press() {
    mButtonDown = true;
    sendPointer(Kind::MouseDown, Kind::TouchBegin);
    frame();
}

void UIDriver::release() {
    mButtonDown = false;
    // Taken before the frame runs, so it is the time of the release event itself.
    mLastRelease = mClock.milliseconds();
    sendPointer(Kind::MouseUp, Kind::TouchEnd);
    frame();
}

void UIDriver::clickHere() {
    // No frame follows this move, unlike in `moveTo`: it is handled together with the press, and a
    // tap takes two frames.
    sendPointer(Kind::MouseMove, Kind::TouchMove);
    press();
    release();
}

// After a release at 1000, this runs frames until the clock reads 1300 or more. Before the first
// release it returns at once.
void UIDriver::outwaitDoubleTap() {
    waitFor([&] { return !mLastRelease || mClock.milliseconds() - *mLastRelease >= DOUBLE_TAP_MS; });
}

// Does not wait out the double tap time as `tapAt` does, so quick taps on one spot can pair up.
void UIDriver::tap(const Target& target) {
    mPointer = touchPoint(target);
    clickHere();
}

void UIDriver::tapAt(Point point) {
    outwaitDoubleTap();
    mPointer = point;
    clickHere();
}

// The first tap waits, so it cannot pair with an earlier one; the second follows without waiting,
// so that it does pair.
void UIDriver::doubleTapAt(Point point) {
    tapAt(point);
    clickHere();
}

void UIDriver::hover(const Target& target) {
    moveTo(touchPoint(target));
}

void UIDriver::drag(const Target& target, Point by) {
    const Point from = touchPoint(target);
    dragBetween(from, from + by);
}

void UIDriver::dragOnto(const Target& dragged, const Target& destination) {
    const Point from = touchPoint(dragged);
    dragBetween(from, touchPoint(destination));
}

void UIDriver::dragBetween(Point from, Point to) {
    moveTo(from);
    press();
    // From (0, 0) to (80, 0) the pointer stops at 10, 20 and so on, a frame each, and the eighth
    // step lands on the end.
    for (int step = 1; step <= DRAG_STEPS; ++step) {
        moveTo(from + (to - from) * (static_cast<double>(step) / DRAG_STEPS));
    }
    release();
}

void UIDriver::wheel(const Target& target, double notches) {
    wheelAt(touchPoint(target), notches);
}

void UIDriver::wheelAt(Point point, double notches) {
    moveTo(point);
    // A mouse event even on a touch device, where the move before it is sent as a finger's.
    platform::WindowEvent turn = mouseEvent(Kind::MouseWheel, point, false);
    turn.wheelDelta = notches * platform::WindowEvent::WHEEL_NOTCH;
    send(turn);
    frame();
}

// Taps only if the field is not yet taking input. Old text is selected with Ctrl+A and deleted, so
// typing an empty text just clears the field.
void UIDriver::type(const Target& input, std::string_view typed) {
    const Ref<XTextInput> field = &element<XTextInput>(input);
    if (!field->isInputMode()) {
        tap(field);
    }
    if (!field->enteredText().empty()) {
        send({.kind = Kind::KeyDown, .keyCode = 'A', .control = true});
        send({.kind = Kind::KeyUp, .keyCode = 'A', .control = true});
        key(platform::keys::BACKSPACE);
    }
    if (!typed.empty()) {
        send({.kind = Kind::TextInput, .text = std::string(typed)});
    }
    frame();
}

// Press and release fall in separate frames, so the key is down for one whole frame.
void UIDriver::key(std::uint32_t keyCode) {
    send({.kind = Kind::KeyDown, .keyCode = keyCode});
    frame();
    send({.kind = Kind::KeyUp, .keyCode = keyCode});
    frame();
}

// Only asks whether the variable is set, so any value will do.
bool UIDriver::wantsPictures() {
    return std::getenv("QUELLAN_PICTURES") != nullptr;
}

// Draws a new frame for the picture, and does nothing at all when pictures are not wanted.
void UIDriver::savePng(const std::string& name) {
    if (wantsPictures()) {
        fmt::print("Saved {}\n", savePicture(TestGpu::render(), name));
    }
}

} // namespace quellan::test
