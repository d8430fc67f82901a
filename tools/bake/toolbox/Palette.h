#pragma once

#include <map>
#include <string>
#include <string_view>

#include "bake/frame/Job.h"

namespace quellan::bake {

/// The named colours of the game, which layouts and drawings write as `$name`.
class Palette {
public:
    /// To be listed among the sources of a job that uses the palette.
    static constexpr const char* SOURCE = "palette.txt";

    explicit Palette(const Workbench& bench);

    /// The source with every `$name` replaced by `prefix` and six hexadecimal digits. An unknown name is an error.
    Source resolve(const Source& source, std::string_view prefix) const;

private:
    std::map<std::string, std::string> mDigitsByName;
};

} // namespace quellan::bake
