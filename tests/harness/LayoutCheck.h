#pragma once

// Finds what a player would see as broken in the interface as it was last drawn.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "system/UI/XDisplayObject.h"

namespace quellan::test {

/// One line for each shown text that does not fit its box, is a raw text key or has an unfilled placeholder, and for
/// each enabled button that is off screen or cannot be hit within its own screen.
std::vector<std::string> layoutProblems(XDisplayObject& top);

/// Visits the visible elements of a subtree in drawing order.
void forEachShown(XDisplayObject& top, const std::function<void(XDisplayObject&)>& visit);

/// The upright rectangle of the canvas that the element's box was drawn in.
Rectangle drawnBox(XDisplayObject& element);

/// A canvas point at which a touch reaches the element, taking only `scope` into account.
std::optional<Point> reachablePoint(XDisplayObject& element, XDisplayObject& scope);

/// The names from the root down, to tell elements apart in a message.
std::string pathOf(const XDisplayObject& element);

} // namespace quellan::test
