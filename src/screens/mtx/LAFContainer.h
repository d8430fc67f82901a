#pragma once

#include <cstdint>
#include <optional>

#include "system/UI/XContainer.h"

namespace quellan {

struct LotteryPrize;

/// One box of the lottery. It is played once, for a ticket or else for premium currency, and then shows its prize.
class LAFContainer : public XContainer {
public:
    static constexpr int NUM_TYPES = 14;

    /// The type, from 1, chooses the picture.
    LAFContainer(XLibrary* context, int type) : XContainer(context, templateLayout("tContainer")), mType(type) {}

    int type() const { return mType; }

    /// Asks first where it costs something. The button is disabled while the play runs.
    void open(XButton* button = nullptr);

    void update() override;

protected:
    void setUp() override;

private:
    static constexpr int OPENED = -1;

    bool playable() const { return mType != OPENED && !mPlay; }
    void showPrice();
    void play(int price, XButton* button);
    void reveal(const std::optional<LotteryPrize>& prize);
    void showPrize(const LotteryPrize& prize);
    void animateReveal(double seconds);

    int mType;
    int mPrice = 0;
    Weak<NetRequest> mPlay;
    std::optional<std::int64_t> mAnimationStart; ///< while the reveal runs
};

} // namespace quellan
