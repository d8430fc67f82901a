/*
 * Pins down the mesh file format by writing sample meshes and reading them back, by looking at
 * single bytes of the uncompressed container, and by damaging it. Reading a file first undoes the
 * compression and then parses the container, so the tests of the layout and of most damage work on
 * the uncompressed bytes.
 */
#include "system/gfx/mesh/MeshFile.h"

#include <gtest/gtest.h>

#include <bit>
#include <cstddef>
#include <cstdint>

#include "harness/SampleMeshes.h"
#include "support/Compression.h"

namespace quellan::test {
namespace {

// Fills in the optional parts too, such as bounds, a texture matrix and nested attachments, so
// that a round trip would show a lost one.
MeshFile fullMesh() {
    MeshFile mesh = triangleMesh({{"mesh/a.3do", 2, {1, 2, 3}, {0, 90, 0}, {{.file = "mesh/b.3do"}}}});
    mesh.material->colorTexture = "mesh/texture/a.atf";
    mesh.bounds = MeshBounds{{-1, -2, -3}, {4, 5, 6}};
    mesh.textureMatrix = M3D::createTranslationMatrix(5, 6, 7);
    return mesh;
}

ByteReader readerAtBlock(ByteView container, int type) {
    ByteReader in(container, std::endian::big);
    // Entries of the table take 8 bytes, the type and then the offset, and start at byte 8 with
    // type 1. The offset of type 2 is therefore at byte 20.
    in.seek(8 * type + 4);
    in.seek(in.read<std::int32_t>());
    return in;
}

TEST(MeshFile, ReadsWhatWasWritten) {
    EXPECT_EQ(readMeshFile(writeMeshFile(fullMesh())), fullMesh());
    EXPECT_EQ(readMeshFile(writeMeshFile(triangleMesh())), triangleMesh());
}

TEST(MeshFile, IsBigEndianAroundLittleEndianGeometry) {
    const Bytes container = uncompress(writeMeshFile(fullMesh()));
    // The first block starts at 0x208 = 520, which is 8 bytes of header plus 64 table entries of 8
    // bytes.
    EXPECT_EQ(Bytes(container.begin(), container.begin() + 16),
              (Bytes{0, 0, 0, 1, 0, 0, 0, 6, 0, 0, 0, 1, 0, 0, 2, 8}));

    const ByteView indices = readerAtBlock(container, 2).readBytes(10);
    // The length 6 is big-endian, while the indices 0, 1, 2 that follow are little-endian pairs.
    EXPECT_EQ(Bytes(indices.begin(), indices.end()), (Bytes{0, 0, 0, 6, 0, 0, 1, 0, 2, 0}));
    ByteReader bounds = readerAtBlock(container, 4);
    // The file stores the minimum and maximum of x side by side, unlike MeshBounds, which holds
    // one corner after the other.
    EXPECT_EQ(bounds.read<float>(), -1);
    EXPECT_EQ(bounds.read<float>(), 4);
    ByteReader matrix = readerAtBlock(container, 5);
    // Three floats are skipped; the x translation is the fourth, at the end of the first row.
    matrix.readBytes(12);
    EXPECT_EQ(matrix.read<float>(), 5);
}

TEST(MeshFile, TakesTheExportFolderOffAttachmentPaths) {
    const MeshFile mesh = triangleMesh({{.file = R"(C:\depot\vesk\mainline\client\assets\mesh\mod\a.3do)"}});
    EXPECT_EQ(readMeshFile(writeMeshFile(mesh)).attachments.children.at(0).file, "mesh/mod/a.3do");
}

TEST(MeshFile, RefusesDamagedContainers) {
    const Bytes good = uncompress(writeMeshFile(fullMesh()));
    const std::size_t indexBlock = readerAtBlock(good, 2).position();
    // Each case changes one byte: the low byte of the block count, the high byte of an offset, the
    // sign byte of a length, the first index (3, where the vertices end at 2), and the last byte
    // of the JSON.
    const struct {
        const char* what;
        std::size_t position;
        std::uint8_t byte;
    } cases[] = {
        {"too many blocks", 7, 65},
        {"offset outside", 12, 0x7F},
        {"negative length", indexBlock, 0xFF},
        {"index beyond the vertices", indexBlock + 4, 3},
        {"attachments not JSON", good.size() - 1, '!'},
    };
    for (const auto& [what, position, byte] : cases) {
        Bytes bad = good;
        bad[position] = byte;
        EXPECT_THROW(readMeshContainer(bad), FormatError) << what;
    }
    EXPECT_THROW(readMeshContainer(ByteView(good).first(good.size() - 1)), FormatError);
    // The bytes are sound but not compressed, which the outer reader must reject.
    EXPECT_THROW(readMeshFile(good), FormatError);
}

} // namespace
} // namespace quellan::test
