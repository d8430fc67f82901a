#pragma once

#include <string_view>
#include <utility>

#include "screens/VeskScreen.h"

namespace quellan {

/// The back screen of the habitat mode. It brings up the scene and the owner bar, and holds the layers of the mini
/// infos and of the detail panel.
class HabitatOverview : public VeskScreen {
public:
    /// The callback runs once the scene stands.
    explicit HabitatOverview(Callback<> onReady) : VeskScreen({.closeable = false}), mOnReady(std::move(onReady)) {}

    std::string_view className() const override { return "screens.habitat::HabitatOverview"; }
    void close() override { gameModes().showMap(); }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    Callback<> mOnReady;
};

} // namespace quellan
