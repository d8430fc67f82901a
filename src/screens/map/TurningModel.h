#pragma once

#include "system/basic/BaseObject.h"
#include "system/clock/IClockObject.h"

namespace quellan {

class Mesh3D;
class XRendererHook;

/// A model that turns slowly in a screen's render hook, seen from above at an angle.
class TurningModel : public BaseObject, public IClockObject {
public:
    explicit TurningModel(XRendererHook* hook);

    /// Disposes the former model; the new one goes on at its angle.
    void show(Ref<Mesh3D> model);
    void update() override;

protected:
    void setUp() override;

private:
    Weak<XRendererHook> mHook;
    Ref<Mesh3D> mModel;
    double mDegrees = 0;
};

} // namespace quellan
