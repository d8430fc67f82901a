/*
 * Decides by the extension, in capitals or not, whether a file stays as bytes or is decoded. An
 * unreadable picture throws, which `BaseLoader::onFetched` turns into a logged failure.
 */
#include "system/load/GFXLoader.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "platform/Picture.h"
#include "support/Text.h"

namespace quellan {

void GFXLoader::processData(Bytes bytes) {
    if (const std::string extension = toUpperCase(getExtension()); extension == "ATF" || extension == "ATLAS") {
        BaseLoader::processData(std::move(bytes));
        return;
    }
    std::optional<platform::Picture> picture = platform::decodePicture(bytes);
    if (!picture) {
        throw FormatError("not a readable PNG or JPEG picture");
    }
    applyData(std::make_shared<const platform::Picture>(std::move(*picture)));
}

} // namespace quellan
