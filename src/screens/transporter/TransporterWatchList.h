#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The fleets of the other players whom the player watches, a block for each that is added while the list exists. It
/// fills its parent.
class TransporterWatchList : public VeskScreen {
public:
    TransporterWatchList() : VeskScreen({.closeable = false, .closeScreens = false}) {}
    std::string_view className() const override { return "screens.transporter::TransporterWatchList"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void onViewAdded(XEvent& event);
    void onViewRemoved(XEvent& event);
    void showNoticeIfEmpty();

    Weak<XList> mList;
};

} // namespace quellan
