#pragma once

#include <string_view>

#include "screens/location/MiniLocationInfo.h"

namespace quellan {

class Factory;

/// A factory's marker: its load time, and its goods on a circle about it, what it takes on the left and what it makes
/// on the right.
class MiniFactoryInfo : public MiniLocationInfo {
public:
    std::string_view className() const override { return "screens.factory::MiniFactoryInfo"; }
    void showData() override;

protected:
    void setUp() override;
    std::string_view layoutTemplate() const override { return "tFactoryMiniInfo"; }
    void onViewModeChanged(ViewMode mode) override;
    void showFade(double compactness) override;

private:
    void placeOutputs(const Factory& factory);
    void showInputs(const Factory& factory);

    Weak<XDisplayObject> mShortInfo;
    Weak<XDisplayObject> mExtendedInfo;
    /// A child only while the factory takes goods.
    Ref<XDisplayObject> mInBlock;
};

} // namespace quellan
