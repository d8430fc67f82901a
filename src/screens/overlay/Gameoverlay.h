#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "screens/VeskScreen.h"
#include "system/basic/Singleton.h"
#include "system/clock/ClockManager.h"

namespace quellan {

class Countdown;
class LeftBlock;
class RightBlock;
struct ResourceEvent;

/// The head-up display over every 3D mode: the counters, the dock, the compass, the ticker, and the blocks at the
/// edges. It is never closed; other screens open above it.
class Gameoverlay : public VeskScreen, public ITickObject, public Singleton<Gameoverlay> {
public:
    /// Shows the text in the ticker, at once or when the layout has loaded. An empty text clears it.
    static void setSystemMessage(std::string_view text);
    /// Tints the element golden while the endgame runs, and restores it afterwards.
    static void setEndgameColor(XDisplayObject* element);

    Gameoverlay() : VeskScreen({.closeable = false, .closeScreens = false}) {}

    std::string_view className() const override { return "screens.overlay::Gameoverlay"; }

    /// Null until the layout has loaded.
    LeftBlock* leftBlock() const;
    /// What the fleet's list and its tabs take at the right edge.
    static constexpr double RIGHT_SIDE = 640;
    /// What the left block takes at its edge, with its tabs and the era's card. Without an overlay that is nothing.
    static double leftSide();
    RightBlock* rightBlock() const;

    void updateEndgameDisplay();

    void updateMoneyDisplay();
    /// The lottery's counter.
    void updateContainerDisplay();
    /// The time left on the plus account.
    void updateAccount();

    void update() override;
    void tick() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void addBlocks();
    void welcomeBack();
    void onResize();
    void onGameModeChange();
    void showControlsOf(GameView view);
    void turnCompass();
    void resetView();
    void showSystemMessage();

    // GameoverlayCounters.cpp
    void startCounters();
    void updateMoneyColor();
    void updateReasearchDisplay();
    void updateHabitatDisplay();
    void onResourceChange(ResourceEvent& event);
    void onBonusChange();
    void onCountDownTick();
    void onCountDownFinished();
    void onWebsocketCollectByOtherPlayer(XEvent& event);
    void onChatUpdate(XEvent& event);

    Weak<LeftBlock> mLeftBlock;
    Weak<RightBlock> mRightBlock;
    Weak<XDisplayObject> mCompass;
    GameView mControls = GameView::NONE; ///< whose controls are shown
    std::string mSystemMessage;
    bool mEnded = false; ///< the end-of-round screen has been opened

    Weak<XText> mMoneyText;
    std::uint32_t mMoneyColor = 0;
    Ref<Countdown> mPlusCountdown;
};

} // namespace quellan
