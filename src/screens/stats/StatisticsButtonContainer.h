#pragma once

#include <string>
#include <string_view>

#include "system/UI/XContainer.h"

namespace quellan {

/// The button of one tab of the statistics.
class StatisticsButtonContainer : public XContainer {
public:
    /// The data is the tab's id.
    static constexpr EventType SELECTION = "StatisticsButtonContainer::SELECTION";

    StatisticsButtonContainer(XLibrary* context, int id, std::string_view text, bool enabled = true)
        : XContainer(context, templateLayout("tStatisticsButton")), mId(id), mText(text), mAvailable(enabled) {}

    int id() const { return mId; }
    void updateState(int chosenId);

protected:
    void setUp() override;

private:
    void setTappable(bool tappable);

    int mId;
    std::string mText;
    bool mAvailable;
};

} // namespace quellan
