/*
 * Reads and writes the compressed mesh container: a big-endian header with version and block
 * count, a table of block types and offsets, and then the blocks. Reading inflates the file,
 * follows each table entry to its block and lets readBlock fill the matching part of a MeshFile.
 * Writing reserves the table first, and beginBlock fills in an entry just before its block is
 * appended, so that call and the write after it belong together.
 */
#include "system/gfx/mesh/MeshFile.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstddef>
#include <cstdint>

#include "support/Compression.h"
#include "support/Numbers.h"
#include "support/Records.h"
#include "support/Value.h"

namespace quellan {
namespace {

// The numbers are stored in the file and also choose the table slot in beginBlock, so they have to
// run from 1 without gaps.
enum BlockType : std::int32_t {
    TABLE_MATERIAL = 1,
    TABLE_IB = 2,
    TABLE_VB = 3,
    TABLE_SIZE = 4,
    TABLE_TEXTURE_MATRIX = 5,
    TABLE_ATTACHED_MESHS = 6,
};

constexpr std::int32_t VERSION = 1;
constexpr std::int32_t MAX_BLOCKS = 64;
// The table follows two 4-byte numbers, the version and the block count. An entry is again two:
// type and offset.
constexpr std::size_t TABLE_OFFSET = 8;
constexpr std::size_t TABLE_STRIDE = 8;
// Zero bytes after the texture names. readMaterial stops before them, which does no harm because
// blocks are found by offset.
constexpr std::size_t MATERIAL_RESERVE = 64;
constexpr std::size_t MAX_CONTAINER_SIZE = 32 << 20;

// The order in these arrays is the order in the file. Reader and writer share them, so a
// reordering would survive a round trip but misread existing files.
constexpr std::array MATERIAL_NUMBERS{&MeshMaterial::ambient, &MeshMaterial::diffuse, &MeshMaterial::specular,
                                      &MeshMaterial::shininess};
constexpr std::array MATERIAL_NAMES{&MeshMaterial::colorTexture, &MeshMaterial::normalTexture,
                                    &MeshMaterial::materialTexture};
constexpr std::array AXES{&V3D::x, &V3D::y, &V3D::z};

ByteView readCounted(ByteReader& in) {
    // The count is in bytes, not records: six indices are stored as 12.
    return in.readBytes(in.checkCount(in.read<std::int32_t>(), 1));
}

void writeCounted(ByteWriter& out, ByteView bytes) {
    out.write<std::int32_t>(static_cast<std::int32_t>(bytes.size()));
    out.writeBytes(bytes);
}

MeshMaterial readMaterial(ByteReader& in) {
    MeshMaterial material;
    for (const auto number : MATERIAL_NUMBERS) {
        material.*number = in.read<float>();
    }
    for (const auto name : MATERIAL_NAMES) {
        material.*name = in.readText();
    }
    return material;
}

void writeMaterial(ByteWriter& out, const MeshMaterial& material) {
    for (const auto number : MATERIAL_NUMBERS) {
        out.write<float>(static_cast<float>(material.*number));
    }
    for (const auto name : MATERIAL_NAMES) {
        out.writeText(material.*name);
    }
    out.writeBytes(Bytes(MATERIAL_RESERVE));
}

std::optional<MeshBounds> readBounds(ByteReader& in) {
    MeshBounds bounds;
    for (const auto axis : AXES) {
        bounds.min.*axis = in.read<float>();
        bounds.max.*axis = in.read<float>();
    }
    // A NaN in min.x alone marks the bounds as unset, which is how writeBounds stores missing
    // ones.
    return std::isnan(bounds.min.x) ? std::nullopt : std::optional(bounds);
}

void writeBounds(ByteWriter& out, const std::optional<MeshBounds>& bounds) {
    for (const auto axis : AXES) {
        out.write<float>(static_cast<float>(bounds ? bounds->min.*axis : NOT_A_NUMBER));
        out.write<float>(static_cast<float>(bounds ? bounds->max.*axis : NOT_A_NUMBER));
    }
}

MeshAttachment readAttachments(ByteReader& in) {
    const std::optional<Value> root = Value::parse(asText(readCounted(in)));
    if (!root) {
        throw FormatError("the attachments are not JSON");
    }
    return MeshAttachment::fromValue(*root);
}

void readBlock(ByteReader& in, std::int32_t type, MeshFile& mesh) {
    switch (type) {
        case TABLE_MATERIAL:
            mesh.material = readMaterial(in);
            break;
        case TABLE_IB:
            mesh.geometry.indices = toRecords<std::uint16_t>(readCounted(in));
            break;
        case TABLE_VB:
            mesh.geometry.vertices = toRecords<MeshVertex>(readCounted(in));
            break;
        case TABLE_SIZE:
            mesh.bounds = readBounds(in);
            break;
        case TABLE_TEXTURE_MATRIX:
            mesh.textureMatrix.read(in);
            break;
        case TABLE_ATTACHED_MESHS:
            mesh.attachments = readAttachments(in);
            break;
        // Unknown types are passed over. If a type occurs twice, the later block replaces the
        // earlier; a missing one leaves its field at the default.
        default:
            break;
    }
}

void checkGeometry(const MeshGeometry& geometry) {
    if (geometry.vertices.size() > MeshGeometry::MAX_VERTICES) {
        throw FormatError("the mesh has more vertices than its indices can address");
    }
    checkIndices(geometry.indices, geometry.vertices.size());
}

/// Enters the block that is written next into the table, where blocks stand in the order of their types.
void beginBlock(ByteWriter& out, BlockType type) {
    // TABLE_VB, type 3, gets the entry at 8 + 2 * 8 = 24: its type goes to byte 24, and its
    // offset, the present end of the output, to byte 28.
    const std::size_t entry = TABLE_OFFSET + (type - 1) * TABLE_STRIDE;
    out.overwrite<std::int32_t>(entry, type);
    out.overwrite<std::int32_t>(entry + sizeof(std::int32_t), static_cast<std::int32_t>(out.size()));
}

} // namespace

MeshFile readMeshFile(ByteView file) {
    return readMeshContainer(uncompress(file, 0, MAX_CONTAINER_SIZE));
}

MeshFile readMeshContainer(ByteView container) {
    ByteReader table(container, std::endian::big);
    table.read<std::int32_t>(); // Every version reads alike.
    const auto blockCount = table.read<std::int32_t>();
    if (blockCount < 0 || blockCount > MAX_BLOCKS) {
        throw FormatError("the block count is out of range");
    }

    MeshFile mesh;
    for (int i = 0; i < blockCount; ++i) {
        const auto type = table.read<std::int32_t>();
        // A second reader follows the offset, so the first keeps its place in the table. Blocks
        // may thus stand in any order.
        ByteReader block(container, std::endian::big);
        block.seek(table.read<std::uint32_t>());
        readBlock(block, type, mesh);
    }
    // Waits for the whole loop, since the indices can come before the vertices they refer to.
    checkGeometry(mesh.geometry);
    return mesh;
}

Bytes writeMeshFile(const MeshFile& mesh) {
    checkGeometry(mesh.geometry);
    ByteWriter out(std::endian::big);
    out.write<std::int32_t>(VERSION);
    out.write<std::int32_t>(TABLE_ATTACHED_MESHS); // The last type is also the number of blocks.
    // Room for 64 entries, 512 zero bytes, so the first block starts at byte 520. beginBlock
    // overwrites entries in place, so this must come first; the unused ones lie beyond the block
    // count and are not read.
    out.writeBytes(Bytes(MAX_BLOCKS * TABLE_STRIDE));

    beginBlock(out, TABLE_MATERIAL);
    writeMaterial(out, mesh.material.value_or(MeshMaterial()));
    beginBlock(out, TABLE_IB);
    writeCounted(out, recordBytes(mesh.geometry.indices));
    beginBlock(out, TABLE_VB);
    writeCounted(out, recordBytes(mesh.geometry.vertices));
    beginBlock(out, TABLE_SIZE);
    writeBounds(out, mesh.bounds);
    beginBlock(out, TABLE_TEXTURE_MATRIX);
    mesh.textureMatrix.write(out);
    beginBlock(out, TABLE_ATTACHED_MESHS);
    writeCounted(out, asBytes(mesh.attachments.toValue().toJson()));
    return compress(out.bytes());
}

} // namespace quellan
