/*
 * Lists the places where the fleet handles goods and shows the fleet's revenue, size and
 * condition. The stops of all transporters are first gathered into one row per location; then the
 * rows and two headings go into the list, and a final sort puts them in order.
 */
#include "screens/stats/TransportOverview.h"

#include <map>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/stats/TransportOverviewContainer.h"
#include "system/UI/XFixSortContainer.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"

namespace quellan {

void TransportOverview::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("TransportOverview.xml");
}

void TransportOverview::onLoadComplete() {
    VeskScreen::onLoadComplete();
    TransporterView* fleet = TransporterManager::instance().view();
    // Without a fleet view the list and the figures stay as the layout has them.
    if (!fleet) {
        return;
    }
    listLocations(*fleet);
    findSafe("uiImgOverallRevenue").setText("uiTxtValue", Loca::currency(fleet->overallRevenue()));
    findSafe("uiImgTransporterAmount").setText("uiTxtValue", Loca::number(fleet->numTransporter()));
    findSafe("uiImgTransporterCondition").setText("uiTxtValue", Loca::percentage(fleet->avgCondition()));
}

void TransportOverview::listLocations(TransporterView& fleet) {
    std::map<int, Ref<TransportOverviewContainer>> rows;
    fleet.transporters().forEach([&](Transporter& transporter) {
        for (const ScheduleEntry& stop : transporter.stops()) {
            if (stop.handlesGoods() && EntityManager::instance().getLocation(stop.locationId)) {
                // The first stop at a location creates an empty reference here, which the check
                // below fills; later stops add to the same row.
                Ref<TransportOverviewContainer>& row = rows[stop.locationId];
                if (!row) {
                    row = make<TransportOverviewContainer>(this, stop.locationId);
                }
                // Counts the transporter's capacity, not its actual cargo: two transporters of 10
                // that load the same good here give 20.
                row->add(stop.loadType, stop.unloadType, transporter.capacity());
            }
        }
    });

    XList* list = findList("uiListLocations");
    // Rows are filled only now, when their amounts are complete.
    for (const auto& [locationId, row] : rows) {
        list->addContainer(row);
        row->updateData();
        row->updateDisplay();
    }
    list->addContainer(
        make<XFixSortContainer>(this, templateLayout("tColonyTitle"), TransportOverviewContainer::BEFORE_COLONIES));
    list->addContainer(
        make<XFixSortContainer>(this, templateLayout("tOutpostTitle"), TransportOverviewContainer::BEFORE_FACTORIES));
    // Needed last, since the headings are added after the rows that they stand above.
    list->sort();
}

} // namespace quellan
