#pragma once

#include <string>
#include <vector>

#include "harness/app/StandinLink.h"

namespace quellan::test {

/// Where the client's copy of what its player owns differs from what the server has, one line for each place. Ask only
/// while everything is at rest.
std::vector<std::string> differencesFrom(StandinLink& server);

} // namespace quellan::test
