#pragma once

namespace quellan {

class Value;

/// False, with a warning, for a server record that gives a location a type which the game does not have.
bool checkLocationRecord(const Value& data);

} // namespace quellan
