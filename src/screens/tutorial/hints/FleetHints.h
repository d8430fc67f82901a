#pragma once

#include <string>

#include "game/tutorial/BaseHint.h"

namespace quellan {

// The hints about transporters and their routes.

/// A transporter is parked. The first two times, it leads to the quick send if that can work.
class HintNoShedule : public BaseHint {
public:
    explicit HintNoShedule(int prio);
    bool check() override;
    TutorialClass tutorialClass() const override;
};

/// The hangar has room for a transporter that the player can pay for.
class HintFreeSlot : public BaseHint {
public:
    explicit HintFreeSlot(int prio);
    bool check() override;
    std::string icon() const override;
};

/// It takes the icon of the worn transporter.
class HintBadCondition : public BaseHint {
public:
    explicit HintBadCondition(int prio);
    bool check() override;
};

class HintUnusedItem : public BaseHint {
public:
    explicit HintUnusedItem(int prio);
    bool check() override;
};

/// More plugin slots are empty than the inventory can fill.
class HintBuyPlugin : public BaseHint {
public:
    explicit HintBuyPlugin(int prio);
    bool check() override;
};

/// A transporter waits long at its first stop, which is noted in `TutorialTargets`.
class HintInvest : public BaseHint {
public:
    explicit HintInvest(int prio);
    bool check() override;
};

/// No route yet unloads and loads at the same stop.
class HintDeliveryChain : public BaseHint {
public:
    explicit HintDeliveryChain(int prio);
    bool check() override;
};

/// A transporter lacks licences that the player can pay for. It is noted in `TutorialTargets`.
class HintLowLoad : public BaseHint {
public:
    explicit HintLowLoad(int prio);
    bool check() override;
};

class HintSaveMonyForTransporter : public BaseHint {
public:
    explicit HintSaveMonyForTransporter(int prio);
    bool check() override;
};

} // namespace quellan
