#include "game/world/WorldSettings.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "support/GameRules.h"
#include "system/browsergame/LocalSettings.h"

namespace quellan {
namespace {

template <class T>
using ByEra = std::array<T, ERA_COUNT>;
using Names = ByEra<std::string_view>;
using Range = CloudData::Range;

constexpr Names SKY{"", "", "", "", "", "_green", "_green", "_green"};
constexpr ByEra<bool> RAIN{false, false, true, true, false, false, false, false};
constexpr ByEra<bool> STORM{true, false, false, false, false, false, false, false};
constexpr Names CLOUD_SHADOW{"", "01", "02", "01", "", "01", "", ""};
constexpr Names VIGNETTE{"red", "orange", "gray", "gray", "orange", "green", "green", "hell"};
constexpr ByEra<std::int32_t> WATER_COLOR{
    WorldSettings::NO_WATER, WorldSettings::NO_WATER, 0x895943, 0x445E35, 0x7C7C7C, 0x767C67, 0x6D8782, 0x597A81,
};
constexpr Names WOOD{"", "", "01", "", "01", "01", "02", "03"};
constexpr Names SAND{"01", "01", "02", "02", "03", "03", "04", "04"};
constexpr Names GROUND{"01", "01", "01", "02", "02", "03", "03", "04"};
constexpr Names PROPS{"01", "01", "01", "01", "02", "02", "03", "03"};
constexpr Names ROCKS{"01", "01", "02", "02", "02", "02", "03", "03"};

constexpr CloudData NO_CLOUDS{0xFFFFFF, 0};
constexpr ByEra<CloudData> CLOUD_DATA{{
    NO_CLOUDS,
    {0xC8A57F, 100, Range{0.5, 0.8}, Range{0.01, 0.03}},
    {0x68696C, 256, Range{0.3, 0.6}, Range{0.05, 0.08}},
    {0xC0C0C0, 150, Range{0.5, 0.8}, Range{0.01, 0.03}},
    {0xFDECBD, 100},
    {0xFFFFFF, 70},
    {0xD1FEFF, 100, Range{0.5, 0.8}, Range{0.01, 0.03}},
    {0xFFFFFF, 40, Range{0.9, 1}, Range{0.01, 0.02}},
}};

bool weatherIsOn() {
    return ProfileManager::instance().getLocalSetting(LocalSettings::WEATHER).truthy();
}

} // namespace

void WorldSettings::overridePhase(int era) {
    mPhaseOverride = era;
    tell();
}

int WorldSettings::phase() const {
    return std::clamp(mPhaseOverride ? *mPhaseOverride : StateManager::instance().phase(), 0, LAST_ERA);
}

std::string_view WorldSettings::sky() const {
    return SKY[phase()];
}

std::string_view WorldSettings::vignette() const {
    return VIGNETTE[phase()];
}

std::int32_t WorldSettings::waterColor() const {
    return WATER_COLOR[phase()];
}

bool WorldSettings::wood() const {
    return !WOOD[phase()].empty();
}

std::string_view WorldSettings::prop() const {
    return PROPS[phase()];
}

std::string WorldSettings::woodTex() const {
    return fmt::format("compress/map/green{}.atf", WOOD[phase()]);
}

std::string WorldSettings::sandTex() const {
    return fmt::format("compress/map/sand{}.atf", SAND[phase()]);
}

std::string WorldSettings::veskTex() const {
    return fmt::format("compress/map/vesk{}.atf", GROUND[phase()]);
}

std::string WorldSettings::veskNormalTex() const {
    return fmt::format("compress/map/vesk_nrm{}.atf", GROUND[phase()]);
}

std::string WorldSettings::rockTex() const {
    return fmt::format("compress/map/rock{}.atf", ROCKS[phase()]);
}

bool WorldSettings::rain() const {
    return RAIN[phase()] && weatherIsOn();
}

bool WorldSettings::storm() const {
    return STORM[phase()] && weatherIsOn();
}

bool WorldSettings::snow() const {
    return ProfileManager::instance().getSetting(ProfileSettings::SEASON_EVENT).truthy() && weatherIsOn();
}

std::string_view WorldSettings::cloudShadow() const {
    return weatherIsOn() ? CLOUD_SHADOW[phase()] : "";
}

const CloudData& WorldSettings::cloudData() const {
    return weatherIsOn() ? CLOUD_DATA[phase()] : NO_CLOUDS;
}

} // namespace quellan
