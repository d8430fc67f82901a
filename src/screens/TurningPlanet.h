#pragma once

#include "system/basic/BaseObject.h"

namespace quellan {

class Mesh3D;
class XRendererHook;

/// The globe of the start screens. It puts itself into a hook of their layout and spins about its own axis.
class TurningPlanet : public BaseObject {
public:
    explicit TurningPlanet(XRendererHook& hook);

    /// Leans the axis, and sharpens the surface for being seen at a slant.
    void tilt();
    /// Once a frame.
    void turn();

protected:
    void setUp() override;

private:
    Weak<XRendererHook> mHook;
    Ref<Mesh3D> mMesh;
};

} // namespace quellan
