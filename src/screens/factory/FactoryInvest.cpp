#include "screens/factory/FactoryInvest.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <vector>

#include "game/Payment.h"
#include "game/manager/LocationManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Factory.h"
#include "screens/factory/GroupInvestContainer.h"
#include "screens/factory/PlayerInvestContainer.h"
#include "screens/location/EconomyDisplay.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/clock/Countdown.h"
#include "system/config/ConfigManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/load/LoadingManager.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

/// In the order of their first investors.
std::vector<InvestGroup> groupsOf(const Value& investors) {
    std::vector<InvestGroup> groups;
    for (const Value& investor : investors.items()) {
        const int guildId = std::max(0, investor["guildId"].toInt());
        auto group = guildId != 0 ? std::ranges::find(groups, guildId, &InvestGroup::guildId) : groups.end();
        if (group == groups.end()) {
            group = groups.insert(group, {guildId, guildId != 0 ? 0 : investor["playerId"].toInt()});
        }
        group->amount += investor["amount"].toNumber(0);
    }
    return groups;
}

} // namespace

void FactoryInvest::setUp() {
    FactoryMarker::setUp();
    mHelpParams = {roundHalfUp(100 * (1 - ConfigManager::settings()["factory"]["investmentFactorToKeep"].toNumber(0)))};
    load("FactoryInvest.xml");
    onClick("uiBtFactoryInvest", &FactoryInvest::invest);
    onClick("uiBtPlayer", [this] { showList(false); });
    onClick("uiBtGuild", [this] { showList(true); });
}

void FactoryInvest::onReady() {
    showModel(make<Mesh3D>(LoadingManager::instance().getMeshData("mesh/vesk.3do")));
    showList(false);
    registerXEventListener(factory(), WorldEntity::DATA_UPDATE, &FactoryInvest::redraw);
    requestTerms();
}

void FactoryInvest::onDispose() {
    for (const std::string_view name : {"uiList", "uiListGuild"}) {
        if (XList* list = findList(name)) {
            list->recycleContainer();
        }
    }
    FactoryMarker::onDispose();
}

void FactoryInvest::requestTerms() {
    redraw();
    XButton& button = *findButton("uiBtFactoryInvest");
    button.setEnabled(false);
    const auto ask = [this, &button] {
        button.setEnabled(true);
        call("location/investments", {{"id", factory().id()}}, &FactoryInvest::onInvestments, {}, {}, &button);
    };
    // An investment that is on its way, as from a screen that is closed by now, raises the price.
    CopyKeeper::instance().whenSettled(Copies::LOCATIONS, {&button, ask});
}

void FactoryInvest::onInvestments(NetRequest& request) {
    const Value& answer = request.data();
    if (answer["nextInvest"].isSet()) {
        mNextInvest = answer["nextInvest"].toNumber(0);
    }
    mNextTimeBonus = answer["nextTimeBonus"].toNumber(0);
    if (answer["investors"].isSet()) {
        mInvestors = answer["investors"];
        showInvestors();
    }
    redraw();
    LocationManager::instance().addOneTimeRequest(factory());
}

void FactoryInvest::redraw() {
    const double wait = std::fmax(0, factory().waitTime());
    const double nextWait = std::fmax(0, std::floor(wait - mNextTimeBonus));
    setText("uiTxtCurrentWait", Loca::time(wait));
    setText("uiTxtNextWait", mNextInvest ? Loca::time(nextWait) : "SID_NA");
    setText("uiTxtWaitBonus", mNextInvest ? Loca::time(wait - nextWait) : "SID_NA");
    setText("uiTxtDonate", mNextInvest ? Loca::currency(*mNextInvest) : "SID_NA");
    setText("uiTxtLevel", levelText(factory().level()));
    setText("uiTxtLevelNext", levelText(factory().level() + 1));
    showProgress(findSafe("uiProgress"), Utils::fSat(factory().levelProgress()));
    showBlockTime();
}

void FactoryInvest::showInvestors() {
    const std::vector<InvestGroup> groups = groupsOf(mInvestors);
    double total = 0;
    for (const InvestGroup& group : groups) {
        total += group.amount;
    }
    const auto shareOf = [total](double amount) { return total > 0 ? amount / total : 0; };

    XList* players = findList("uiList");
    players->recycleContainer();
    for (Value investor : mInvestors.items()) {
        investor.set("share", shareOf(investor["amount"].toNumber(0)));
        players->addContainer(PlayerInvestContainer::create(this, investor));
    }
    XList* guilds = findList("uiListGuild");
    guilds->recycleContainer();
    for (const InvestGroup& group : groups) {
        guilds->addContainer(GroupInvestContainer::create(this, group, shareOf(group.amount)));
    }
    guilds->sort();
    setVisible("uiTxtEmpty", groups.empty());
    setText("uiTxtOwnInvestmentSum", Loca::currency(total));
}

void FactoryInvest::showBlockTime() {
    const bool blocked = !factory().isFinished();
    setVisible("uiInvestblock", !blocked);
    setVisible("uiInvestblocked", blocked);
    kill(mCountdown);
    if (blocked) {
        mCountdown = registerObject(make<Countdown>(factory().remainingBuildTime(), true, findText("uiTxtBlockTimer")));
        registerXEventListener(mCountdown, Countdown::TICK_FINISHED_EVENT, [this] {
            releaseXEventListeners(mCountdown);
            factory().updateData();
        });
    }
}

void FactoryInvest::showList(bool byGuild) {
    findSafe("uiTabs").findSafe("uiBtPlayer").setState(byGuild ? "unselected" : "selected");
    findSafe("uiTabs").findSafe("uiBtGuild").setState(byGuild ? "selected" : "unselected");
    setVisible("uiList", !byGuild);
    setVisible("uiListGuild", byGuild);
    setVisible("uiPlayerHeadings", !byGuild);
}

void FactoryInvest::invest(XButton& button) {
    if (!checkAccessible()) {
        return;
    }
    if (!mNextInvest) {
        requestTerms(); // They have failed to load.
        return;
    }
    mNextInvest.reset();
    redraw();
    const auto onPaid = [screen = Weak<FactoryInvest>(this), site = Weak<Factory>(&factory())](NetRequest& request) {
        TutorialManager::instance().solve(Tutorial::INVEST);
        if (screen) {
            screen->onInvestments(request);
        } else if (site) {
            LocationManager::instance().addOneTimeRequest(*site);
        }
    };
    // After a lost answer, the price has risen all the same.
    sendPayment("location/invest", {{"locationId", factory().id()}}, &button, onPaid,
                Notices::failureToast({this, &FactoryInvest::requestTerms}));
}

} // namespace quellan
