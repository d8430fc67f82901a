/*
 * Gives GoogleTest a text for values in failed assertions. It finds PrintTo through
 * argument-dependent lookup, so the overloads must stay in the namespace of their types.
 */
#pragma once

// Readable failure messages for the project's value types.

#include <ostream>

#include "support/Geometry.h"
#include "support/Value.h"

namespace quellan {

inline void PrintTo(const Value& value, std::ostream* out) {
    *out << (value.isAbsent() ? "(absent)" : value.toJson());
}

inline void PrintTo(const Point& point, std::ostream* out) {
    *out << '(' << point.x << ", " << point.y << ')';
}

inline void PrintTo(const Rectangle& box, std::ostream* out) {
    *out << '(' << box.x << ", " << box.y << ", " << box.width << " x " << box.height << ')';
}

} // namespace quellan
