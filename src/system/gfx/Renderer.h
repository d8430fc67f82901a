#pragma once

#include <string_view>
#include <vector>

#include "system/gfx/Gpu.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

class BaseTexture;
class IndexBuffer;
class Program;
class Texture2D;
class VertexBuffer;

/// The base of every pass: a node with geometry and a program, which are disposed with it. docs/rendering.md shows
/// how to write one.
class Renderer : public RenderObject {
public:
    const Ref<VertexBuffer>& vertexBuffer() const { return mVertexBuffer; }
    const Ref<IndexBuffer>& indexBuffer() const { return mIndexBuffer; }

    /// Sends changed geometry to the GPU now, rather than in the next draw.
    virtual void upload();

    bool loadAhead() override;

protected:
    void setUp() override;
    void onDispose() override;

    /// Builds the buffers and the program. It runs once, as part of the set-up.
    virtual void create() {}

    /// Asks for a texture of the asset cache that the pass draws with.
    Ref<Texture2D> loadTexture(std::string_view path);
    /// The same for a texture that is at hand, such as the page of an atlas.
    void drawWith(BaseTexture* texture);

    /// Only while a frame is drawn.
    static GpuContext& gpuContext();

    Ref<VertexBuffer> mVertexBuffer;
    Ref<IndexBuffer> mIndexBuffer;
    Ref<Program> mProgram;

private:
    /// All that the pass has ever drawn with.
    std::vector<Weak<BaseTexture>> mDrawnWith;
};

} // namespace quellan
