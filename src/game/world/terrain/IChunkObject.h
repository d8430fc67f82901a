#pragma once

#include <vector>

#include "system/basic/Ref.h"

namespace quellan {

class Chunk;
struct Frustum;

/// Something that stands on the ground and is registered in the terrain chunks that it touches. It counts how many of
/// these are shown. Implementers are also `BaseObject`s, since chunks link to them weakly.
class IChunkObject {
public:
    virtual ~IChunkObject() = default;

    void onAddedToChunk(Chunk& chunk);
    void onRemovedFromChunk(Chunk& chunk);
    /// One of the chunks that hold the object has been shown or hidden.
    void updateChunkVisibility(bool visible);
    virtual void onShow() { mShown = true; }
    virtual void onHide() { mShown = false; }
    bool shown() const { return mShown; }
    /// At least one of its chunks is shown.
    virtual bool visible() const { return mVisibleChunkCount > 0; }
    /// The terrain under the object has changed.
    virtual void updateGeo() {}
    /// The world has switched the terrain between shown and hidden, or its era has changed.
    virtual void refresh() {}
    /// Other chunks have been hidden, so a pool that was too full for the object may take it now.
    virtual void onRoomFreed() {}
    virtual bool isFrustumVisible(const Frustum& frustum) const = 0;

protected:
    /// The first of its chunks has been shown, or the last one hidden.
    virtual void onVisibleChange(bool visible) = 0;
    void leaveChunks();

private:
    std::vector<Weak<Chunk>> mChunks;
    int mVisibleChunkCount = 0;
    bool mShown = false;
};

} // namespace quellan
