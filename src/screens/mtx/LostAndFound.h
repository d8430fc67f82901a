#pragma once

#include <string_view>
#include <vector>

#include "screens/VeskScreen.h"

namespace quellan {

class LAFContainer;

/// The lottery: three boxes to open, above a preview of what can be won.
class LostAndFound : public VeskScreen {
public:
    std::string_view className() const override { return "screens.mtx::LostAndFound"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void drawBoxes();
    void openAll();
    void showTickets();
    /// Fetches the prizes and rebuilds the preview.
    void updatePrices();
    void showPreviews(NetRequest& request);

    bool mOwnsTransporterSlot = false;
    std::vector<Ref<LAFContainer>> mBoxes; ///< from the left
};

} // namespace quellan
