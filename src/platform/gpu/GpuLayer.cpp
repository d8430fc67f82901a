#include "platform/gpu/GpuLayer.h"

#include <utility>

#include "platform/gpu/GpuContext.h"

namespace quellan::platform {

GpuLayer::GpuLayer(Factory factory) : mFactory(std::move(factory)) {}

GpuLayer::~GpuLayer() {
    if (mContext) {
        mContext->lose();
    }
}

void GpuLayer::requestContext(std::function<void()> onCreated) {
    if (mContext) {
        mContext->lose();
        mContext.reset();
    }
    mOnCreated = std::move(onCreated);
}

void GpuLayer::poll() {
    if (!mOnCreated || (mContext && !mContext->isLost())) {
        return;
    }
    std::shared_ptr<GpuContext> created = mFactory();
    if (mContext && created->description().refusal != GpuRefusal::NONE) {
        return; // The driver is still resetting: try again next frame.
    }
    mContext = std::move(created);
    const auto notify = mOnCreated; // It may request again.
    notify();
}

std::unique_ptr<GpuLayer> makeNullLayer(GpuProfile profile, GpuRefusal refusal) {
    return std::make_unique<GpuLayer>([=] {
        return std::make_shared<GpuContext>(GpuDescription{"Null", profile, refusal});
    });
}

} // namespace quellan::platform
