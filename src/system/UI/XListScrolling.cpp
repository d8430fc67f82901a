// How a list scrolls: its offset, its bar, dragging and gliding.
#include <algorithm>
#include <cmath>
#include <utility>

#include "system/UI/XList.h"
#include "system/UI/XUIManager.h"
#include "system/clock/ClockManager.h"
#include "system/input/InputManager.h"

namespace quellan {
namespace {

constexpr double BAR_SIZE = 7;
constexpr double BAR_MARGIN = 5;
constexpr double WHEEL_STEP = 30;     // canvas units for each unit of the wheel
constexpr double MAX_TAP_PATH = 50;   // stage pixels
constexpr double MIN_SPEED = 0.01;    // canvas units per frame
constexpr double HELD_DECAY = 0.01;   // what a second leaves of the speed
constexpr double GLIDING_DECAY = 0.1; // likewise

void layOutBarPiece(XDisplayObject& piece, bool vertical, double length) {
    piece.setWidth(BAR_SIZE);
    piece.setHeight(BAR_SIZE);
    // The relative length takes over along the axis, and the other side keeps the thickness set
    // above.
    vertical ? piece.setRelativeHeight(length) : piece.setRelativeWidth(length);
    piece.setHAlign(vertical ? XAlign::Right : XAlign::Left);
    piece.setVAlign(vertical ? XAlign::None : XAlign::Bottom);
    piece.setVisible(false);
}

void makeRoomForBar(XDisplayObject& clipArea, bool vertical, bool barShown) {
    // When shown, the bar takes 7 + 5 = 12 units from the clip area. The other margin is set to 0,
    // which removes the room kept for a former axis.
    const double room = barShown ? BAR_SIZE + BAR_MARGIN : 0;
    clipArea.setMarginRight(vertical ? room : 0);
    clipArea.setMarginBottom(vertical ? 0 : room);
}

} // namespace

double XList::offset() const {
    return positionOf(*mMarker);
}

bool XList::scrollable() const {
    // Compares the current boxes, not the sizes stored by the last layout. Rows that fit exactly
    // cannot be scrolled.
    return extentOf(*mMarker) > extentOf(*mContainer);
}

double XList::visibleShare() const {
    // A view of 200 on rows of 800 gives 0.25, and rows that fit give 1, which hides the bar. The
    // second test keeps an empty list from dividing by zero should the view size be negative.
    return mDataSize > mViewSize && mDataSize > 0 ? static_cast<double>(mViewSize) / mDataSize : 1;
}

void XList::setSlide(double x, double y, bool crop) {
    // Any slide ends the stay at the end, which is why `scrollDown` sets the flag after its own
    // slide.
    mStaysDown = false;
    const double room = static_cast<double>(mViewSize) - mDataSize;
    const double lowest = crop ? std::min(room, 0.0) : room;
    const double wanted = along({x, y});
    // With a view of 200 and rows of 800, `lowest` is -600, so -700 becomes -600 and 50 becomes 0.
    // With rows of 120 and no `crop` it is 80, above the upper limit of 0. Testing it first lets
    // minus infinity give 80 and plus infinity give 0.
    place(*mMarker, wanted < lowest ? lowest : std::min(0.0, wanted));
    // At offset -600 and share 0.25 the slider stands at 150. With its length of 50 it ends
    // exactly at the view's 200.
    place(*mBar, -offset() * visibleShare());
    cull();
}

void XList::smoothSlide(double dx, double dy, bool userSlide, bool crop) {
    // Positive steps lead towards the end of the list. Both coordinates start from the same
    // offset, because `setSlide` uses only the one along the axis.
    setSlide(offset() - dx, offset() - dy, crop);
    if (userSlide) {
        mGlideSpeed = along({dx, dy});
    }
}

void XList::scrollUp() {
    setSlide(INFINITE, INFINITE, false);
}

void XList::scrollDown() {
    setSlide(-INFINITE, -INFINITE, false);
    mStaysDown = true;
}

void XList::centerOn(const XContainer* row) {
    if (row) {
        // Offsets run negative, so a row at 300 asks for -300, which the crop then limits.
        setSlide(-row->x(), -row->y());
    }
}

void XList::cull() {
    const double shift = offset();
    for (const Ref<XContainer>& row : mVecContainer) {
        const double start = positionOf(*row) + shift;
        // A row that only touches an edge of the view still counts as visible.
        row->setVisible(start + extentOf(*row) >= 0 && start <= mViewSize);
    }
}

void XList::updateBar() {
    const double share = visibleShare();
    const bool shown = share < 1;
    mBarBG->setVisible(shown);
    mBar->setVisible(shown);
    makeRoomForBar(*mContainer, vertical(), shown);
    if (share != along({mBar->relativeWidth(), mBar->relativeHeight()})) {
        vertical() ? mBar->setRelativeHeight(share) : mBar->setRelativeWidth(share);
        // Sliding to the same offset applies the new limits: at -600, when rows shrink from 800 to
        // 500 in a view of 200, the list moves to -300.
        setSlide(offset(), offset());
    }
    mBar->invalidateVertexData();
}

void XList::updateBarAlign() {
    // `mBarAlign` starts as None, which `setListAlign` never sets, so the first call always lays
    // the bar out.
    if (mBarAlign == mListAlign) {
        return;
    }
    mBarAlign = mListAlign;
    layOutBarPiece(*mBarBG, vertical(), 1);
    // Half is a provisional length. `updateBar` puts the real share in its place and also decides
    // whether the margin stays.
    layOutBarPiece(*mBar, vertical(), 0.5);
    makeRoomForBar(*mContainer, vertical(), true);
    invalidateContainer();
}

void XList::glide() {
    if (std::abs(mGlideSpeed) <= MIN_SPEED) {
        return;
    }
    const bool held = mGrip == Grip::Rows;
    // While the rows are held, the speed fades without moving them, so a pause before letting go
    // prevents a glide: 20 falls to 2 in half a second. After release, the same loss takes a full
    // second.
    mGlideSpeed *= std::pow(held ? HELD_DECAY : GLIDING_DECAY, ClockManager::instance().delta());
    if (!held) {
        smoothSlide(mGlideSpeed, mGlideSpeed);
    }
}

bool XList::testHit(double x, double y) {
    // Between its rows, a touch is for what lies beneath, but the wheel must not stick there.
    return XUIManager::instance().wheelTurns() && scrollable() && XDisplayObject::testHit(x, y);
}

void XList::onTouchAction(const XUITouchAction& action, bool notifyParent) {
    XUIManager& root = XUIManager::instance();
    if (action.type == XUITouchAction::ZOOM && scrollable()) {
        // One unit of the wheel raises the offset by 30, towards the start.
        smoothSlide(-WHEEL_STEP * action.deltaZoom, -WHEEL_STEP * action.deltaZoom);
    } else if (action.type == XUITouchAction::PRESS && scrollable()) {
        grab(action);
    } else if (action.type == XUITouchAction::RELEASE && InputManager::instance().getAsoluteDelta() < MAX_TAP_PATH) {
        selectRowAround(action.element);
    } else if (action.type == XUITouchAction::MOVE && scrollable() &&
               root.cursor() == XUIManager::MOUSE_CURSOR_STANDARD) {
        root.setCursor(vertical() ? XUIManager::MOUSE_CURSOR_MOVE_VERTICAL : XUIManager::MOUSE_CURSOR_MOVE_HORIZONTAL);
    } else if (action.type == XUITouchAction::MOVE_OUT) {
        root.setCursor(XUIManager::MOUSE_CURSOR_STANDARD);
    }
    // The base class gets the action whichever branch ran.
    XDisplayObject::onTouchAction(action, notifyParent);
}

void XList::selectRowAround(XDisplayObject* element) {
    auto* row = dynamic_cast<XContainer*>(element);
    if (!row && element) {
        row = element->ancestor<XContainer>();
    }
    // The press must have been on this row too, so a release that slipped over from a neighbour
    // selects nothing.
    if (row && XUIManager::instance().wasPressed(*row)) {
        selectContainer(row);
    }
}

void XList::grab(const XUITouchAction& action) {
    const bool onBar = action.element == mBar.get() || action.element == mBarBG.get();
    mGrip = onBar ? Grip::Bar : Grip::Rows;
    mGripPosition = along({action.globalX, action.globalY});
    if (onBar) {
        mGlideSpeed = 0;
    }
    XUIManager::instance().setExclusiveElement(action.element);
    // Listening to the input manager lets the drag go on without further touch actions on the
    // list.
    registerXEventListener(InputManager::instance(), XUITouchAction::MOVE, &XList::onGripMove);
    registerXEventListener(InputManager::instance(), XUITouchAction::RELEASE, &XList::onGripEnd);
}

void XList::onGripMove(const InputEvent& event) {
    XUIManager& root = XUIManager::instance();
    const double position = toInt(along(root.toCanvas(event.position())));
    const double step = position - std::exchange(mGripPosition, position);
    if (mGrip == Grip::Rows) {
        // Rows follow the pointer: a step of 10 raises the offset by 10, and the last step becomes
        // the glide speed.
        smoothSlide(-step, -step, true);
    } else if (const double share = visibleShare(); share > 0) {
        // The slider covers the whole list within the view, so its steps are scaled up: 10 at a
        // share of 0.25 moves the rows by 40, in the opposite direction. A share of 0 would divide
        // by zero.
        smoothSlide(step / share, step / share);
    }
    root.setExclusiveElement(nullptr);
}

void XList::onGripEnd() {
    // The speed is kept, so the next `glide` starts to move the rows if enough of it is left.
    mGrip = Grip::None;
    releaseXEventListener(InputManager::instance(), XUITouchAction::MOVE, &XList::onGripMove);
    releaseXEventListener(InputManager::instance(), XUITouchAction::RELEASE, &XList::onGripEnd);
    XUIManager::instance().setExclusiveElement(nullptr);
}

} // namespace quellan
