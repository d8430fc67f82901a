#pragma once

#include <cstdlib>

#include "support/Numbers.h"

namespace quellan::test {

/// For tests whose length or seed may be set from outside.
inline int fromEnvironment(const char* name, int fallback) {
    const char* text = std::getenv(name);
    return text ? toInt(parseNumber(text)) : fallback;
}

} // namespace quellan::test
