#pragma once

#include "system/basic/BaseObject.h"
#include "system/clock/IClockObject.h"

namespace quellan {

class Mesh3D;
class XRendererHook;

/// The globe of the start screens. It puts itself into a hook of their layout and spins about its own axis, by the
/// clock, so that it turns on from one screen to the next.
class TurningPlanet : public BaseObject, public IClockObject {
public:
    TurningPlanet(XRendererHook& hook, bool tilted);

    void update() override;

protected:
    void setUp() override;

private:
    Weak<XRendererHook> mHook;
    Ref<Mesh3D> mMesh;
    bool mTilted;
};

} // namespace quellan
