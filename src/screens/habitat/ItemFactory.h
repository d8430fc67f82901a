#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The recipes of the item factory. They are made up at each opening, and nothing done here reaches the server.
class ItemFactory : public VeskScreen {
public:
    std::string_view className() const override { return "screens.habitat::ItemFactory"; }

protected:
    void setUp() override;
    void onLoadComplete() override;
};

} // namespace quellan
