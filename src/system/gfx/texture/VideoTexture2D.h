#pragma once

#include <memory>
#include <string>

#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

namespace platform {
class VideoStream;
} // namespace platform

/// A muted video that loops. It is ready from its first frame on, and never where the platform has no video.
class VideoTexture2D : public BaseTexture {
public:
    explicit VideoTexture2D(std::string file = "video/test.mp4");
    ~VideoTexture2D() override;

protected:
    void setUp() override;

private:
    void showFrame(const platform::Picture& frame);
    void replay();

    std::unique_ptr<platform::VideoStream> mStream;
};

} // namespace quellan
