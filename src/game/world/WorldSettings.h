#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The clouds of one era. Where a range is missing, the cloud layer takes its own.
struct CloudData {
    struct Range {
        double min;
        double max;
    };

    /// 0xRRGGBB.
    std::uint32_t color;
    int amount;
    std::optional<Range> alpha{};
    std::optional<Range> size{};
};

/// How the planet looks in the current era. Nothing is cached: the layers read what they need on `UPDATE_EVENT`.
class WorldSettings : public XEventDispatcher, public Singleton<WorldSettings> {
public:
    /// Something may have changed: the era, a graphics option, or whether the terrain is shown.
    static constexpr EventType UPDATE_EVENT = "worldSettingsUpdateEvent";
    static constexpr std::int32_t NO_WATER = -1;

    void tell() { dispatchSimpleXEvent(UPDATE_EVENT); }
    /// Previews an era's look from now on, whatever the server says.
    void overridePhase(int era);
    /// The era whose look is shown, always from 0 to `LAST_ERA`.
    int phase() const;

    /// What follows "cube/skybox" in the folder of the sky's cube map.
    std::string_view sky() const;
    /// Ends the name of the screen's vignette picture.
    std::string_view vignette() const;
    bool water() const { return waterColor() != NO_WATER; }
    /// 0xRRGGBB, or `NO_WATER`.
    std::int32_t waterColor() const;
    /// Whether there is vegetation.
    bool wood() const;
    /// The number of the ground sprites' atlases.
    std::string_view prop() const;

    // Asset paths.

    std::string woodTex() const;
    std::string sandTex() const;
    std::string veskTex() const;
    std::string veskNormalTex() const;
    std::string rockTex() const;

    // The weather: there is none while the player has it switched off.

    bool rain() const;
    bool storm() const;
    /// Falls in the seasonal event, in any era.
    bool snow() const;
    /// The number of the cloud shadows' texture; empty for none.
    std::string_view cloudShadow() const;
    const CloudData& cloudData() const;

private:
    std::optional<int> mPhaseOverride;
};

} // namespace quellan
