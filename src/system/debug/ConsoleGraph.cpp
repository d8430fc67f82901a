/*
 * Keeps a bounded history of values and draws it as joined line segments. The maximum starts at 1
 * and does not fall when its value leaves the history, so the scale can only grow coarser.
 */
#include "system/debug/ConsoleGraph.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "platform/paint/Canvas.h"
#include "support/Numbers.h"
#include "support/Text.h"
#include "system/app/display/TextFormat.h"

namespace quellan {

void ConsoleGraph::addValue(double value, bool draw) {
    // One infinite value would flatten the graph for good.
    if (!std::isfinite(value)) {
        return;
    }
    mMaximum = std::max(mMaximum, value);
    mHistory.push_back(value);
    if (mHistory.size() > HISTORY_DEPTH) {
        mHistory.pop_front();
    }
    if (draw) {
        redraw();
    }
}

// Turns the height around, as y grows downward. At 1600 by 100 with a maximum of 200, a value of
// 50 at index 400 lies at (800, 75). Negative values stay on the bottom edge.
Point ConsoleGraph::pointAt(std::size_t index) const {
    const double share = std::max(0.0, mHistory[index] / mMaximum);
    return {static_cast<double>(index) / HISTORY_DEPTH * width(), height() - share * height()};
}

void ConsoleGraph::paint(const platform::Canvas& canvas) {
    if (!mUnit.empty()) {
        const TextFormat format{.align = platform::TextAlign::Right};
        canvas.drawText(format.layOut(decodeUtf8(toFixed(mMaximum, 0) + mUnit), width(), false), {}, {mColor});
    }
    // Each segment needs a predecessor, so fewer than two values draw no line.
    for (std::size_t index = 1; index < mHistory.size(); ++index) {
        canvas.drawLine(pointAt(index - 1), pointAt(index), {mColor});
    }
}

} // namespace quellan
