#pragma once

#include <string_view>

#include "game/effects/zoom/SlotPool.h"
#include "game/world/ZoomMap.h"
#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;
class SpriteSheet;

/// A pool of marks on the zoomed-out map, which face the screen, are drawn in one call and fade in with that map.
class BillboardRenderer : public Renderer {
public:
    /// Slots beyond these are handed out all the same, but stay invisible.
    static constexpr int MAX_MARKS = 2048;
    /// The first slots are never handed out: anyone may write them.
    static constexpr int FIXED_SLOTS = 10;

    /// The atlas of the marks has to be in the asset cache. Without one, every mark shows the whole texture.
    explicit BillboardRenderer(std::string_view atlas = {}) : mAtlas(atlas) {}

    /// Takes a slot.
    int free() { return mSlots.take(); }
    /// Replaces what the slot shows, unless the atlas lacks the sprite. Returns the slot.
    int setBillboard(int slot, const V3D& position, const Billboard& billboard);
    /// Clears a slot that `free` has handed out, and gives it back.
    void removeBillboard(int slot);

    /// Its page becomes the texture.
    void setSpriteSheet(Ref<SpriteSheet> sheet);
    void setTex(Ref<BaseTexture> texture);

    void draw() override;

protected:
    static constexpr const char* VERTEX_SHADER = "game/effects/zoom/billboard.vert";

    void create() override;

private:
    static bool reachesGpu(int slot) { return slot >= 0 && slot < MAX_MARKS; }

    std::string_view mAtlas;
    SlotPool mSlots{FIXED_SLOTS};
    Ref<SpriteSheet> mSpriteSheet;
    Ref<BaseTexture> mTex;
};

} // namespace quellan
