#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The good picker: the goods of all eras so far, a row to an era. It closes after a choice.
class GoodSelector : public VeskScreen {
public:
    /// The data is the good's id.
    static constexpr EventType SELECT = "GoodSelector::select";

    GoodSelector() : VeskScreen({.closeScreens = false}) {}

    std::string_view className() const override { return "screens.tools::GoodSelector"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void onGoodSelected(XEvent& event);
};

} // namespace quellan
