#pragma once

#include <string>

#include "support/Value.h"

namespace quellan {

/// The members of an object as "name=value&name=value", percent-encoded.
std::string encodeUrlVariables(const Value& variables);

/// The address with the members of an object added to its query.
std::string withQuery(std::string url, const Value& variables);

} // namespace quellan
