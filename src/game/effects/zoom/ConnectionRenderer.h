#pragma once

#include <map>

#include "game/effects/zoom/SlotPool.h"
#include "system/basic/Singleton.h"
#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;
class Track;

/// The tracks on the zoomed-out map: a straight band for each, all drawn in one call.
class ConnectionRenderer : public Renderer, public Singleton<ConnectionRenderer> {
public:
    static constexpr int MAX_BANDS = 256;
    static constexpr int NO_SLOT = -1;

    /// Gives the track a band, or rewrites the one that it has. A track that finds the pool full never gets one.
    void updateTrack(const Track& track);
    void removeTrack(const Track& track);
    /// `NO_SLOT` for a track without a band.
    int getTrackIdx(const Track& track) const;

    void draw() override;

protected:
    void create() override;

private:
    int addConnection();
    void setConnection(int slot, const Track& track, const V3D& from, const V3D& to);

    Ref<BaseTexture> mTex;
    SlotPool mSlots;
    /// By the track's key.
    std::map<int, int> mConnections;
};

} // namespace quellan
