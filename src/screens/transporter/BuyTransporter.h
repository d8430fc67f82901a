#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

class Transporter;

/// The shop of transporter types, an era to a tab. It buys at a colony, or replaces a transporter.
class BuyTransporter : public VeskScreen {
public:
    explicit BuyTransporter(int colonyId, Transporter* toReplace = nullptr);
    std::string_view className() const override { return "screens.transporter::BuyTransporter"; }

    void selectPhase(int era);
    /// The latest era, up to the next one, of which the player has researched a type.
    static int bestInitialPhase();

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void unlockPhases();
    void onReplacementFinished(XEvent& event);

    int mColonyId;
    int mEra = 0;
    Weak<Transporter> mToReplace;
};

} // namespace quellan
