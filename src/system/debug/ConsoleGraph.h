#pragma once

#include "system/debug/ConsoleTab.h"

#include <cstddef>
#include <cstdint>
#include <deque>
#include <string>
#include <utility>

namespace quellan {

/// A line graph of one measured value, scaled to the largest that it has ever seen.
class ConsoleGraph final : public ConsoleTab {
public:
    static constexpr std::size_t HISTORY_DEPTH = 800;

    /// The title is not shown. With a unit, the maximum is.
    ConsoleGraph(std::string title, std::uint32_t color, std::string unit = {})
        : mTitle(std::move(title)), mColor(color), mUnit(std::move(unit)) {}

    void addValue(double value, bool draw = true);
    void redraw() { invalidate(); }

    const std::string& title() const { return mTitle; }
    const std::deque<double>& history() const { return mHistory; }
    double maximum() const { return mMaximum; }

    void paint(const platform::Canvas& canvas) override;

private:
    Point pointAt(std::size_t index) const;

    std::string mTitle;
    std::uint32_t mColor;
    std::string mUnit;
    std::deque<double> mHistory;
    double mMaximum = 1;
};

} // namespace quellan
