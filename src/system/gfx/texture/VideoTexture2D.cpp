/*
 * Plays a muted looping video into a GPU texture. Setting up opens a stream and starts it; each
 * frame then goes through `showFrame`, and each play status restarts the file through `replay`.
 * Readiness drops at a restart and returns with the next frame.
 */
#include "system/gfx/texture/VideoTexture2D.h"

#include <string>
#include <utility>

#include "platform/Picture.h"
#include "platform/video/VideoPlayer.h"
#include "support/Hook.h"

namespace quellan {
namespace {

constexpr double BUFFER_SECONDS = 1;

} // namespace

VideoTexture2D::VideoTexture2D(std::string file) {
    setFileName(std::move(file));
}

VideoTexture2D::~VideoTexture2D() = default;

void VideoTexture2D::setUp() {
    BaseTexture::setUp();
    mStream = Hook<platform::VideoPlayer>::get().openMutedStream(BUFFER_SECONDS);
    if (mStream) {
        createTexture({});
        // Both callbacks are in place before `play`, so even an immediate frame finds its handler.
        mStream->onFrame = Callback<const platform::Picture&>(this, &VideoTexture2D::showFrame);
        mStream->onPlayStatus = Callback<>(this, &VideoTexture2D::replay);
        mStream->play(fileName());
        dispatchSimpleXEvent(CREATED_EVENT);
    }
}

void VideoTexture2D::showFrame(const platform::Picture& frame) {
    const bool needsTexture = !hasGpuTexture() || frame.width != width() || frame.height != height();
    if (needsTexture) {
        createTexture({.width = frame.width, .height = frame.height});
    }
    uploadPicture(0, frame);
    // Sent after the upload, so listeners find the new texture already filled.
    if (needsTexture) {
        dispatchSimpleXEvent(CREATED_EVENT);
    }
    setReady(true);
}

void VideoTexture2D::replay() {
    setReady(false);
    mStream->play(fileName());
}

} // namespace quellan
