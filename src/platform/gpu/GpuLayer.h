#pragma once

#include <functional>
#include <memory>

#include "platform/gpu/GpuTypes.h"

namespace quellan::platform {

class GpuContext;

/// The place in the window where the GPU draws. It makes a context on request, and a new one after each loss.
class GpuLayer {
public:
    using Factory = std::function<std::shared_ptr<GpuContext>()>;

    explicit GpuLayer(Factory factory);
    GpuLayer(const GpuLayer&) = delete;
    GpuLayer& operator=(const GpuLayer&) = delete;
    /// Whoever still holds the context finds it lost, so the window may go next.
    ~GpuLayer();

    /// `onCreated` runs in the next `poll`, and again after each loss. The context may be a refused one.
    void requestContext(std::function<void()> onCreated);
    /// Call once a frame.
    void poll();

    /// The newest context, or null before the first.
    const std::shared_ptr<GpuContext>& context() const { return mContext; }

private:
    Factory mFactory;
    std::function<void()> mOnCreated;
    std::shared_ptr<GpuContext> mContext;
};

/// A layer whose contexts count their work and draw nothing.
std::unique_ptr<GpuLayer> makeNullLayer(GpuProfile profile = GpuProfile::STANDARD,
                                        GpuRefusal refusal = GpuRefusal::NONE);

} // namespace quellan::platform
