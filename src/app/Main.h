#pragma once

#include <memory>

#include "app/CommandLine.h"

namespace quellan {

namespace platform {
class Window;
}

/// One life of the client, from the launch sequence to the end of all its objects. There is one at a time.
class Main {
public:
    /// Only sets the stage on the window, so that storage, sound and the GPU can still be chosen.
    explicit Main(std::shared_ptr<platform::Window> window);
    Main(const Main&) = delete;
    Main& operator=(const Main&) = delete;
    ~Main();

    /// The launch sequence; it ends in the first game mode.
    void start(const LaunchParameters& parameters);
    /// In place of `start`: says that the game is running already, and asks to end after a click, a key or a while.
    /// It uses neither storage nor the GPU.
    void yieldToRunningClient(const LaunchParameters& parameters);
    /// Takes in input and the network's news, and runs one frame of the clock.
    void frame();
    /// Runs frames at the stage's frame rate, asleep in between, until the application is asked to end.
    void run();
};

} // namespace quellan
