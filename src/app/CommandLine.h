#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>

namespace quellan {

/// Each is copied into `Globals` under its own name.
using LaunchParameters = std::map<std::string, std::string>;

/// What the client was asked to do.
struct CommandLine {
    enum class Action { Play, ShowHelp, ShowVersion, ShowError };

    /// The arguments come without the program's name.
    static CommandLine parse(std::span<const std::string_view> arguments);
    static std::string_view help();

    Action action = Action::Play;
    LaunchParameters parameters{};
    std::string error{};
};

} // namespace quellan
