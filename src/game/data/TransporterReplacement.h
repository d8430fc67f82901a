#pragma once

#include <string>
#include <vector>

#include "game/schedule/ScheduleEntry.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class Transporter;

/// Sells a transporter and buys another type in its place, which takes over its name, boost, plugin and route. It
/// belongs to no screen, so nothing that the player closes meanwhile can leave the old one sold and no new one bought.
class TransporterReplacement : public XEventDispatcher, public Singleton<TransporterReplacement> {
public:
    /// The data says whether a new transporter has been bought. The old one may have been kept.
    static constexpr EventType FINISHED_EVENT = "TransporterReplacement::finished";

    /// Does nothing while another replacement runs. The purchase is made at the connected colony that is nearest to
    /// the start of the route, or else at the given one.
    void start(Transporter& old, int newType, int colonyId);
    bool running() const { return mRunning; }

private:
    /// What the new transporter takes over.
    struct Legacy {
        std::string customName;
        bool boost = false;
        int itemId = 0;
        Value stops;
    };

    void onBought(Transporter& bought);
    void finish();

    bool mRunning = false;
    bool mHasBought = false;
    int mType = 0;
    int mColonyId = 0;
    Legacy mLegacy;
};

} // namespace quellan
