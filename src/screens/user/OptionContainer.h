#pragma once

#include <string>
#include <string_view>

#include "system/UI/XContainer.h"

namespace quellan {

/// A row of the options, named after its setting. A tap flips it, which shows where its template has a toggle.
class OptionContainer : public XContainer {
public:
    static constexpr EventType UPDATE_EVENT = "OptionContainer:update";

    OptionContainer(XLibrary* context, std::string_view key, std::string_view templateName = "tContainer")
        : XContainer(context, templateLayout(templateName)), mKey(key) {}

    bool selected() const { return mSelected; }
    void setSelected(bool selected);

    void select() override;

protected:
    void setUp() override;

private:
    std::string mKey;
    bool mSelected = false;
};

} // namespace quellan
