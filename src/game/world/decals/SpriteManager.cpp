/*
 * Reads the ground sprites of a map, keeps them, and writes them back as records. Sprites from the
 * file are charged against one vertex budget in `read` and then pass through `createSprite` and
 * `addSprite`, which lists them, enters them in the chunk grid and picks their layer. The atlases
 * come from the world settings, at set-up and at each update event, and the sprites look up their
 * frames through this manager.
 */
#include "game/world/decals/SpriteManager.h"

#include <algorithm>
#include <cstdint>
#include <string_view>

#include "game/world/WorldSettings.h"
#include "game/world/decals/TerrainSprite.h"
#include "game/world/ground/GroundGrid.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/GroundSpriteRecords.h"
#include "game/world/terrain/HeightField.h"
#include "support/Log.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/SubTexture2D.h"

namespace quellan {
namespace {

/// A sprite keeps a vertex for each one of the ground that it covers. All together may cover the map once.
constexpr int VERTEX_BUDGET = HeightField::NUM_TILES * HeightField::NUM_TILES;
/// What a sprite costs however small it is, in vertices.
constexpr int LEAST_COST = 16;

// Uses the larger half size, the same one by which `addSprite` registers the sprite. One that
// covers 4 vertices still counts as 16, so that a crowd of tiny sprites uses up the budget too.
int costOf(const GroundSpriteRecord& sprite) {
    const double radius = std::max(sprite.halfWidth, sprite.halfHeight);
    return std::max(LEAST_COST, GroundGrid::around(sprite.x, sprite.z, radius).vertices());
}

} // namespace

void SpriteManager::setUp() {
    BaseObject::setUp();
    registerXEventListener(WorldSettings::instance(), WorldSettings::UPDATE_EVENT, &SpriteManager::onWorldUpdate);
    // The listener hears only of later updates, so the present settings are taken up directly.
    onWorldUpdate();
}

void SpriteManager::read(ByteReader& in) {
    GroundSpriteRecords records;
    records.read(in);
    for (const GroundSpriteRecord& record : records.sprites) {
        const int cost = costOf(record);
        // Subtracting from the budget instead of adding to the sum keeps a huge cost from
        // overflowing. The difference cannot go below 0, because the sum grows only after this
        // test.
        if (cost > VERTEX_BUDGET - mVerticesRead) {
            logWarning("The map's ground sprites cover too much; the rest of them are left out");
            return;
        }
        // A record that `createSprite` then turns down for its half sizes has been charged all the
        // same.
        mVerticesRead += cost;
        createSprite(record.x, record.z, record.yOffset, record.halfWidth, record.halfHeight, record.type,
                     record.rotation);
    }
}

void SpriteManager::write(ByteWriter& out) const {
    GroundSpriteRecords records;
    for (const TerrainSprite* sprite : mSprites) {
        // The record holds the type in 8 bits and the rest as floats, so values read back can
        // differ slightly from the doubles in memory.
        records.sprites.push_back({static_cast<std::int8_t>(sprite->type()), float(sprite->pos().x),
                                   float(sprite->pos().z), float(sprite->yOffset()), float(sprite->halfWidth()),
                                   float(sprite->halfHeight()), float(sprite->rotation())});
    }
    records.write(out);
}

TerrainSprite* SpriteManager::createSprite(double x, double z, double yOffset, double halfWidth, double halfHeight,
                                           int type, double rotation) {
    // The negated form also turns down NaN, for which every such comparison is false. A zero half
    // width would make `TerrainSprite` divide by zero.
    if (!(halfWidth > 0 && halfHeight > 0)) {
        return nullptr;
    }
    return addSprite(make<TerrainSprite>(x, z, yOffset, halfWidth, halfHeight, type, rotation));
}

TerrainSprite* SpriteManager::addSprite(const Ref<TerrainSprite>& sprite) {
    mSprites.push_back(sprite);
    ChunkManager::instance().addChunkObject(*sprite, sprite->pos().x, sprite->pos().z,
                                            std::max(sprite->halfWidth(), sprite->halfHeight()));
    sprite->updateLayer();
    return sprite;
}

SubTexture2D* SpriteManager::getTex(std::string_view name) const {
    return mAtlases.colors ? mAtlases.colors->getTexture(name) : nullptr;
}

SubTexture2D* SpriteManager::getNormal(std::string_view name) const {
    return mAtlases.normals ? mAtlases.normals->getTexture(name) : nullptr;
}

void SpriteManager::onWorldUpdate() {
    // Must come before the loop, as the sprites ask this manager for their frames while they
    // refresh.
    mAtlases = GroundAtlases::of(WorldSettings::instance());
    for (TerrainSprite* sprite : mSprites) {
        sprite->refresh();
    }
}

void SpriteManager::onDispose() {
    killArray(mSprites);
    BaseObject::onDispose();
}

} // namespace quellan
