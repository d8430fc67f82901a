#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "screens/VeskScreen.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The screen under everything from the start until the map has been read. It runs the automatic login, carries the
/// login screens as its children, and then shows the progress of loading with a pager of tips.
class Loading : public VeskScreen, public Singleton<Loading> {
public:
    Loading() : VeskScreen({.closeable = false, .closeScreens = false}) {}

    std::string_view className() const override { return "screens::Loading"; }

    /// The planet, the progress, the tips and the title.
    void showBlock(bool show);
    void update() override;

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    void showBackground();
    void showPlanet();
    void showProgress();
    void showNewHint(int step);

    std::string mBackground;
    std::uint32_t mProgressBase = 0; ///< the bytes that had been loaded before
    int mTipCount = 0;
    int mTipIndex = 0;
};

} // namespace quellan
