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

/// How the planet looks in the current era. The layers read what they need on `UPDATE_EVENT`, and keep it until then.
class WorldSettings : public XEventDispatcher, public Singleton<WorldSettings> {
public:
    /// Something may have changed: the era, a graphics option, or whether the terrain is shown.
    static constexpr EventType UPDATE_EVENT = "worldSettingsUpdateEvent";
    static constexpr std::int32_t NO_WATER = -1;

    void tell() { dispatchSimpleXEvent(UPDATE_EVENT); }
    /// Follows the game's era and the player's options. While the world is on show, its look stays as it is until all
    /// that the next one takes is there.
    void follow();
    /// Previews an era's look from now on, whatever the server says.
    void overridePhase(int era);
    /// The era whose look is shown, always from 0 to `LAST_ERA`.
    int phase() const;

    bool water() const { return waterColor() != NO_WATER; }
    /// 0xRRGGBB, or `NO_WATER`.
    std::int32_t waterColor() const;
    /// Whether there is vegetation.
    bool wood() const;
    /// Whether the player wants vegetation and ground sprites. Their textures are loaded only then.
    bool groundDetail() const;
    /// The number of the ground sprites' atlases.
    std::string_view prop() const;

    // Asset paths, empty for what the look does without. Whatever it takes from a file has its path here, so that
    // `follow` can wait for it.

    /// A cube map.
    std::string skyTex() const;
    std::string vignetteTex() const;
    std::string waterNormalTex() const { return water() ? "compress/WaterNormal.atf" : ""; }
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
    std::string stormTex() const { return storm() ? "compress/storm.atf" : ""; }
    std::string cloudShadowTex() const;
    const CloudData& cloudData() const;
    static constexpr std::string_view CLOUD_ATLAS = "spritesheets/compress/clouds01.atlas";

private:
    /// Asks for all that the look takes, and returns whether it is there.
    bool loadAhead() const;

    std::optional<int> mPhaseOverride;
    /// The era whose look is shown, once there has been one.
    std::optional<int> mShownPhase;
    DelayData mNextTry;
};

} // namespace quellan
