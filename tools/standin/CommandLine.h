#pragma once

#include <filesystem>
#include <span>
#include <string_view>

#include "standin/Options.h"

namespace quellan::standin {

/// What `quellan-standin` was asked to do.
struct CommandLine {
    /// The arguments come without the program's name. Throws `std::invalid_argument` for one that makes no sense.
    static CommandLine parse(std::span<const std::string_view> arguments);
    static std::string_view help();

    bool wantsHelp = false;
    int masterPort = 8470;
    int accountPort = 8471;
    int gamePort = 8472;
    /// Empty when nothing is to be kept.
    std::filesystem::path stateFile;
    /// Empty for the folder beside the program's.
    std::filesystem::path assets;
    Options options;
};

} // namespace quellan::standin
