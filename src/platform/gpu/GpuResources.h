#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>

#include "platform/gpu/GpuTypes.h"

namespace quellan::platform {

class GpuContext;

/// Something that lives on the GPU and is released with this object. It may outlive its context: it is lost then,
/// and every operation on it or with it does nothing.
class GpuResource {
public:
    explicit GpuResource(GpuContext& context);
    GpuResource(const GpuResource&) = delete;
    GpuResource& operator=(const GpuResource&) = delete;
    virtual ~GpuResource();

    bool isLost() const { return *mContextLost; }

    /// Never 0, and never shared with another resource of the same context, not even a released one.
    std::uint64_t id() const { return mId; }

protected:
    /// Null once lost.
    GpuContext* context() const { return isLost() ? nullptr : mContext; }

private:
    GpuContext* mContext;
    std::shared_ptr<const bool> mContextLost;
    std::uint64_t mId;
};

/// Vertices of `entryBytes / 4` floats each, or 16-bit indices.
class GpuBuffer : public GpuResource {
public:
    GpuBuffer(GpuContext& context, int entries, int entryBytes)
        : GpuResource(context), mEntries(entries), mEntryBytes(entryBytes) {}

    int entries() const { return mEntries; }
    int entryBytes() const { return mEntryBytes; }

    /// Overwrites the entries from `firstEntry` on. What does not fit is left out.
    void upload(int firstEntry, std::span<const std::byte> data);
    /// Starts afresh with this data, so that no draw that still reads the old has to be waited for. What the entries
    /// behind it hold is undefined.
    void refill(std::span<const std::byte> data);

private:
    virtual void write(std::size_t /*offset*/, std::span<const std::byte> /*data*/) {}
    virtual void discard() {}

    int mEntries;
    int mEntryBytes;
};

class GpuTexture : public GpuResource {
public:
    GpuTexture(GpuContext& context, const TextureLayout& layout) : GpuResource(context), mLayout(layout) {}

    const TextureLayout& layout() const { return mLayout; }

    /// Fills one mip level with data in the texture's format, top row first. The faces of a cube are
    /// +X -X +Y -Y +Z -Z; other textures have face 0 only. Throws GpuError when the data does not fit.
    void upload(int face, int level, std::span<const std::uint8_t> data);

private:
    virtual void write(int /*face*/, int /*level*/, std::span<const std::uint8_t> /*data*/) {}

    TextureLayout mLayout;
};

class GpuProgram : public GpuResource {
public:
    using GpuResource::GpuResource;
};

} // namespace quellan::platform
