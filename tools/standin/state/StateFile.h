#pragma once

// The state as one JSON file.

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace quellan::standin {

struct State;

std::string stateToText(const State& state);
/// Throws `FormatError` when the text is not a whole state.
State stateFromText(std::string_view text);

/// Nothing when there is no such file. Throws when it cannot be read.
std::optional<State> readStateFile(const std::filesystem::path& path);
/// Replaces the file in one step, readable by its owner only. Throws when that fails, and leaves the old one.
void writeStateFile(const std::filesystem::path& path, std::string_view text);

} // namespace quellan::standin
