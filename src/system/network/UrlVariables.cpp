#include "system/network/UrlVariables.h"

#include <vector>

#include "platform/net/Http.h"
#include "support/Text.h"

namespace quellan {

std::string encodeUrlVariables(const Value& variables) {
    std::vector<std::string> pairs;
    for (const auto& [name, value] : variables.members()) {
        pairs.push_back(platform::urlEncode(name) + "=" + platform::urlEncode(value.toText()));
    }
    return join(pairs, "&");
}

std::string withQuery(std::string url, const Value& variables) {
    if (!variables.members().empty()) {
        url += (contains(url, "?") ? "&" : "?") + encodeUrlVariables(variables);
    }
    return url;
}

} // namespace quellan
