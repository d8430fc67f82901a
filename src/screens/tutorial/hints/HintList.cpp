/*
 * Creates every hint once and fixes its priority, the number passed to its constructor.
 * `HintList::list()` then hands out the hints in the order written here.
 */
#include "screens/tutorial/hints/HintList.h"

#include "screens/tutorial/hints/AccountHints.h"
#include "screens/tutorial/hints/FleetHints.h"
#include "screens/tutorial/hints/HabitatHints.h"

namespace quellan {

using namespace hints;

// Nothing sorts the list afterwards, though `list()` promises rising priority, so a new hint must
// be inserted at the place that fits its number. Equal numbers are allowed, as with the three
// hints at 11, which simply keep their written order.
void HintList::setUp() {
    mList = {
        make<HintWelcome>(1),
        make<HintColonyTickInfo>(2),
        make<HintSettlerAccountWarning>(3),
        make<HintNoShedule>(4),
        make<HintFreeSlot>(5),
        make<HintBadCondition>(6),
        make<HintUpgradeHangar>(11),
        make<HintCollectProduction>(11),
        make<HintAvailableResearchPoints>(11),
        make<HintUnusedItem>(12),
        make<HintFreeLottery>(13),
        make<HintUpgradeComCenter>(13),
        make<HintInvest>(14),
        make<HintBuyPlugin>(15),
        make<HintMoneyLimit>(15),
        make<HintChangeProductionIntervall>(16),
        make<HintUseMap>(17),
        make<HintRanking>(19),
        make<HintBuildYard>(20),
        make<HintBuildRefinery>(21),
        make<HintRegister>(22),
        make<HintDeliveryChain>(23),
        make<HintFreeSettlerAccount>(90),
        make<HintUpgradeBank>(91),
        make<HintHelp>(92),
        make<HintConnectRandomLocation>(94),
        make<HintRegisterFB>(100),
        make<HintStarterPackage>(101),
        make<HintLowLoad>(102),
        make<HintSaveMonyForTransporter>(103),
        make<HintSaveMonyForHangar>(104),
        make<HintBuildSomething>(105),
        make<HintBuildingReadyIn>(106),
    };
}

} // namespace quellan
