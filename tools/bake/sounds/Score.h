#pragma once

#include <vector>

#include "bake/frame/Source.h"

namespace quellan::bake::sounds {

enum class Voice {
    /// Struck, with a few bright partials that die away.
    Bell,
    /// A short, round pulse.
    Blip,
    /// Swells and fades over its whole length.
    Pad,
    /// Noise around the pitch, which swells like a pad.
    Wind,
};

struct Note {
    Voice voice = Voice::Bell;
    /// In seconds.
    double start = 0;
    double length = 0;
    double level = 0;
    /// In hertz; the pitch glides from the one to the other.
    double pitch = 0;
    double endPitch = 0;
};

/// A sound as its ".sound" file gives it (docs/making-assets.md).
struct Score {
    static Score read(const Source& source);

    double length = 0;
    /// What sounds past the end comes in again at the start.
    bool loop = false;
    double echoDelay = 0;
    double echoLevel = 0;
    std::vector<Note> notes;
};

} // namespace quellan::bake::sounds
