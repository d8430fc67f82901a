#pragma once

#include <memory>

#include "game/world/terrain/IChunkObject.h"
#include "system/events/XEventDispatcher.h"
#include "system/math/Base3D.h"

namespace quellan {

/// The base of entities and tracks. While one of its chunks is shown it belongs to the grid's potentially visible
/// set, whose members the grid tests against the view each frame, and shows or hides.
class ChunkObject : public XEventDispatcher, public IChunkObject {
public:
    /// Tests a box of half size 1 around the position.
    bool isFrustumVisible(const Frustum& frustum) const override;

    Base3D& base() { return *mBase; }
    const Base3D& base() const { return *mBase; }
    /// For whoever follows the object as it moves. Both stay readable when the object is gone.
    std::shared_ptr<const Base3D> baseHandle() const { return mBase; }
    std::shared_ptr<const V3D> posHandle() const { return {mBase, &mBase->pos}; }

protected:
    void onVisibleChange(bool visible) override;
    void onDispose() override;

private:
    void leaveVisibleSet();

    const std::shared_ptr<Base3D> mBase = std::make_shared<Base3D>();
};

} // namespace quellan
