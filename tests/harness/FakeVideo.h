#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/video/VideoPlayer.h"
#include "support/Hook.h"

namespace quellan::test {

/// The video player while it lives. The test hands the frames to the stream that was opened last.
struct FakeVideo : platform::VideoPlayer {
    struct Stream : platform::VideoStream {
        void play(const std::string& file) override { played.push_back(file); }
        std::vector<std::string> played;
    };

    std::unique_ptr<platform::VideoStream> openMutedStream(double) override {
        auto opened = std::make_unique<Stream>();
        stream = opened.get();
        return opened;
    }

    Stream* stream = nullptr;
    Hook<platform::VideoPlayer> hook{*this};
};

} // namespace quellan::test
