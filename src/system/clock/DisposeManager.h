#pragma once

#include <utility>
#include <vector>

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"
#include "system/clock/IClockObject.h"

namespace quellan {

/// Disposes objects at a quiet point of the frame. The application puts it on the clock right after the draw.
class DisposeManager : public BaseObject, public IClockObject, public Singleton<DisposeManager> {
public:
    /// Keeps the object until then.
    void add(Ref<BaseObject> object) { mDisposeObjects.push_back(std::move(object)); }

    /// Disposes in the order queued; what is queued meanwhile waits for the next frame.
    void update() override;

private:
    std::vector<Ref<BaseObject>> mDisposeObjects;
};

} // namespace quellan
