/*
 * Feeds text to the atlas reader and demands that whatever it accepts comes back equal after being
 * written and read again.
 */
#include "system/gfx/texture/AtlasFile.h"

#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <string>
#include <vector>

#include "fuzz/Fuzz.h"

using namespace quellan;

std::vector<Bytes> quellan::test::fuzzSeeds() {
    const std::string text =
        writeAtlasFile({"page.png", 256, 128, {{"a", 2, 10, 100, 50, 120, 60, 5, 7}, {"b", 0, 0, 1, 1, 1, 1, 0, 0}}});
    return {Bytes(text.begin(), text.end())};
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    AtlasFile atlas;
    try {
        atlas = readAtlasFile(asText({data, size}));
    } catch (const FormatError&) {
        return 0;
    }
    // Outside the try on purpose: a FormatError here means that the writer's own output was
    // refused, and it escapes as a find.
    if (readAtlasFile(writeAtlasFile(atlas)) != atlas) {
        std::abort();
    }
    return 0;
}
