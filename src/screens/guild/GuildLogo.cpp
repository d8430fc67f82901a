/*
 * Draws an emblem as three tinted images and keeps the indexes and colours behind them. The data
 * comes either through setGuildId(), from the VCardManager's info at once or on a later update, or
 * straight from the setters, as when an emblem is being designed. Both ways end in setEmblem() and
 * setEmblemColor().
 */
#include "screens/guild/GuildLogo.h"

#include <cstdint>
#include <string>
#include <utility>

#include "game/manager/VCardManager.h"
#include "system/UI/XImage.h"
#include "system/UI/XLibrary.h"

namespace quellan {

namespace {

constexpr std::uint32_t RGB_MASK = 0xFFFFFF;

} // namespace

void GuildLogo::setUp() {
    XDisplayObject::setUp();
    // Stays hidden until applyCachedInfo() finds data; an owner that uses just the setters has to
    // show it itself.
    setVisible(false);
}

void GuildLogo::setGuildId(int id) {
    // Hides the emblem of the former guild until the new data is there; setting the same id again
    // does not make it vanish.
    if (std::exchange(mGuildId, id) != id) {
        setVisible(false);
    }
    // Also when the info is cached: an edit of the guild brings a fresh one.
    registerXEventListener(VCardManager::instance(), VCardManager::GUILD_UPDATE, &GuildLogo::onGuildUpdate);
    applyCachedInfo();
}

void GuildLogo::onGuildUpdate(XEvent& event) {
    if (event.data.toInt() == mGuildId) {
        applyCachedInfo();
    }
}

void GuildLogo::applyCachedInfo() {
    const Value info = VCardManager::instance().getGuildData(mGuildId);
    if (!info.isSet()) {
        return;
    }
    mGuildName = info["name"].toText();
    setRecord(info["emblem"]);
    setVisible(true);
    dispatchSimpleXEvent(DATA_EVENT, this);
}

Value GuildLogo::record() const {
    return {{"layers", Value::arrayOf(mEmblem)}, {"colors", Value::arrayOf(mColors)}};
}

void GuildLogo::setRecord(const Value& record) {
    const Value& layers = record["layers"];
    const Value& colors = record["colors"];
    setAll(layers[0].toInt(), colors[0].toUint(), layers[1].toInt(), colors[1].toUint(), layers[2].toInt(),
           colors[2].toUint());
}

void GuildLogo::setAll(int indexA, std::uint32_t colorA, int indexB, std::uint32_t colorB, int indexC,
                       std::uint32_t colorC) {
    setEmblemAndColor(0, indexA, colorA);
    setEmblemAndColor(1, indexB, colorB);
    setEmblemAndColor(2, indexC, colorC);
}

// Keeps the index as given and clamps just the one used for the picture, so record() returns the
// raw value. If the sprite is still not found after counting, the former picture stays.
void GuildLogo::setEmblem(int layer, int index) {
    mEmblem.at(layer) = index;
    // A lambda, because counting the sprites can change the clamped index and with it the name.
    const auto sprite = [&] { return EmblemLayers::spriteName(layer, clampEmblem(layer, index)); };
    // The index comes from another player, and may lie beyond the pictures before anyone has counted them.
    if (!context().getAsset(sprite())) {
        EmblemLayers::instance().countSprites(context());
    }
    if (context().getAsset(sprite())) {
        layerImage(layer).setImage(sprite());
    }
}

void GuildLogo::setEmblemColor(int layer, std::uint32_t color) {
    // Drops what lies above the lower 24 bits: 0xFF31B29F becomes 0x31B29F.
    mColors.at(layer) = color & RGB_MASK;
    layerImage(layer).setBlue(mColors[layer]);
}

void GuildLogo::setEmblemAndColor(int layer, int index, std::uint32_t color) {
    setEmblem(layer, index);
    setEmblemColor(layer, color);
}

XImage& GuildLogo::layerImage(int layer) const {
    return *findImage("ui" + std::string(EmblemLayers::PREFIXES.at(layer)));
}

} // namespace quellan
