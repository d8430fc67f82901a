#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "system/UI/XContainer.h"
#include "system/UI/XLibrary.h"
#include "system/utils/Utils.h"

namespace quellan {

/// A row of the welcome screen that opens a web address.
class WelcomeURLContainer : public XContainer {
public:
    WelcomeURLContainer(XLibrary* context, std::string_view rowTemplate, std::string address)
        : XContainer(context, templateLayout(rowTemplate)), mAddress(std::move(address)) {}

protected:
    void setUp() override {
        XContainer::setUp();
        onClick("uiBtURL", [this] { Utils::openURL(mAddress); });
    }

private:
    std::string mAddress;
};

} // namespace quellan
