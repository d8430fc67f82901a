#pragma once

#include "system/gfx/Gpu.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

class IndexBuffer;
class Program;
class VertexBuffer;

/// The base of every pass: a node with geometry and a program, which are disposed with it. docs/rendering.md shows
/// how to write one.
class Renderer : public RenderObject {
public:
    const Ref<VertexBuffer>& vertexBuffer() const { return mVertexBuffer; }
    const Ref<IndexBuffer>& indexBuffer() const { return mIndexBuffer; }

    /// Sends changed geometry to the GPU now, rather than in the next draw.
    virtual void upload();

protected:
    void setUp() override;
    void onDispose() override;

    /// Builds the buffers and the program. It runs once, as part of the set-up.
    virtual void create() {}

    /// Only while a frame is drawn.
    static GpuContext& gpuContext();

    Ref<VertexBuffer> mVertexBuffer;
    Ref<IndexBuffer> mIndexBuffer;
    Ref<Program> mProgram;
};

} // namespace quellan
