/*
 * Builds one HTTP POST from the stored address, parameters, data and headers, and hands it
 * straight to the network.
 */
#include "system/dwh/RESTPost.h"

#include <utility>

#include "system/network/Network.h"
#include "system/network/UrlVariables.h"

namespace quellan {

void RESTPost::load() {
    if (mUrl.empty()) {
        return;
    }
    // Unset data gives an empty body, not the JSON text of an empty value.
    platform::HttpRequest request{
        .method = "POST", .url = withQuery(mUrl, mUrlParameters), .body = mData.isSet() ? mData.toJson() : ""};
    request.headers.push_back({"Content-Type", "application/json"});
    for (const auto& [name, value] : mHeaders.members()) {
        request.headers.push_back({name, value.toText()});
    }
    Network::instance().send(std::move(request));
}

} // namespace quellan
