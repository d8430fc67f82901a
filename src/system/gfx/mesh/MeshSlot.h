#pragma once

#include "system/gfx/mesh/Mesh3D.h"

namespace quellan {

/// The place of one mesh at a time. A new one takes it once all of that is there, and the one before stands until then.
/// One whose file is missing never does.
class MeshSlot : public Mesh3D {
public:
    static constexpr EventType REPLACED = "MeshSlot::replaced";

    using Mesh3D::Mesh3D;

    /// What shows, or would if it were drawn. May be null.
    Mesh3D* mesh() const { return mMesh; }
    /// The slot disposes it. Null empties the slot at once.
    void setMesh(Ref<Mesh3D> mesh);

    bool loadAhead() override;

protected:
    void preDraw() override;

private:
    void showNext();

    Ref<Mesh3D> mMesh;
    Ref<Mesh3D> mNext;
};

} // namespace quellan
