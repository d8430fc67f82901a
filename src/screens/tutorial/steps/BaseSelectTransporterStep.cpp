/*
 * Finds the row of a suitable transporter, centers it and remembers its id for `transporterId()`;
 * without one, the ordinary target is used.
 */
#include "screens/tutorial/steps/BaseSelectTransporterStep.h"

#include "game/world/entities/Transporter.h"
#include "screens/transporter/TransporterContainer.h"
#include "system/UI/XList.h"

namespace quellan {

XDisplayObject* BaseSelectTransporterStep::target() {
    if (const XList* list = ui().findList("uiListTransporter")) {
        for (TransporterContainer* row : list->rows<TransporterContainer>()) {
            if (const Transporter* transporter = row->transporter(); transporter && checkTransporter(*transporter)) {
                row->center();
                // Stays set when a later search finds nothing.
                mFoundId = transporter->id();
                return targetName().empty() ? row : visibleIn(row, targetName());
            }
        }
    }
    return TutorialStep::target();
}

// With the default id of -1, a subclass is expected to override this with a test of its own.
bool BaseSelectTransporterStep::checkTransporter(const Transporter& transporter) const {
    return transporter.id() == mWantedId;
}

} // namespace quellan
