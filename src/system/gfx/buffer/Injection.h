#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "system/basic/BaseObject.h"
#include "system/gfx/buffer/Cluster.h"

namespace quellan {

class IndexBuffer;
class VertexBuffer;

/// One object's geometry, and the blocks that it takes in a pair of shared buffers while it is shown, so that a pass
/// draws all such objects in one call.
class Injection : public BaseObject {
public:
    using Vertices = std::vector<float>;
    /// Counted from the object's own first vertex.
    using Indices = std::vector<std::uint16_t>;

    /// The sources, empty at first. Fill them, then set the two counts.
    Vertices& vertexByteArray() { return *mVertexSource; }
    Indices& indexByteArray() { return *mIndexSource; }
    /// Shares a source with others, from its value number `offset` on. Releases the blocks, as `setBuffers` does.
    void setVertexByteArray(std::shared_ptr<Vertices> source, std::size_t offset = 0);
    void setIndexByteArray(std::shared_ptr<Indices> source, std::size_t offset = 0);
    std::size_t vertexByteArrayOffset() const { return mVertexOffset; }
    std::size_t indexByteArrayOffset() const { return mIndexOffset; }

    int vertices() const { return mVertices; }
    void setVertices(int count) { mVertices = count; }
    int triangles() const { return mTriangles; }
    void setTriangles(int count) { mTriangles = count; }

    void setBuffers(VertexBuffer* vertexBuffer, IndexBuffer* indexBuffer);
    VertexBuffer* targetVertexBuffer() const;
    IndexBuffer* targetIndexBuffer() const;

    /// Takes the blocks unless it holds them, and copies the geometry in. When a buffer is full it holds neither.
    void inject();
    /// Its two copying steps, for blocks that it holds already. Each does nothing unless its source fits.
    void injectVertices();
    void injectIndices();
    /// Overwrites its blocks with zeros, which draw nothing, and keeps them.
    void injectEmpty();
    /// Gives the blocks back, emptied, so that nothing of the object stays in the picture.
    void releaseInjection();
    bool isInjected() const { return mVertexBlock.has_value(); }

protected:
    void onDispose() override;

private:
    bool takeBlocks();
    std::size_t vertexFloats() const;
    bool verticesFit() const;
    bool indicesFit() const;

    std::shared_ptr<Vertices> mVertexSource = std::make_shared<Vertices>();
    std::shared_ptr<Indices> mIndexSource = std::make_shared<Indices>();
    std::size_t mVertexOffset = 0;
    std::size_t mIndexOffset = 0;
    int mVertices = 0;
    int mTriangles = 0;
    Weak<VertexBuffer> mTargetVertexBuffer;
    Weak<IndexBuffer> mTargetIndexBuffer;
    std::optional<Fragment> mVertexBlock;
    std::optional<Fragment> mIndexBlock;
};

} // namespace quellan
