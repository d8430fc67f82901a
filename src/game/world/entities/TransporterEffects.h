#pragma once

#include <cstdint>
#include <string_view>

#include "system/basic/Ref.h"

namespace quellan {

class RenderObject;
class Track;
class Transporter;

/// What a transporter adds to the picture besides its mesh: its trail, its shadow, its lights and its icon on the
/// zoomed-out map.
class TransporterEffects {
public:
    /// Below this condition, in percent, the trail is black smoke.
    static constexpr double SMOKE_CONDITION = 30;

    /// The lights of flying transporters blink: the period, the length of a blink and the front's lead, in ms.
    static constexpr std::uint32_t BLINK_DELAY = 1500;
    static constexpr std::uint32_t BLINK_DURATION = 100;
    static constexpr std::uint32_t BLINK_BACK_OFFSET = 200;

    TransporterEffects();

    /// Makes, recolours or removes the trail, by the transporter's era and condition.
    void updateTrail(const Transporter& transporter);
    void setTrailVisible(bool visible);

    /// Puts the icon on the straight line between the track's ends, while the map is zoomed out.
    void updateZoomIcon(const Track& track, double posOnTrack, std::string_view icon);
    void removeZoomIcon();

    /// Hands this frame's shadow and lights to the effect passes.
    void draw(const Transporter& transporter) const;

    /// Removes the trail, and gives the icon's slot back.
    void release();

private:
    void drawBlinkingLights(const Transporter& transporter) const;

    Ref<RenderObject> mTrail;
    int mZoomSlot;
    std::uint32_t mBlinkTimerOffset;
};

} // namespace quellan
