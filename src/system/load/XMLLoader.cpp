/*
 * Parses the fetched bytes as XML and stores the root element as shared, read-only data. Malformed
 * input throws the parser's message as a `FormatError` before anything is stored.
 */
#include "system/load/XMLLoader.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "platform/Xml.h"

namespace quellan {

void XMLLoader::processData(Bytes bytes) {
    std::string error;
    std::optional<platform::XmlElement> root = platform::parseXml(asText(bytes), &error);
    if (!root) {
        throw FormatError(error);
    }
    applyData(std::make_shared<const platform::XmlElement>(std::move(*root)));
}

} // namespace quellan
