#pragma once

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

class IndexBuffer;
class VertexBuffer;

/// The one square from -1 to 1 that all single sprites draw.
class UnitSquare : public BaseObject, public Singleton<UnitSquare> {
public:
    /// Feeds attribute 0 with its two coordinates, and returns its indices.
    IndexBuffer& bind();

protected:
    void setUp() override;

private:
    Ref<VertexBuffer> mCorners;
    Ref<IndexBuffer> mIndices;
};

} // namespace quellan
