#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/Notices.h"
#include "game/manager/ContainerManager.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/WorldScene.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/transporter/TransporterTutorialMarker.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "screens/transporter/route/ScheduleTransporterContainer.h"
#include "system/UI/XList.h"
#include "system/astar/AStar.h"
#include "system/astar/AStarNode.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"

namespace quellan {

namespace {

constexpr std::string_view CONNECT_ICON = "bt_round_connect";

void refuseUnconnected() {
    Notices::refuse("SID_SI_LOCATION_NOT_CONNECTED", "bt_round_disconnect");
}

/// In the order of the way. The goal itself needs no connection: it is within reach once its neighbour has one.
std::vector<int> missingConnections(Location& from, Location& goal) {
    const TrackManager& network = TrackManager::instance();
    std::vector<int> ids;
    for (const AStarNode* node :
         AStar::instance().search(from.astarNode(), goal.astarNode(), TrackManager::ALL_TRACKS)) {
        if (node->id() != goal.id() && !network.isUserLocation(node->id()) && !network.isOrdered(node->id())) {
            ids.push_back(node->id());
        }
    }
    return ids;
}

/// A player in the tutorial then rides along.
void praiseDeparture(Transporter& transporter) {
    TutorialManager& tutorials = TutorialManager::instance();
    const bool explain = tutorials.currentId() == Tutorial::MINI_SCHEDULE;
    tutorials.solve(Tutorial::MINI_SCHEDULE);
    if (explain) {
        make<TransporterTutorialMarker>(transporter);
        WorldScene::get().setCameraTarget(transporter.id());
        if (auto* screen = XScreen::openScreen<MiniSchedule>()) {
            screen->close();
        }
    }
}

} // namespace

void MiniSchedule::connectLocation() {
    if (!mLocation->connected()) {
        refuseUnconnected();
        return;
    }
    const std::vector<int> ids = mChosen ? missingConnections(*mLocation, *mChosen) : std::vector<int>();
    const int count = static_cast<int>(ids.size());
    TrackManager& network = TrackManager::instance();
    if (count == 0) {
        return;
    }
    if (network.numAvailableConnections() < count) {
        Notices::refuse("SID_ERROR_FACTORY_LIMIT_REACHED", CONNECT_ICON);
        return;
    }
    const std::string question = Loca::translate(
        "SID_INSTALL_SENDERS_MESSAGE", {network.numAvailableConnections(), network.connectionPrice(count), count});
    Notices::askOk("SID_INSTALL_SENDER", question, CONNECT_ICON,
                   {&network, [&network, ids] { network.buyLocations(ids); }});
}

void MiniSchedule::placeOrder() {
    if (!mChosen || !mChosen->isAccessible()) {
        refuseUnconnected();
        return;
    }
    Order order{.origin = mFetch ? mLocationId : mChosen->id(),
                .destination = mFetch ? mChosen->id() : mLocationId,
                .good = mGood};
    for (ScheduleTransporterContainer* row : mTransporterList->rows<ScheduleTransporterContainer>()) {
        if (Transporter* transporter = row->transporter(); transporter && row->selected()) {
            order.transporters.emplace_back(transporter);
            row->setSelected(false);
        }
    }
    CopyKeeper::instance().whenSettled(Copies::STOCK, Callback<>::unowned([order] { checkLicences(order); }));
}

int MiniSchedule::missingLicences(const Order& order) {
    int missing = -ContainerManager::instance().getFreeContainer(order.good);
    for (const Transporter* transporter : order.transporters) {
        if (transporter) {
            missing += transporter->capacity() - transporter->getUsedContainersByType(order.good);
        }
    }
    return missing;
}

void MiniSchedule::checkLicences(const Order& order) {
    const int missing = missingLicences(order);
    missing > 0 ? offerLicences(order, missing) : send(order);
}

void MiniSchedule::offerLicences(const Order& order, int missing) {
    constexpr std::string_view TITLE = "SID_NOT_ENOUGH_CONTAINERS";
    const std::string& icon = GoodUtils::getIcon(order.good);
    const int free = ContainerManager::instance().getFreeContainer(order.good);
    const double price = ContainerManager::getContainerPrice(order.good);
    const int buyable = floorToInt(std::fmin(missing, std::fmax(0, ProfileManager::instance().money()) / price));
    const Loca::Params offer{buyable, buyable * price};
    const bool several = order.transporters.size() > 1;

    if ((free == 0 && buyable == 0) || (several && buyable < missing)) {
        Notices::askOk(TITLE, "SID_NOT_ENOUGH_CONTAINERS_MESSAGE", icon, {});
    } else if (free > 0 && buyable > 0 && !several) {
        const auto onAnswer = [order, buyable](int result) {
            if (result == PopUp::RESULT_A) {
                send(order);
            } else if (result == PopUp::RESULT_B) {
                buyAndSend(order, buyable);
            }
        };
        const Ref<PopUp> question =
            PopUp::createABPopUp(TITLE, Loca::translate("SID_NOT_ENOUGH_CONTAINERS_MESSAGE_SOME", offer), "SID_SEND",
                                 "SID_BUY", PopUp::ResultCallback::unowned(onAnswer), icon);
        question->setName("uiLicenceQuestion");
        Root::addScreen(question);
    } else if (buyable > 0) {
        Notices::askOk(TITLE, Loca::translate("SID_NOT_ENOUGH_CONTAINERS_MESSAGE_REQUIRES_BUY", offer), icon,
                       Callback<>::unowned([order, buyable] { buyAndSend(order, buyable); }));
    } else {
        send(order);
    }
}

void MiniSchedule::buyAndSend(const Order& order, int licences) {
    // After an outage, those bought before it may have come to be known since the question.
    const int stillMissing = std::min(licences, missingLicences(order));
    if (stillMissing <= 0) {
        send(order);
        return;
    }
    ContainerManager::instance().buyContainer(
        {{order.good, stillMissing}}, Notices::failureToast(RequestCallback::unowned([order] { send(order); })));
}

void MiniSchedule::send(const Order& order) {
    bool first = true;
    for (Transporter* transporter : order.transporters) {
        if (transporter) {
            const auto onDeparture = [transporter] { praiseDeparture(*transporter); };
            transporter->send(order.origin, order.destination, order.good,
                              std::exchange(first, false) ? Callback<>{transporter, onDeparture} : Callback<>{});
        }
    }
}

} // namespace quellan
