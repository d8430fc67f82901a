#pragma once

#include "game/world/ground/RibbonRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The tracks of the player's network: paths with two glowing lanes that creep in opposite directions.
class DigitalTrackRenderer : public RibbonRenderer, public Singleton<DigitalTrackRenderer> {
public:
    void draw() override;

protected:
    void create() override;

private:
    Ref<BaseTexture> mLanes;
};

} // namespace quellan
