#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The container licences of all goods so far, in the overlay's right block. A row opens the trade. It fills its
/// parent.
class LicenseList : public VeskScreen {
public:
    LicenseList() : VeskScreen({.closeable = false, .closeScreens = false}) {}
    std::string_view className() const override { return "screens.transporter::LicenseList"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void addNewGoods();
    void sortRows();

    Weak<XList> mList;
};

} // namespace quellan
