#pragma once

#include <vector>

#include "system/basic/Singleton.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

class ColonyMesh3D;
class XRenderer;

/// The layer of the colonies' glass, which has to be drawn after all that shows through it.
class TransparentObjectContainer : public RenderObject, public Singleton<TransparentObjectContainer> {
public:
    /// For the next pass only. The mesh is drawn with the `matrix` that it has by then.
    void add(ColonyMesh3D& mesh);
    void clear() { mQueue.clear(); }
    void render() override;

protected:
    void setUp() override;

private:
    std::vector<Weak<ColonyMesh3D>> mQueue;
    Ref<XRenderer> mGlassRenderer;
};

} // namespace quellan
