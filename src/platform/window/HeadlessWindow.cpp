/*
 * Stores a new size and queues the matching events for size and display changes; only the
 * interactive state has `FullScreenAccepted` follow `FullScreen`.
 */
#include "platform/window/HeadlessWindow.h"

namespace quellan::platform {

void HeadlessWindow::resize(int width, int height) {
    mWidth = width;
    mHeight = height;
    post({.kind = WindowEvent::Kind::Resize});
}

void HeadlessWindow::setDisplayState(DisplayState state) {
    post({.kind = WindowEvent::Kind::FullScreen, .fullScreen = state != DisplayState::Normal});
    if (state == DisplayState::FullScreenInteractive) {
        post({.kind = WindowEvent::Kind::FullScreenAccepted, .fullScreen = true});
    }
}

} // namespace quellan::platform
