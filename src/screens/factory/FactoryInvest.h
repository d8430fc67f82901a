#pragma once

#include <optional>
#include <string_view>

#include "screens/factory/FactoryMarker.h"

namespace quellan {

class Countdown;

/// Invests in a built factory, which shortens the player's own wait there, and lists the investors by player and by
/// guild. The server fixes the amount. A new factory takes no investments for a while.
class FactoryInvest : public FactoryMarker {
public:
    using FactoryMarker::FactoryMarker;
    std::string_view className() const override { return "screens.factory::FactoryInvest"; }

protected:
    void setUp() override;
    void onDispose() override;
    void onReady() override;

private:
    void requestTerms();
    void onInvestments(NetRequest& request);
    void redraw();
    void showInvestors();
    void showBlockTime();
    void showList(bool byGuild);
    void invest(XButton& button);

    /// Unknown until the server has named it, and again from each investment until its answer.
    std::optional<double> mNextInvest;
    double mNextTimeBonus = 0; ///< seconds
    Value mInvestors;
    Ref<Countdown> mCountdown;
};

} // namespace quellan
