#pragma once

#include <string>
#include <utility>

#include "screens/tutorial/TutorialStep.h"

namespace quellan {

class Transporter;

/// Scrolls the fleet's list to the first transporter that suits, and marks an element of its row, or without a target
/// name the row itself.
class BaseSelectTransporterStep : public TutorialStep {
public:
    explicit BaseSelectTransporterStep(int step, std::string targetName = {}, int transporterId = -1)
        : TutorialStep(step, std::move(targetName)), mWantedId(transporterId) {}

    XDisplayObject* target() override;
    /// Of the row that was found last; 0 before.
    int transporterId() const { return mFoundId; }

protected:
    virtual bool checkTransporter(const Transporter& transporter) const;

private:
    int mWantedId;
    int mFoundId = 0;
};

} // namespace quellan
