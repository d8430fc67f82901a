#pragma once

#include "enums/GoodType.h"
#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

/// Sends a parked transporter for one of the home colony's goods, by the quick send.
class TutorialMiniSchedule : public TutorialFor<Tutorial::MINI_SCHEDULE> {
public:
    /// A working factory within reach makes the good, and the player has licences for it.
    static bool canSend(GoodType good);

protected:
    void setUp() override;
};

} // namespace quellan
