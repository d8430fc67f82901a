/*
 * Searches for the best paying runs of one transporter and lists them as rows. The chosen good and
 * the two check boxes decide through goodsToSearch() which goods are compared. setGood() only
 * changes the filter and its display, so its callers run search() afterwards. The search also runs
 * anew when ContainerManager reports a change, and a tap on a row is passed on as this screen's
 * own SELECT event.
 */
#include "screens/transporter/route/ScheduleScout.h"

#include <string_view>
#include <vector>

#include "game/manager/ContainerManager.h"
#include "game/manager/ScoutManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Transporter.h"
#include "screens/Root.h"
#include "screens/tools/GoodSelector.h"
#include "screens/transporter/route/ScoutRouteContainer.h"
#include "system/UI/XCheckButton.h"
#include "system/UI/XList.h"

namespace quellan {

namespace {

constexpr std::string_view CHECK_ALL = "uiChkAll";
constexpr std::string_view CHECK_LICENCES = "uiChkLicencesOnly";

} // namespace

ScheduleScout::ScheduleScout(Transporter* transporter)
    : VeskScreen({.closeScreens = false}), mTransporter(transporter) {}

void ScheduleScout::setUp() {
    VeskScreen::setUp();
    load("ScheduleScout.xml");
    onClick("uiBtGood", &ScheduleScout::pickGood);
}

void ScheduleScout::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mList = findList("uiScoutList");
    registerXEventListener(ContainerManager::instance(), ContainerManager::UPDATE_EVENT, &ScheduleScout::search);
    setGood(std::nullopt);
    search();
}

void ScheduleScout::setTransporter(Transporter* transporter) {
    mTransporter = transporter;
    search();
}

void ScheduleScout::setGood(std::optional<GoodType> good) {
    // Picking a good clears both boxes. Going back to all goods starts with the licences box
    // ticked.
    mGood = good;
    setCheck(CHECK_ALL, false);
    setCheck(CHECK_LICENCES, !good);
    setImage("uiBtGood", good ? GoodUtils::getIcon(*good) : "bt_round_white_allgoods");
}

void ScheduleScout::pickGood() {
    registerXEventListener(Root::addScreen(make<GoodSelector>()), GoodSelector::SELECT, [this](XEvent& event) {
        // An event without data leaves the present choice as it is.
        if (event.data.isSet()) {
            setGood(GoodType{event.data.toInt()});
            search();
        }
    });
}

void ScheduleScout::onCheckChange(XCheckButton& check) {
    if (check.name() == CHECK_ALL) {
        if (check.value()) {
            setGood(std::nullopt);
        }
        // This has to follow setGood(), which leaves the boxes the other way round. It also puts
        // the tick back when the player tries to untick this box.
        setCheck(CHECK_ALL, true);
        setCheck(CHECK_LICENCES, false);
    } else {
        setCheck(CHECK_ALL, !check.value());
    }
    search();
}

std::vector<GoodType> ScheduleScout::goodsToSearch() const {
    if (mGood) {
        return {*mGood};
    }
    std::vector<GoodType> goods = GoodUtils::goodsSoFar();
    if (findCheckBox(CHECK_LICENCES)->value()) {
        std::erase_if(goods, [this](GoodType good) {
            // Containers that the transporter already uses for this good count towards its need.
            // With a capacity of 10 and 4 in use it needs 6 more, so 5 free ones drop the good and
            // 6 keep it.
            const int free = ContainerManager::instance().getFreeContainer(good);
            return free < mTransporter->capacity() - mTransporter->getUsedContainersByType(good);
        });
    }
    return goods;
}

void ScheduleScout::search() {
    // setTransporter() may come before the layout is loaded; onLoadComplete() then makes up for
    // the search.
    if (!mTransporter || !mList) {
        return;
    }
    mList->clearList(true);
    for (const ScoutRoute& route : ScoutManager::instance().getBestRoutes(*mTransporter, goodsToSearch())) {
        ScoutRouteContainer* row = mList->addContainer(make<ScoutRouteContainer>(this, route));
        // The row travels as the subject, from which the route editor reads the two ends and the
        // good.
        registerXEventListener(row, ScoutRouteContainer::SELECT,
                               [this](XEvent& event) { dispatchSimpleXEvent(SELECT, event.target); });
    }
    setVisible("uiTxtNoRoutes", mList->length() == 0);
}

} // namespace quellan
