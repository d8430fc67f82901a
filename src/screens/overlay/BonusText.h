#pragma once

#include <string>

#include "system/locale/Loca.h"

namespace quellan {

/// What a factor adds: "+50%" for 1.5.
inline std::string bonusText(double factor) {
    return "+" + Loca::percentage((factor - 1) * 100);
}

} // namespace quellan
