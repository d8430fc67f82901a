#pragma once

namespace quellan {

class Chunk;
struct Frustum;

/// Something that stands on the ground and is registered in the terrain chunks that it touches. Implementers are
/// also `BaseObject`s, since chunks link to them weakly.
class IChunkObject {
public:
    virtual ~IChunkObject() = default;

    virtual void onAddedToChunk(Chunk& chunk) = 0;
    virtual void onRemovedFromChunk(Chunk& chunk) = 0;
    /// One of the chunks that hold the object has been shown or hidden.
    virtual void updateChunkVisibility(bool visible) = 0;
    virtual void onShow() = 0;
    virtual void onHide() = 0;
    /// At least one of its chunks is shown.
    virtual bool visible() const = 0;
    /// The terrain under the object has changed.
    virtual void updateGeo() = 0;
    /// The world has switched the terrain between shown and hidden, or its era has changed.
    virtual void refresh() = 0;
    /// Other chunks have been hidden, so a pool that was too full for the object may take it now.
    virtual void onRoomFreed() {}
    virtual bool isFrustumVisible(const Frustum& frustum) const = 0;
};

} // namespace quellan
