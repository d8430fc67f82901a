#pragma once

#include "platform/window/Overlay.h"
#include "system/app/display/StageContainer.h"

namespace quellan {

/// The root of the stage's 2D layer. It paints its children into the window's overlay when that is asked for and
/// something has changed.
class StageLayer final : public StageContainer, public platform::OverlaySource {
public:
    void setStageSize(int width, int height);
    const platform::Overlay* overlay() override;

private:
    void invalidate() override { mChanged = true; }
    void repaint();

    Rectangle mStageArea;
    platform::Overlay mOverlay;
    bool mChanged = false;
};

} // namespace quellan
