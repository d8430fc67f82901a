#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "harness/FakeClock.h"
#include "platform/window/WindowEvent.h"
#include "system/UI/XDisplayObject.h"

namespace quellan::test {

/// Works the interface as a player does: by mouse and keyboard events that enter at the stage, on a fake clock.
/// On a device with a touch screen, a finger takes the place of the mouse.
///
/// Elements are addressed by name, or by a path of names such as "uiTopBar/uiBtClose". Only shown elements count, and
/// of several the topmost screen's wins. What a player could not do (an absent element, a covered button, a wait that
/// runs out) throws, which fails the test with the reason.
class UIDriver {
public:
    /// An element, or the path of one.
    class Target {
    public:
        Target(const char* path) : mPath(path) {}
        Target(std::string path) : mPath(std::move(path)) {}
        Target(XDisplayObject* element) : mElement(element) {}
        Target(XDisplayObject& element) : mElement(&element) {}
        template <class T>
        Target(const Ref<T>& element) : mElement(element.get()) {}

        XDisplayObject& resolve() const;

    private:
        std::string mPath;
        XDisplayObject* mElement = nullptr;
    };

    static constexpr std::uint32_t PATIENCE_MS = 10'000;

    /// The interface must be running on this clock: see `UITest` for one that stands alone.
    explicit UIDriver(FakeClock& clock) : mClock(clock) {}
    virtual ~UIDriver() = default;

    // Time

    /// One frame as the main loop runs it. A driver with more to poll adds that here.
    virtual void frame(std::uint32_t milliseconds = FakeClock::FRAME_MS);
    void frames(int count);
    void run(std::uint32_t milliseconds);
    void waitFor(const std::function<bool()>& condition, std::string_view what = "the condition",
                 std::uint32_t patienceMs = PATIENCE_MS);
    /// Until the element is shown and the screens have come to rest.
    XDisplayObject& waitForElement(std::string_view path);
    /// Until no file is loading, and no shown screen is fading or moving between states.
    void settle();
    void resize(int width, int height);

    // Reading

    /// Null when no such element is shown.
    static XDisplayObject* shown(std::string_view path);
    template <class T = XDisplayObject>
    static T& element(const Target& target) {
        return dynamic_cast<T&>(target.resolve());
    }
    /// Of a text or an input; of anything else, the first text that it shows.
    static std::string text(const Target& target);
    /// All the texts that the element shows, in drawing order.
    static std::vector<std::string> texts(const Target& target);
    static std::vector<std::string> texts();
    /// True when some shown text contains this.
    static bool showsText(std::string_view wanted);
    /// The shown tree with its boxes, for a person to read.
    static std::string describe(const Target& target);

    // Acting. Each ends with a frame. Points are in canvas units.

    /// Scrolls the element's list to it if need be.
    void tap(const Target& target);
    /// Never counts as the second half of a double tap.
    void tapAt(Point point);
    void doubleTapAt(Point point);
    void hover(const Target& target);
    /// Lets go while still moving, so that a list glides on.
    void drag(const Target& target, Point by);
    void dragOnto(const Target& dragged, const Target& destination);
    void dragBetween(Point from, Point to);
    /// Positive notches turn the wheel forward, which scrolls to the start.
    void wheel(const Target& target, double notches);
    void wheelAt(Point point, double notches);
    /// Taps the input and replaces its text.
    void type(const Target& input, std::string_view typed);
    /// Presses and releases a key of platform/window/Keys.h.
    void key(std::uint32_t keyCode);

    void moveTo(Point point);
    void press();
    void release();
    /// A point at which a touch reaches the element: its centre, if that does.
    Point touchPoint(const Target& target);

    // Looking

    /// With QUELLAN_PICTURES=1 in the environment, tests render real pixels and this writes `shots/<name>.png` in the
    /// build folder. Without it there are no pixels to save.
    static void savePng(const std::string& name);
    static bool wantsPictures();

private:
    void sendPointer(platform::WindowEvent::Kind byMouse, platform::WindowEvent::Kind byFinger) const;
    void clickHere();
    void outwaitDoubleTap();

    FakeClock& mClock;
    Point mPointer;
    bool mButtonDown = false;
    std::optional<std::int64_t> mLastRelease;
};

} // namespace quellan::test
