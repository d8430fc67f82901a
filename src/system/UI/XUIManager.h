#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "system/UI/XLibrary.h"
#include "system/UI/events/XUITouchAction.h"
#include "system/basic/Singleton.h"
#include "system/clock/IClockObject.h"

namespace quellan {

namespace platform {
struct Picture;
}

class RenderObject;

/// The root of the interface. It fits a virtual canvas to the stage, updates and draws the element tree, and routes
/// every pointer input either to the element under the pointer or, as an `XUITouchEvent`, to whoever listens.
class XUIManager : public XLibrary, public IClockObject, public Singleton<XUIManager> {
public:
    /// The canvas is at least this large, and wider or higher as the stage's shape demands.
    static constexpr int TARGET_WIDTH = 2048;
    static constexpr int TARGET_HEIGHT = 1536;
    static constexpr double TARGET_ASPECT_RATIO = static_cast<double>(TARGET_WIDTH) / TARGET_HEIGHT;

    static constexpr EventType READY_EVENT = "uiReady";
    /// Sent once the new canvas and scale are in place.
    static constexpr EventType RESIZE_EVENT = "XUIResize";

    static constexpr std::string_view MOUSE_CURSOR_STANDARD = "standard";
    static constexpr std::string_view MOUSE_CURSOR_MOVE_VERTICAL = "move";
    static constexpr std::string_view MOUSE_CURSOR_MOVE_HORIZONTAL = "moveHorizontal";
    static constexpr std::string_view MOUSE_CURSOR_BUTTON = "button";
    static constexpr std::string_view MOUSE_CURSOR_TEXT = "text";
    static constexpr std::string_view MOUSE_CURSOR_DRAG_POSSIBLE = "dragAvailable";
    static constexpr std::string_view MOUSE_CURSOR_DRAG = "drag";

    /// At most one element is dragged, and one slid, at a time.
    struct Gesture {
        Weak<XDisplayObject> dragging;
        Weak<XDisplayObject> sliding;
        Point slidePoint; ///< where the last step of the slide ended
    };

    /// Connects the root to the input and puts it last into the render tree.
    void init();
    void start() { dispatchSimpleXEvent(READY_EVENT); }
    /// The root's node in the render tree. It draws the interface wherever it is put.
    RenderObject* renderObject() const { return mRenderObject; }
    void update() override;
    void draw() override;
    /// Sets the GPU state in which elements are drawn.
    void setupRenderer();

    const std::string& workingDirectory() const { return mWorkingDirectory; }
    void setWorkingDirectory(std::string_view folder) { mWorkingDirectory = folder; }
    std::string layoutPath(std::string_view file) const { return mWorkingDirectory + std::string(file); }

    /// The canvas.
    const Rectangle& bounds() override;
    /// Stage pixels per canvas unit.
    double scale() override;
    Point toCanvas(Point stagePixels);
    /// The smallest rectangle of whole stage pixels that covers a canvas rectangle.
    Rectangle scaleRectangleToScreen(const Rectangle& rectangle);

    /// The pointer's last position on the canvas.
    double globalX() const { return mPointer.x; }
    double globalY() const { return mPointer.y; }
    XDisplayObject* mouseOverObject() const { return mMouseOverObject; }
    /// Whether the latest press hit the element or something inside it. Without that, a release on it is no tap: the
    /// pointer came from elsewhere, or what was pressed has closed and laid it open.
    bool wasPressed(const XDisplayObject& element) const;
    /// Whether the pointer has moved too far since the press for that to be just a tap, or a second finger has joined.
    static bool pressIsDrag();
    /// While set, no other element gets touch actions. Whoever sets it clears it.
    XDisplayObject* exclusiveElement() const { return mExclusiveElement; }
    void setExclusiveElement(XDisplayObject* element) { mExclusiveElement = element; }
    bool checkElement(const XDisplayObject* element) const;
    /// Until its screen has arrived, the element gets all that the pointer does. Without the screen's layout it has no
    /// place, and a second tap would go through it.
    void coverWith(XDisplayObject* blocker) { mNewBlocker = blocker; }
    /// The topmost element of the subtree at a canvas point, as things were last drawn.
    static XDisplayObject* findInBounds(XDisplayObject& element, double x, double y);
    Gesture& gesture() { return mGesture; }
    /// Whether the last input was a turn of the wheel, or a pinch.
    bool wheelTurns() const { return mWheelTurns; }

    void addCursor(std::string_view name, const platform::Picture& picture, Point hotSpot = {});
    const std::string& cursor() const { return mCursor; }
    void setCursor(std::string_view name);
    /// Holds over `cursor` until it is set to the empty name.
    void setOverrideCursor(std::string_view name);

protected:
    void setUp() override;

private:
    void fitCanvas();
    void onResize();
    void applyCursor() const;
    void onTouchEvent(const InputEvent& input);
    void updateTooltip();
    void notePress(XDisplayObject* hit);
    bool isStray(XDisplayObject* hit);
    XLibrary& screenOf(XDisplayObject* hit);
    bool mayBeTap() const;
    void beginDrag(const InputEvent& input);
    void deliver(EventType type, XDisplayObject* element, bool buttonDown);
    void report(EventType type, const InputEvent& input);

    Ref<RenderObject> mRenderObject;
    std::string mWorkingDirectory;
    double mScale = 1;

    Point mPointer;
    /// The latest press that counted, and what it hit. The screen and the name outlast the element. A miss has the root
    /// and no name, and the root stands for the screen of all that is in the scene.
    struct {
        std::int64_t time = 0;
        Point place;
        Weak<XDisplayObject> element;
        Weak<XLibrary> screen;
        std::string name;
        int missesInARow = 0;
        bool followed = false; ///< by a picture that shows what it did
    } mPress;
    /// Whether the press since then is no tap, whatever it hit.
    bool mStray = false;
    /// What may still come of the held press, for someone who has not heard of it.
    struct {
        bool awaited = false;
        Weak<XDisplayObject> taker; ///< null for the scene
        Point start;
    } mDrag;
    bool mWheelTurns = false;
    Weak<XDisplayObject> mMouseOverObject;
    /// When the mouse last moved. Empty after any other input, and once the rest has had its tooltip.
    std::optional<std::int64_t> mMouseRestsSince;
    Weak<XDisplayObject> mExclusiveElement;
    Weak<XDisplayObject> mNewBlocker;
    XUITouchAction mTouchAction;
    Gesture mGesture;
    std::string mCursor{MOUSE_CURSOR_STANDARD};
    std::string mOverrideCursor;
};

} // namespace quellan
