/*
 * Turns the current era and the player's options into asset paths, colours and weather. What
 * differs by era sits in tables indexed by `phase()`, and the getters work out their answer afresh
 * at each call. `follow` takes over the game's era: it tries the new look, has `loadAhead` request
 * its assets through those same getters, and then either tells the listeners or goes back to the
 * old look and tries again later. An overridden era wins over the followed one.
 */
#include "game/world/WorldSettings.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <utility>

#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/WorldScene.h"
#include "game/world/decals/GroundAtlases.h"
#include "support/GameRules.h"
#include "system/browsergame/LocalSettings.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/gfx/texture/TextureCube.h"
#include "system/load/LoadingManager.h"

namespace quellan {
namespace {

// Indexed by `phase()`. A table with too few entries still compiles, and the rest become zero,
// false or empty; a water colour of 0 would then be black water, not `NO_WATER`.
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
// The first range is alpha and the second is size. Era 7, for one, has 40 clouds with alpha from
// 0.9 to 1.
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

// Kept as given and clamped only in `phase()`. The listeners are told at once, without the wait
// for assets that `follow` has.
void WorldSettings::overridePhase(int era) {
    mPhaseOverride = era;
    tell();
}

void WorldSettings::follow() {
    const bool onShow = WorldScene::get().events() != nullptr;
    // The new era goes in before `loadAhead` runs, because the path getters used there read it
    // through `phase()`.
    const std::optional<int> shown = std::exchange(mShownPhase, StateManager::instance().phase());
    if (!onShow || loadAhead()) {
        tell();
        return;
    }
    // Something is still loading, so the getters must answer for the old look again. On the very
    // first try the old value is empty, and `phase()` goes on using the game's era.
    mShownPhase = shown;
    // Calls that come while a retry is waiting do not add a second one.
    if (!mNextTry.pending()) {
        mNextTry = addDelay(0, &WorldSettings::follow);
    }
}

bool WorldSettings::loadAhead() const {
    LoadingManager& assets = LoadingManager::instance();
    bool complete = !water() || assets.getTextureCube(skyTex())->loadAhead();
    for (const std::string& path : {veskTex(), veskNormalTex(), rockTex(), sandTex(), vignetteTex(), cloudShadowTex(),
                                    stormTex(), waterNormalTex(), groundDetail() ? woodTex() : ""}) {
        // `loadAhead` stands to the left of `&&` so that it is called for each file even after one
        // was found missing. The other way round, the files behind a missing one would not be
        // requested yet.
        complete = (path.empty() || assets.getTexture(path)->loadAhead()) && complete;
    }
    const GroundAtlases sprites = groundDetail() ? GroundAtlases::of(*this) : GroundAtlases();
    const Ref<SpriteSheet> clouds = cloudData().amount > 0 ? assets.getSpriteSheet(CLOUD_ATLAS) : nullptr;
    for (const Ref<SpriteSheet>& atlas : {sprites.colors, sprites.normals, clouds}) {
        complete = (!atlas || atlas->getSheetTexture()->loadAhead()) && complete;
    }
    return complete;
}

// Clamping keeps the table lookups in range: an override of -1 shows era 0, and one of 12 shows
// `LAST_ERA`.
int WorldSettings::phase() const {
    const int followed = mShownPhase ? *mShownPhase : StateManager::instance().phase();
    return std::clamp(mPhaseOverride.value_or(followed), 0, LAST_ERA);
}

std::string WorldSettings::skyTex() const {
    return fmt::format("cube/skybox{}/sky.atf", SKY[phase()]);
}

std::string WorldSettings::vignetteTex() const {
    return fmt::format("bitmap/vignette_{}.png", VIGNETTE[phase()]);
}

std::int32_t WorldSettings::waterColor() const {
    return WATER_COLOR[phase()];
}

bool WorldSettings::groundDetail() const {
    return ProfileManager::instance().getLocalSetting(LocalSettings::GROUNDDETAIL).truthy();
}

bool WorldSettings::wood() const {
    return !WOOD[phase()].empty();
}

std::string_view WorldSettings::prop() const {
    return PROPS[phase()];
}

std::string WorldSettings::woodTex() const {
    return wood() ? fmt::format("compress/map/green{}.atf", WOOD[phase()]) : "";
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

std::string WorldSettings::cloudShadowTex() const {
    const std::string_view number = weatherIsOn() ? CLOUD_SHADOW[phase()] : "";
    return number.empty() ? "" : fmt::format("compress/map/cloud_shadow{}.atf", number);
}

const CloudData& WorldSettings::cloudData() const {
    // Both branches name objects of static lifetime, so the returned reference stays valid.
    return weatherIsOn() ? CLOUD_DATA[phase()] : NO_CLOUDS;
}

} // namespace quellan
