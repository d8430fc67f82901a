/*
 * Reads the input as a flat texture and as a cube, takes out each mip level and decodes the
 * compressed ones. A FormatError is an accepted refusal, and the pixels themselves are not
 * checked.
 */
#include "system/gfx/texture/TextureFile.h"

#include <cstddef>
#include <cstdint>
#include <vector>

#include "fuzz/Fuzz.h"
#include "platform/gpu/Dxt.h"

using namespace quellan;
using platform::TextureFormat;

std::vector<Bytes> quellan::test::fuzzSeeds() {
    // The byte counts must match the sizes. BGRA takes 8 + 4, DXT1 three blocks of 8 for each of
    // six faces, and DXT5 two blocks of 16 and then one.
    return {writeTextureFile({TextureFormat::BGRA, false, 2, 1, 2, Bytes(12, 0x40)}),
            writeTextureFile({TextureFormat::DXT1, true, 4, 4, 3, Bytes(6 * 24, 0x9C)}),
            writeTextureFile({TextureFormat::DXT5, false, 8, 2, 2, Bytes(48, 0xE7)})};
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    for (const bool asCube : {false, true}) {
        try {
            const TextureFile file = readTextureFile({data, size}, asCube);
            for (int level = 0; level < file.levels; ++level) {
                const ByteView pixels = file.level(asCube ? platform::CUBE_FACES - 1 : 0, level);
                // A copy of exactly this length lets a memory checker notice a decoder that reads
                // too far. Inside the file's buffer it would merely run into the bytes that
                // follow.
                const Bytes exactCopy(pixels.begin(), pixels.end());
                if (file.format != TextureFormat::BGRA) {
                    platform::decodeDxt(file.format, platform::levelSide(file.width, level),
                                        platform::levelSide(file.height, level), exactCopy);
                }
            }
        } catch (const FormatError&) {
        }
    }
    return 0;
}
