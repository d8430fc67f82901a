#pragma once

#include <string>

#include "support/Value.h"
#include "system/utils/IReadWrite.h"

/// Writes the map that the world model holds, for the baker; the client itself never does. Everything here throws
/// `FormatError` when the map cannot be expressed in the file.
namespace quellan::Save {

/// The five blocks behind their table, not yet compressed. Each factory first takes the nearest colony as its own.
Bytes createContainer(const IReadWrite& sprites);

/// Writes the map file, compressed at a level from 1 (quick) to 12 (small). False when the file cannot be written.
[[nodiscard]] bool save(const std::string& path, const IReadWrite& sprites, int level = 6);

/// The locations and their connections, as the game server is told of them.
Value createMapJSON();

} // namespace quellan::Save
