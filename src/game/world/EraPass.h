#pragma once

#include "system/gfx/Renderer.h"

namespace quellan {

class WorldSettings;

/// A pass that follows the look of the era. It is off until the world settings announce themselves, and decides
/// afresh at each announcement.
class EraPass : public Renderer {
public:
    bool active() const { return mActive; }
    void draw() final;

protected:
    void setUp() override;
    void onWorldUpdate();

    /// Takes what the pass needs of the look, and returns whether it is to draw.
    virtual bool adoptLook(const WorldSettings& look) = 0;
    virtual void drawActive() = 0;

private:
    bool mActive = false;
};

} // namespace quellan
