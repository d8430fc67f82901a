/*
 * Declares the options screen, whose rows all enter one list through addOptionContainer().
 */
#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

class OptionContainer;

/// The client's options. Each takes effect at once; closing the screen saves them.
class Options : public VeskScreen {
public:
    std::string_view className() const override { return "screens.user::Options"; }

    // Headings and gaps are option rows as well, with an empty key and templates of their own.
    OptionContainer* addSeperator(std::string_view text) { return addOption({}, text, "tSeperator"); }
    OptionContainer* addSpace() { return addOption({}, {}, "tSpace"); }
    OptionContainer* addOption(std::string_view key, std::string_view text,
                               std::string_view templateName = "tContainer");
    OptionContainer* addOptionContainer(const Ref<OptionContainer>& row);

    void close() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void onRowTapped(XEvent& event);

    // Set in onLoadComplete(), and rows can be added only from then on.
    Weak<XList> mList;
};

} // namespace quellan
