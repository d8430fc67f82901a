#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The player's business figures, in tabs. Without the plus account each tab shows the offer of one.
class Statistics : public VeskScreen {
public:
    Statistics() : VeskScreen({.closeable = false}) {}

    std::string_view className() const override { return "screens.stats::Statistics"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    enum Tab { REVENUE, TRANSPORT, COLONY_GROWTH };

    void addTab(Tab tab, std::string_view label, bool enabled = true);
    void choose(int tab);

    Weak<XList> mButtons;
    Weak<XDisplayObject> mContent;
};

} // namespace quellan
