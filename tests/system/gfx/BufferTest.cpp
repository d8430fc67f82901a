/*
 * Covers the CPU side of vertex and index storage: handing out ranges of a buffer, uploading
 * changes to the GPU, sharing index buffers and programs, and placing small meshes inside larger
 * buffers. The injection tests build on the earlier ones, since an injection takes a range from a
 * buffer's cluster, copies its data there and gives the range back on release. A test GPU counts
 * uploads and triangles, so no pixels are compared.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "harness/Warnings.h"
#include "support/LargeBuffer.h"
#include "system/gfx/GfxTestTools.h"
#include "system/gfx/buffer/Injection.h"
#include "system/gfx/pass/QuadRenderer.h"

namespace quellan::test {
namespace {

using Indices = std::vector<std::uint16_t>;

TEST(Cluster, TakesTheFirstGapThatFitsAndMergesFreedOnes) {
    Cluster cluster(100);
    const Fragment first = cluster.addBlock(30).value();
    const Fragment second = cluster.addBlock(40).value();
    const Fragment third = cluster.addBlock(30).value();
    EXPECT_EQ(third.start, 70);
    EXPECT_FALSE(cluster.addBlock(1));

    // Two gaps of 30 remain, at 0 and at the end. A block of 31 fails although 60 entries are
    // free, because a block must be contiguous.
    cluster.removeBlock(first);
    cluster.removeBlock(third);
    EXPECT_EQ(cluster.getEnd(), 70);
    EXPECT_FALSE(cluster.addBlock(31));

    const Fragment again = cluster.addBlock(30).value();
    EXPECT_EQ(again.start, 0);
    // The block now at 0 has the same start and length as the one freed earlier, so a removal by
    // position alone would free the wrong one. The end of 30 shows that it survived.
    cluster.removeBlock(first);
    cluster.removeBlock(second);
    EXPECT_EQ(cluster.getEnd(), 30) << "a block that was freed before must not free its successor";
    EXPECT_EQ(cluster.addBlock(70).value().start, 30);
}

TEST(Buffer, ReleasingZeroPagesLeavesTheirNeighboursAlone) {
    Bytes memory(100'000, 7);
    // The zeros run from byte 5001 up to 95002, so they begin and end inside pages that also hold
    // sevens. The comparison also shows that released pages still read as zeros.
    const std::span zeros = std::span(memory).subspan(5'001, 90'001);
    std::ranges::fill(zeros, 0);
    const Bytes before = memory;
    releaseZeroPages(std::as_bytes(zeros));
    EXPECT_TRUE(memory == before);
}

TEST(Buffer, UploadsOnceForEachChangeAndGrows) {
    TestGpu gpu;
    const auto buffer = make<VertexBuffer>(2, 3);
    buffer->write(1, std::array<float, 3>{1, 2, 3});
    buffer->gpuVertexBuffer();
    buffer->gpuVertexBuffer();
    EXPECT_EQ(gpu.counters().bufferUploads, 1);

    // Two entries of three floats become four. The old contents stay in front and the new entries
    // are zero.
    buffer->increaseSize();
    EXPECT_EQ(buffer->cpuCopy(), (std::vector<float>{0, 0, 0, 1, 2, 3, 0, 0, 0, 0, 0, 0}));
    EXPECT_EQ(buffer->gpuVertexBuffer()->entries(), 4);

    // Uploading past the end enlarges the buffer, here from 4 entries to 50. A requested size of 0
    // is raised to 1.
    buffer->upload(0, 50);
    EXPECT_EQ(buffer->gpuVertexBuffer()->entries(), 50);
    EXPECT_EQ(make<VertexBuffer>(0, 3)->numEntries(), 1);
}

TEST(Buffer, SharedIndicesAndProgramsOutliveTheirPasses) {
    TestGpu gpu;
    EXPECT_EQ(IndexBuffers::getIB(12)->cpuCopy(), (Indices{0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7}));

    const auto survivor = make<QuadRenderer>();
    survivor->setTex(BaseTexture::dummy());
    // Disposing one renderer must leave the index buffer and program that the survivor still draws
    // with.
    make<QuadRenderer>()->dispose();
    survivor->draw();
    EXPECT_EQ(gpu.counters().triangles, 2);
}

struct InjectionTest : testing::Test {
    Ref<Injection> quad() {
        auto injection = make<Injection>();
        injection->vertexByteArray() = {1, 2, 3, 4};
        injection->indexByteArray() = {0, 1, 2, 0, 2, 3};
        injection->setVertices(4);
        injection->setTriangles(2);
        injection->setBuffers(vertices, indices);
        return injection;
    }

    // There is plenty of room for vertices but index room for exactly one quad, so a second
    // injection fails on the indices alone.
    Ref<VertexBuffer> vertices = make<VertexBuffer>(70000, 1);
    Ref<IndexBuffer> indices = make<IndexBuffer>(6);
};

TEST_F(InjectionTest, RebasesItsIndicesAndHidesAsZeros) {
    // Occupying the first 40 vertices moves the quad to start at 40, so its index 3 must become
    // 43.
    vertices->cluster().addBlock(40);
    const auto shown = quad();
    shown->inject();
    EXPECT_EQ(indices->cpuCopy(), (Indices{40, 41, 42, 40, 42, 43}));
    EXPECT_EQ(vertices->cpuCopy()[43], 4);
    EXPECT_TRUE(vertices->invalid() && indices->invalid());

    const auto waiting = quad();
    waiting->inject();
    EXPECT_FALSE(waiting->isInjected());
    // An end of 44 is 40 plus the first quad's 4 vertices, so the failed attempt keeps no vertex
    // range.
    EXPECT_EQ(vertices->cluster().getEnd(), 44);

    shown->releaseInjection();
    // Indices that are all zero form triangles without area, so the released part of the buffer
    // draws nothing.
    EXPECT_EQ(indices->cpuCopy(), Indices(6));
    EXPECT_EQ(vertices->cpuCopy()[43], 0);
    waiting->inject();
    EXPECT_TRUE(waiting->isInjected());
}

TEST_F(InjectionTest, SkipsWhatDoesNotFit) {
    const ExpectWarning warning("does not fit");
    const auto tooShort = quad();
    // Five vertices are announced but only four values are supplied.
    tooShort->setVertices(5);
    tooShort->inject();

    // Three addressable vertices remain for a quad that needs four. The buffer itself is larger,
    // so the limit comes from the index type.
    vertices->cluster().addBlock(IndexBuffer::MAX_VERTICES - 3);
    const auto pastSixteenBits = quad();
    pastSixteenBits->inject();

    EXPECT_EQ(warning.count(), 2);
    EXPECT_FALSE(tooShort->isInjected() || pastSixteenBits->isInjected());
    EXPECT_EQ(indices->cpuCopy(), Indices(6));
}

} // namespace
} // namespace quellan::test
