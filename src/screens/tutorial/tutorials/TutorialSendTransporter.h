#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

class Transporter;

/// Gives a parked transporter the best route that the player can pay the licences for, in the route editor.
class TutorialSendTransporter : public TutorialFor<Tutorial::TRANSPORTER_WIDTHOUT_SHEDULE> {
public:
    void check() override;

protected:
    void setUp() override;
    void onNewStep(int step) override;
    /// The player is choosing a route from a list, which the guide would cover.
    bool isWaiting() const override;

private:
    void planFor(const Transporter* transporter);

    int mTransporterId = 0;
};

} // namespace quellan
