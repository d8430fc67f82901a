/*
 * Runs the root of the element tree: it ties the tree to the clock, the input and the render
 * manager, and fits a virtual canvas to the stage. setUp makes the render node and registers with
 * the clock; init relies on that node, hooks up the input and resize events, announces readiness
 * and adds the node to the render tree. From then on the node's draw leads back to the manager's.
 * The canvas and its scale come from one fit, which is renewed on a resize or when bounds finds it
 * out of date.
 */
#include "system/UI/XUIManager.h"

#include <algorithm>
#include <cmath>

#include "platform/gpu/GpuContext.h"
#include "system/UI/XScreen.h"
#include "system/app/Stage.h"
#include "system/clock/ClockManager.h"
#include "system/gfx/RenderManager.h"
#include "system/input/InputManager.h"

namespace quellan {
namespace {

/// After the game-mode manager, and before the application, whose update draws the frame.
constexpr int CLOCK_POSITION = 1;

class RootRenderObject : public RenderObject {
public:
    void draw() override { XUIManager::instance().draw(); }
};

} // namespace

void XUIManager::setUp() {
    XLibrary::setUp();
    setName("XUI");
    setContext(this);
    setClickable(false);
    mRenderObject = registerObject(make<RootRenderObject>());
    ClockManager::instance().addClockObjectAt(this, CLOCK_POSITION);
}

void XUIManager::init() {
    for (const EventType type : {XUITouchAction::DOUBLE_TOUCH, XUITouchAction::PRESS, XUITouchAction::MOVE,
                                 XUITouchAction::RELEASE, XUITouchAction::ZOOM}) {
        registerXEventListener(InputManager::instance(), type, &XUIManager::onTouchEvent);
    }
    InputManager::instance().enableEvent(InputEvent::ZOOM_EVENT); // Lists scroll by the wheel before there is a map.
    registerXEventListener(RenderManager::instance(), RenderManager::RESIZE_EVENT, &XUIManager::onResize);
    setWorkingDirectory("ui/");
    start();
    RenderManager::instance().addRenderChild(mRenderObject);
}

void XUIManager::update() {
    if (RenderManager::instance().isContextValid()) {
        updateTooltip();
        XLibrary::update();
    }
}

void XUIManager::draw() {
    // A blocker that is gone or has no XScreen around it is let go at the next draw; one whose
    // screen is still arriving stays.
    if (const XScreen* screen = mNewBlocker ? mNewBlocker->ancestor<XScreen>() : nullptr;
        !screen || !screen->arriving()) {
        mNewBlocker = nullptr; // From its first picture on, the screen takes its taps itself.
    }
    // isStray reads this: once a picture has followed a press, only a quick second tap can still
    // count as stray.
    mPress.followed = true;
    setupRenderer();
    // Elements change the matrix in place. Should one of them fail, the render manager pops this.
    RenderManager::instance().pushTranslationMatrix();
    XLibrary::draw();
    RenderManager::instance().popTranslationMatrix();
}

void XUIManager::setupRenderer() {
    GpuContext& gpu = RenderManager::instance().gpuContext();
    gpu.setDepthTest(false, Compare::ALWAYS);
    gpu.setCulling(Cull::NONE);
    gpu.setBlendFactors(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);
}

const Rectangle& XUIManager::bounds() {
    if (mBoundsDirty) {
        fitCanvas();
    }
    return mBounds;
}

void XUIManager::fitCanvas() {
    const double width = std::max(Stage::instance().width(), 1);
    const double height = std::max(Stage::instance().height(), 1);
    const double aspect = width / height;
    // The stage's longer side, measured against the target shape, gets the extra canvas. A stage
    // of 1920 x 1080 gives 2730 x 1536 at a scale of about 0.703, and one of 1000 x 2000 gives
    // 2048 x 4096 at about 0.488.
    if (aspect > TARGET_ASPECT_RATIO) {
        mBounds = {0, 0, std::trunc(TARGET_HEIGHT * aspect), TARGET_HEIGHT};
    } else {
        mBounds = {0, 0, TARGET_WIDTH, std::trunc(TARGET_WIDTH / aspect)};
    }
    mScale = width / mBounds.width;
    // Cleared before the children are told, so that a child asking for the bounds meanwhile does
    // not start the fit again.
    mBoundsDirty = false;
    for (XDisplayObject* child : mChildren) {
        child->invalidateBounds();
        child->invalidateVertexData();
    }
}

void XUIManager::onResize() {
    invalidate();
    fitCanvas();
    dispatchSimpleXEvent(RESIZE_EVENT);
}

double XUIManager::scale() {
    bounds();
    return mScale;
}

Point XUIManager::toCanvas(Point stagePixels) {
    const double factor = scale();
    return {stagePixels.x / factor, stagePixels.y / factor};
}

Rectangle XUIManager::scaleRectangleToScreen(const Rectangle& rectangle) {
    const double factor = scale();
    const double left = std::floor(rectangle.x * factor);
    const double top = std::floor(rectangle.y * factor);
    // The size comes from the rounded edges, not from the rounded width. At scale 0.5, x 3 and
    // width 4 cover 1.5 to 3.5, so the result starts at 1 and is 3 wide.
    return {left, top, std::ceil(rectangle.right() * factor) - left, std::ceil(rectangle.bottom() * factor) - top};
}

void XUIManager::addCursor(std::string_view name, const platform::Picture& picture, Point hotSpot) {
    Stage::instance().window().addCursor(std::string(name), picture, toInt(hotSpot.x), toInt(hotSpot.y));
}

void XUIManager::setCursor(std::string_view name) {
    if (name == mCursor) {
        return;
    }
    mCursor = name;
    // Under an override the name is only stored, and it shows once the override is lifted.
    if (mOverrideCursor.empty()) {
        applyCursor();
    }
}

void XUIManager::setOverrideCursor(std::string_view name) {
    mOverrideCursor = name;
    applyCursor();
}

void XUIManager::applyCursor() const {
    if (const Stage* stage = Stage::existing()) {
        stage->window().setCursor(mOverrideCursor.empty() ? mCursor : mOverrideCursor);
    }
}

} // namespace quellan
