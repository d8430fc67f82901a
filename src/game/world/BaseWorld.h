#pragma once

#include "system/clock/IClockObject.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

/// A node of the render tree that keeps the world's entities moving.
class BaseWorld : public RenderObject, public IClockObject {
public:
    virtual void init() {}
    void update() override;
};

} // namespace quellan
