#include "platform/gpu/GpuResources.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>

#include "platform/gpu/GpuContext.h"

namespace quellan::platform {

GpuResource::GpuResource(GpuContext& context)
    : mContext(&context), mContextLost(context.mLost), mId(++context.mLastResourceId) {}

GpuResource::~GpuResource() {
    if (!isLost()) {
        mContext->forget(*this);
    }
}

void GpuBuffer::upload(int firstEntry, std::span<const std::byte> data) {
    if (isLost() || firstEntry < 0 || firstEntry >= mEntries || data.empty()) {
        return;
    }
    const auto entryBytes = static_cast<std::size_t>(mEntryBytes);
    const std::size_t room = static_cast<std::size_t>(mEntries - firstEntry) * entryBytes;
    ++context()->mCounters.bufferUploads;
    write(static_cast<std::size_t>(firstEntry) * entryBytes, data.first(std::min(room, data.size())));
}

void GpuBuffer::refill(std::span<const std::byte> data) {
    if (!isLost()) {
        discard();
        upload(0, data);
    }
}

void GpuTexture::upload(int face, int level, std::span<const std::uint8_t> data) {
    const int faces = mLayout.kind == TextureKind::CUBE ? CUBE_FACES : 1;
    if (face < 0 || face >= faces || level < 0 || level >= mLayout.levels ||
        data.size() != levelBytes(mLayout, level)) {
        throw GpuError("The data does not fit the texture");
    }
    if (!isLost()) {
        ++context()->mCounters.textureUploads;
        write(face, level, data);
    }
}

} // namespace quellan::platform
