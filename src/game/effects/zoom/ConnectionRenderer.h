#pragma once

#include "system/basic/SafeList.h"
#include "system/basic/Singleton.h"
#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;
class Track;

/// The tracks on the zoomed-out map: a straight band for each, all drawn in one call.
class ConnectionRenderer : public Renderer, public Singleton<ConnectionRenderer> {
public:
    /// Of more tracks than these, the newest are left out until others go.
    static constexpr int MAX_BANDS = 256;

    /// Adds the track, or shows what has changed about it.
    void updateTrack(Track& track);
    void removeTrack(Track& track);

    void draw() override;

protected:
    void create() override;

private:
    void writeBands();
    void writeBand(int slot, const Track& track);

    Ref<BaseTexture> mTex;
    SafeList<Weak<Track>> mTracks;
    int mBands = 0;
    /// The bands in the buffer are out of date.
    bool mChanged = false;
};

} // namespace quellan
