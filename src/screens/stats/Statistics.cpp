/*
 * Builds the tab buttons and shows the page of the chosen tab. The first choice and every later
 * tap go through choose, which replaces the page and then has each button redraw itself for the
 * new choice.
 */
#include "screens/stats/Statistics.h"

#include <string_view>

#include "game/profile/ProfileManager.h"
#include "screens/mtx/PremiumContent.h"
#include "screens/stats/StatisticsButtonContainer.h"
#include "screens/stats/StatsProfitOverview.h"
#include "screens/stats/TransportOverview.h"
#include "system/UI/XList.h"
#include "system/config/ConfigManager.h"

namespace quellan {

void Statistics::setUp() {
    VeskScreen::setUp();
    mResetView = false;
    block();
    load("Statistics.xml");
}

void Statistics::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mButtons = findList("uiButtonList");
    mContent = find("uiContent");
    const bool hasRevenueTab = ConfigManager::instance().hasFeature(Feature::REVENUE_STATISTICS_48H);
    // Without the feature there is no revenue button, and the transport tab opens first instead.
    if (hasRevenueTab) {
        addTab(REVENUE, "SID_REVENUE_OVERVIEW");
    }
    addTab(TRANSPORT, "SID_TRANSPORT_OVERVIEW");
    // A disabled button takes no taps, so choose is not called for this tab.
    addTab(COLONY_GROWTH, "SID_COLONY_GROWTH", /*enabled=*/false);
    choose(hasRevenueTab ? REVENUE : TRANSPORT);
}

void Statistics::addTab(Tab tab, std::string_view label, bool enabled) {
    auto* button = mButtons->addContainer(make<StatisticsButtonContainer>(this, tab, label, enabled));
    registerXEventListener(button, StatisticsButtonContainer::SELECTION, [this, tab] { choose(tab); });
}

void Statistics::choose(int tab) {
    Ref<XScreen> page;
    // The account is checked at each choice. The offer takes the page's place, but the button of
    // the chosen tab is still marked.
    if (!ProfileManager::instance().plusAccout()) {
        page = make<PremiumContent>();
    } else if (tab == REVENUE) {
        page = make<StatsProfitOverview>();
    } else {
        page = make<TransportOverview>();
    }
    mContent->turnTo(page);
    for (StatisticsButtonContainer* button : mButtons->rows<StatisticsButtonContainer>()) {
        button->updateState(tab);
    }
}

} // namespace quellan
