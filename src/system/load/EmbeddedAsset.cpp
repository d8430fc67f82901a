/*
 * Looks up a built-in file and decodes it, with an empty picture for one that cannot be decoded.
 */
#include "system/load/EmbeddedAsset.h"

#include "support/Bytes.h"
#include "support/Embedded.h"

namespace quellan::EmbeddedAsset {

platform::Picture picture(std::string_view name) {
    return platform::decodePicture(asBytes(embeddedFile(name).value_or(""))).value_or(platform::Picture{});
}

} // namespace quellan::EmbeddedAsset
