/*
 * Sets up four tutorials on transporters: buying one, repairing a worn one, fitting a plugin and
 * seeing to a low load. Each setUp() adds numbered steps, and the target() of a step looks at the
 * current screen to decide what to mark. The steps for repair and plugin menu test the transporter
 * whose panel is open by the same condition that the list step before them uses, so the two must
 * change together.
 */
#include "screens/tutorial/tutorials/FleetTutorials.h"

#include "game/profile/ProfileManager.h"
#include "screens/transporter/BuyTransporterContainer.h"
#include "screens/transporter/TransporterSelector.h"
#include "screens/tutorial/TutorialTargets.h"
#include "screens/tutorial/hints/HintInputs.h"
#include "screens/tutorial/steps/BaseSelectTransporterStep.h"
#include "screens/tutorial/steps/CommonSteps.h"
#include "screens/tutorial/steps/RouteStopStep.h"
#include "system/UI/XImage.h"
#include "system/UI/XList.h"
#include "system/config/ConfigManager.h"

namespace quellan {

namespace {

/// Whose detail panel is open, or null.
const Transporter* selectedTransporter() {
    // The current selector may be of another kind, and then the result is null as well.
    const auto* panel = as<TransporterSelector>(BaseSelector::currentSelector());
    return panel ? panel->transporter() : nullptr;
}

/// Marks the first offer that the player can take.
class BuyTransporterStep : public TutorialStep {
public:
    explicit BuyTransporterStep(int step) : TutorialStep(step, "uiBtBuyThisTransporter") {}

    XDisplayObject* target() override {
        // Only a visible list is searched. The button is looked up within the row of the offer, so
        // that the one marked belongs to the offer that passed both tests.
        if (const auto* list = as<XList>(visibleIn(&ui(), "uiBuyTransporterList"))) {
            for (const BuyTransporterContainer* offer : list->rows<BuyTransporterContainer>()) {
                if (offer->researched() && offer->canAfford()) {
                    return visibleIn(offer, targetName());
                }
            }
        }
        // Without a visible list or a fitting offer the lookup of the base class decides, without
        // the tests above.
        return TutorialStep::target();
    }
};

// Matches just the one transporter that wornTransporter() names, even if others are worn too. The
// choice is made again at each check, so it can move on after a repair or when the player's money
// changes.
class SelectBadConditionTransporterStep : public BaseSelectTransporterStep {
public:
    explicit SelectBadConditionTransporterStep(int step) : BaseSelectTransporterStep(step) { setOffset({-70, 0}); }

protected:
    bool checkTransporter(const Transporter& transporter) const override {
        return &transporter == TutorialBadCondition::wornTransporter();
    }
};

class SelectRepairTransporterStep : public TutorialStep {
public:
    explicit SelectRepairTransporterStep(int step) : TutorialStep(step, "uiBtMaintenance") {}

    XDisplayObject* target() override {
        const Transporter* transporter = selectedTransporter();
        // The null test has to stay: with no panel open and no worn transporter both sides would
        // be null and compare equal.
        return transporter && transporter == TutorialBadCondition::wornTransporter() ? TutorialStep::target() : nullptr;
    }
};

class SelectEmptyTransporterStep : public BaseSelectTransporterStep {
public:
    explicit SelectEmptyTransporterStep(int step) : BaseSelectTransporterStep(step) { setOffset({-60, 0}); }

protected:
    bool checkTransporter(const Transporter& transporter) const override { return transporter.hasFreeSlot(); }
};

class SelectPluginMenuTransporterStep : public TutorialStep {
public:
    explicit SelectPluginMenuTransporterStep(int step) : TutorialStep(step, "uiBtPlugin", LEFT) {}

    XDisplayObject* target() override {
        // Whichever transporter the player has opened will do, as long as it has a free slot.
        const Transporter* transporter = selectedTransporter();
        return transporter && transporter->hasFreeSlot() ? TutorialStep::target() : nullptr;
    }
};

class SelectPluginTransporterStep : public TutorialStep {
public:
    explicit SelectPluginTransporterStep(int step) : TutorialStep(step, "uiBtItem") {}

    XDisplayObject* target() override {
        // The search narrows from the item screen to its inventory, so an item button elsewhere is
        // not marked.
        return visibleIn(visibleIn(visibleIn(&ui(), "uiTransporterItemScreen"), "uiInventory"), targetName());
    }
};

/// Offered once an item is selected.
class ApplyPluginTransporterStep : public TutorialStep {
public:
    explicit ApplyPluginTransporterStep(int step) : TutorialStep(step, "uiBtUsePlugin") {}

    XDisplayObject* target() override {
        const XDisplayObject* screen = visibleIn(&ui(), "uiTransporterItemScreen");
        // The selection is read off the icon: an empty image counts as no item, even when the icon
        // itself is visible.
        const auto* icon = as<XImage>(visibleIn(visibleIn(screen, "uiSelectedItem"), "uiImgIcon"));
        return icon && !icon->image().empty() ? visibleIn(screen, targetName()) : nullptr;
    }
};

} // namespace

void TutorialBuyTransporter::setUp() {
    // The way to the home colony comes first, and the steps added here go on from 4.
    addWayToLocation(*this, ProfileManager::instance().homeColonyId());
    addStep(4, "uiBtBuyTransporter");
    addStep<BuyTransporterStep>(5);
}

const Transporter* TutorialBadCondition::wornTransporter() {
    const double warning = ConfigManager::settings()["transporter"]["conditionWarning"].toNumber();
    // A condition equal to the warning level already counts as worn.
    const auto isWorn = [&](const Transporter& transporter) { return transporter.condition() <= warning; };
    // Two passes: first a worn transporter whose repair costs no more than the player's money,
    // then any worn one. With 100 in money and worn transporters that cost 150 and 80, the second
    // is chosen; with 50 the first pass finds none and the result is the first.
    const Transporter* payable = hints::firstTransporter([&](const Transporter& transporter) {
        return isWorn(transporter) && transporter.repairCosts() <= hints::money();
    });
    return payable ? payable : hints::firstTransporter(isWorn);
}

void TutorialBadCondition::setUp() {
    addStep<OpenTransporterListStep>(1);
    addStep<SelectBadConditionTransporterStep>(2);
    addStep<SelectRepairTransporterStep>(3);
}

void TutorialApplyTransporterPlugin::setUp() {
    addStep<OpenTransporterListStep>(1);
    addStep<SelectEmptyTransporterStep>(2);
    addStep<SelectPluginMenuTransporterStep>(3);
    addStep<SelectPluginTransporterStep>(4);
    addStep<ApplyPluginTransporterStep>(5);
}

void TutorialLowTransporterLoad::setUp() {
    addStep<OpenTransporterListStep>(1);
    // The id is passed on here, so lowLoadTransporterId has to be set before setUp() runs.
    addStep<BaseSelectTransporterStep>(2, "uiBtListSchedule", TutorialTargets::instance().lowLoadTransporterId);
    addStep(3, "uiBtAcceptSchedule");
    addStep<BuyLicencesStep>(4);
}

} // namespace quellan
