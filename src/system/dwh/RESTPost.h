#pragma once

#include <string>
#include <utility>

#include "system/basic/BaseObject.h"

namespace quellan {

/// A POST that is sent once and forgotten: it bypasses the request queue, and its answer is not read.
class RESTPost : public BaseObject {
public:
    /// The URL parameters and the extra headers are objects; the data goes out as JSON.
    explicit RESTPost(std::string url, Value urlParameters = {}, Value data = {}, Value headers = {})
        : mUrl(std::move(url)),
          mUrlParameters(std::move(urlParameters)),
          mData(std::move(data)),
          mHeaders(std::move(headers)) {}

    /// Does nothing without an address. The transfer goes on after the object is gone.
    void load();

private:
    std::string mUrl;
    Value mUrlParameters;
    Value mData;
    Value mHeaders;
};

} // namespace quellan
