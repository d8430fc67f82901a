#pragma once

#include <string_view>
#include <vector>

#include "game/world/decals/GroundAtlases.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"
#include "system/utils/IReadWrite.h"

namespace quellan {

class SubTexture2D;
class TerrainSprite;

/// Owns the ground sprites of the map, and holds the atlases of the era for them.
class SpriteManager : public BaseObject, public IReadWrite, public Singleton<SpriteManager> {
public:
    /// The sprites block of the map file.
    void read(ByteReader& in) override;
    void write(ByteWriter& out) const override;

    /// Null unless both half sizes are above 0.
    TerrainSprite* createSprite(double x, double z, double yOffset, double halfWidth, double halfHeight, int type = 1,
                                double rotation = 0);
    /// Registers it with the chunk grid and gives it its layer.
    TerrainSprite* addSprite(const Ref<TerrainSprite>& sprite);
    const std::vector<Ref<TerrainSprite>>& sprites() const { return mSprites; }

    SpriteSheet* sheet() const { return mAtlases.colors; }
    /// A frame of the colour and of the normal atlas, or null.
    SubTexture2D* getTex(std::string_view name) const;
    SubTexture2D* getNormal(std::string_view name) const;

protected:
    void setUp() override;
    void onDispose() override;

private:
    void onWorldUpdate();

    GroundAtlases mAtlases;
    std::vector<Ref<TerrainSprite>> mSprites;
    /// What the sprites of the map file cover, over all of its blocks.
    int mVerticesRead = 0;
};

} // namespace quellan
