#pragma once

#include <string>

#include "game/tutorial/BaseHint.h"
#include "screens/tutorial/tutorials/FleetTutorials.h"
#include "screens/tutorial/tutorials/MapTutorials.h"
#include "screens/tutorial/tutorials/ShopTutorials.h"
#include "screens/tutorial/tutorials/TutorialDeliveryChain.h"

namespace quellan::hints {

// The hints about transporters and their routes.

/// A transporter is parked. The first two times, it leads to the quick send if that can work.
class HintNoShedule : public BaseHint {
public:
    explicit HintNoShedule(int prio)
        : BaseHint(Tutorial::TRANSPORTER_WIDTHOUT_SHEDULE, prio, HINT_ESSENTIAL, nullptr, "bt_round_transporter_wait") {
    }

    bool check() override;
    TutorialClass tutorialClass() const override;
    Tutorial rewardId() const override { return leadsToQuickSend() ? Tutorial::MINI_SCHEDULE : id(); }

private:
    static bool leadsToQuickSend();
};

/// The hangar has room for a transporter that the player can pay for.
class HintFreeSlot : public BaseHint {
public:
    explicit HintFreeSlot(int prio)
        : BaseHint(Tutorial::FREE_TRANSPORTER_SLOT, prio, HINT_ESSENTIAL, tutorialOf<TutorialBuyTransporter>) {}

    bool check() override;
    std::string icon() const override;
};

/// It takes the icon of the worn transporter.
class HintBadCondition : public BaseHint {
public:
    explicit HintBadCondition(int prio)
        : BaseHint(Tutorial::BAD_CONDITION, prio, HINT_ESSENTIAL, tutorialOf<TutorialBadCondition>,
                   "TransporterIcon001") {}

    bool check() override;
};

class HintUnusedItem : public BaseHint {
public:
    explicit HintUnusedItem(int prio)
        : BaseHint(Tutorial::UNUSED_TRANSPORTER_ITEM, prio, HINT_NORMAL, tutorialOf<TutorialApplyTransporterPlugin>,
                   "nice_plugin") {}

    bool check() override;
};

/// More plugin slots are empty than the inventory can fill.
class HintBuyPlugin : public BaseHint {
public:
    explicit HintBuyPlugin(int prio)
        : BaseHint(Tutorial::BUY_PLUGIN, prio, HINT_NORMAL, tutorialOf<TutorialBuyPlugin>, "nice_plugin") {}

    bool check() override;
};

/// A transporter waits long at its first stop, which is noted in `TutorialTargets`.
class HintInvest : public BaseHint {
public:
    explicit HintInvest(int prio)
        : BaseHint(Tutorial::INVEST, prio, HINT_NORMAL, tutorialOf<TutorialInvest>, "nice_money") {}

    bool check() override;
};

/// No route yet unloads and loads at the same stop.
class HintDeliveryChain : public BaseHint {
public:
    explicit HintDeliveryChain(int prio)
        : BaseHint(Tutorial::DELIVERY_CHAIN, prio, HINT_NORMAL, tutorialOf<TutorialDeliveryChain>,
                   "bt_round_transporter_wait") {}

    bool check() override;
};

/// A transporter lacks licences that the player can pay for. It is noted in `TutorialTargets`.
class HintLowLoad : public BaseHint {
public:
    explicit HintLowLoad(int prio)
        : BaseHint(Tutorial::LOW_TRANSPORTER_LOAD, prio, HINT_NORMAL, tutorialOf<TutorialLowTransporterLoad>,
                   "bt_round_weight") {}

    bool check() override;
};

class HintSaveMonyForTransporter : public BaseHint {
public:
    explicit HintSaveMonyForTransporter(int prio)
        : BaseHint(Tutorial::SAVE_MONEY_FOR_TRANSPORTER, prio, HINT_LOW, nullptr, "nice_money") {}

    bool check() override;
};

} // namespace quellan::hints
