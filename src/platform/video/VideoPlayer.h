#pragma once

#include <functional>
#include <memory>
#include <string>

namespace quellan::platform {

struct Picture;

/// A local video being decoded, without its sound. It reports between frames, and no more once it is destroyed.
class VideoStream {
public:
    virtual ~VideoStream() = default;

    /// Plays the file from its start.
    virtual void play(const std::string& file) = 0;

    std::function<void(const Picture&)> onFrame;
    /// Any change of the play status, the end of the video among them.
    std::function<void()> onPlayStatus;
};

/// The platform's video facility, reached through `Hook<VideoPlayer>`. The desktop has none.
class VideoPlayer {
public:
    virtual ~VideoPlayer() = default;

    virtual bool isSupported() const { return false; }
    /// Null without support.
    virtual std::unique_ptr<VideoStream> openMutedStream(double /*bufferSeconds*/) { return nullptr; }
};

} // namespace quellan::platform
