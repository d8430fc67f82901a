// What a node does with the pointer: hovering, dragging and sliding.
#include <utility>

#include "system/UI/XDisplayObject.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XDropEvent.h"
#include "system/UI/events/XSlideEvent.h"
#include "system/input/InputManager.h"

namespace quellan {

void XDisplayObject::setVisible(bool visible) {
    // A node hidden under the pointer can still be marked as hovered. Clearing that when it
    // reappears keeps it from showing up in its old hover look.
    if (visible && !mVisible && mOverElement) {
        onOut();
    }
    mVisible = visible;
}

// Passes the action up the chain of parents, but only the node it was aimed at reacts. A disabled
// target stays silent and still lets the action travel on.
void XDisplayObject::onTouchAction(const XUITouchAction& action, bool notifyParent) {
    if (action.element == this && mEnabled) {
        dispatchXEvent(XTouchActionEvent(TOUCH_ACTION_EVENT, action));
        handleOwnAction(action);
    }
    if (notifyParent && mParent) {
        mParent->onTouchAction(action);
    }
}

void XDisplayObject::handleOwnAction(const XUITouchAction& action) {
    XUIManager& root = XUIManager::instance();
    // One drag at a time: while any node is being dragged, no other may start or show the drag
    // cursor.
    const bool mayDrag = mDrag && !root.gesture().dragging;
    // A finger presses without having moved there.
    mOverElement |= action.type == XUITouchAction::MOVE || action.type == XUITouchAction::PRESS;
    if (action.type == XUITouchAction::MOVE) {
        if (mayDrag) {
            root.setCursor(XUIManager::MOUSE_CURSOR_DRAG_POSSIBLE);
        }
        // Sliding starts from a move with the button held and not from the press, so a plain click
        // never becomes a slide. Only one node can slide at a time.
        if (mSlide && action.leftButtonDown && !root.gesture().sliding && XUIManager::pressIsDrag()) {
            startSlide(action);
        }
    } else if (action.type == XUITouchAction::PRESS && mayDrag) {
        startDrag();
    } else if (action.type == XUITouchAction::MOVE_OUT) {
        root.setCursor(XUIManager::MOUSE_CURSOR_STANDARD);
        onOut();
    }
}

// Undoes the hover look: back to the default state, the highlight turned off and the mark cleared.
void XDisplayObject::onOut() {
    // Being selected or disabled has nothing to do with where the pointer is.
    if (mEnabled && mState != XState::SELECTED) {
        setState(XState::DEFAULT);
    }
    if (mHighlight && valid()) {
        stop();
    }
    mOverElement = false;
}

void XDisplayObject::startDrag() {
    XUIManager& root = XUIManager::instance();
    root.gesture().dragging = this;
    root.setOverrideCursor(XUIManager::MOUSE_CURSOR_DRAG);
    // Listens to the input manager and not to the node, because the button may be released over
    // some other element.
    registerXEventListener(InputManager::instance(), XUITouchAction::RELEASE, &XDisplayObject::onDragEnd);
}

void XDisplayObject::onDragEnd() {
    // Released first, so that this handler answers for one drag only.
    releaseXEventListener(InputManager::instance(), XUITouchAction::RELEASE, &XDisplayObject::onDragEnd);
    XUIManager& root = XUIManager::instance();
    // Sent before endDrag(), so drop listeners still find this node in the gesture.
    root.dispatchXEvent(XDropEvent(this, root.mouseOverObject()));
    endDrag();
}

// Does nothing unless this node is the one being dragged, so it can't end another node's drag. It
// asks for an existing manager and copes with there being none.
void XDisplayObject::endDrag() {
    if (XUIManager* root = XUIManager::existing(); root && root->gesture().dragging.refersTo(this)) {
        root->gesture().dragging = nullptr;
        root->setOverrideCursor({});
    }
}

void XDisplayObject::startSlide(const XUITouchAction& action) {
    XUIManager::Gesture& gesture = XUIManager::instance().gesture();
    gesture.sliding = this;
    // Starting point for the first step; each reported move then replaces it.
    gesture.slidePoint = {action.globalX, action.globalY};
    registerXEventListener(InputManager::instance(), XUITouchAction::MOVE, &XDisplayObject::onSlideMove);
    registerXEventListener(InputManager::instance(), XUITouchAction::RELEASE, &XDisplayObject::onSlideEnd);
}

void XDisplayObject::onSlideMove(const InputEvent& event) {
    if (!event.buttonDown() || !hasXEventListener(XSlideEvent::SLIDE_EVENT)) {
        return;
    }
    XUIManager& root = XUIManager::instance();
    const Point position = root.toCanvas(event.position());
    // The old point minus the new one, so the step runs against the pointer: from 100 to 90 gives
    // +10. The exchange stores the new point for the next step in the same expression.
    const Point delta = std::exchange(root.gesture().slidePoint, position) - position;
    dispatchXEvent(XSlideEvent(toInt(delta.x), toInt(delta.y)));
}

void XDisplayObject::onSlideEnd() {
    releaseXEventListener(InputManager::instance(), XUITouchAction::MOVE, &XDisplayObject::onSlideMove);
    releaseXEventListener(InputManager::instance(), XUITouchAction::RELEASE, &XDisplayObject::onSlideEnd);
    XUIManager& root = XUIManager::instance();
    // The manager's listeners hear of the end first, then the node's own. The gesture is cleared
    // only afterwards, so both can still see which node was sliding.
    root.dispatchSimpleXEvent(XSlideEvent::SLIDE_FINISHED_EVENT);
    dispatchSimpleXEvent(XSlideEvent::SLIDE_FINISHED_EVENT);
    root.gesture().sliding = nullptr;
}

} // namespace quellan
