#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// Stands in for a feature that needs the plus account, and leads to the shop. It fills its parent.
class PremiumContent : public VeskScreen {
public:
    PremiumContent() : VeskScreen({.closeable = false}) {}

    std::string_view className() const override { return "screens.mtx::PremiumContent"; }

protected:
    void setUp() override;
};

} // namespace quellan
