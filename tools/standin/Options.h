#pragma once

#include <cstdint>
#include <string>

namespace quellan::standin {

/// How the stand-in's round is set up and run.
struct Options {
    // These three shape a new round; a saved one keeps its own.
    std::uint32_t seed = 1;
    int era = 0;
    int neighbours = 40;

    /// Seconds of game time to a second of the clock.
    double speed = 1;
    /// Where the master server says that the game server is.
    std::string gameUrl = "http://127.0.0.1:8472";
};

} // namespace quellan::standin
