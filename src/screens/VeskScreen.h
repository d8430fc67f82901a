#pragma once

#include <vector>

#include "enums/GoodGroupType.h"
#include "screens/GameModes.h"
#include "system/UI/XScreen.h"
#include "system/math/Base3D.h"

namespace quellan {

/// How a screen gets on with the others: `VeskScreen({.closeScreens = false})`.
struct ScreenTraits {
    bool singleton = true;    ///< replaces an open screen of its class
    bool closeable = true;    ///< is closed by `closeScreens`
    bool closeScreens = true; ///< calls `closeScreens` when it opens
};

/// The base of the game's screens (docs/writing-a-screen.md). Opening one closes those opened before it; a request that
/// fails shows a toast; "uiBtHelp" opens the text "SID_HELP_" + the class name in upper case.
class VeskScreen : public XScreen {
public:
    /// For blocks, markers and panels that neither close other screens nor are closed by them.
    static constexpr ScreenTraits INDEPENDENT{.singleton = false, .closeable = false, .closeScreens = false};

    explicit VeskScreen(ScreenTraits traits = {});

    /// Closes every closeable screen, the newest first.
    static void closeScreens();
    static void onFailDefault(NetRequest& request);
    /// Shows the group's icon. Like `setMTXButton`, it does nothing without an element.
    static void setGoodGroup(XImage* image, GoodGroupType group);
    /// Writes a price in premium currency into the button's "uiMTXAmount".
    static void setMTXButton(XButton* button, double costs = 0);

    void update() override;
    void close() override;

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;
    RequestCallback defaultFailureCallback() override;

    void setCloseable(bool closeable);

    std::vector<Value> mHelpParams; ///< for the placeholders of the help text
    bool mResetView = true;         ///< when cleared, the camera keeps the heading to which a full screen turned it

private:
    void openHelp(const XButton& button);
    void showHud(bool shown);
    Base3D* cameraTarget() const { return gameModes().cameraTarget(mView); }

    ScreenTraits mTraits;
    bool mFullscreen = false; ///< from the layout's data
    GameView mView = GameView::NONE;
    Base3D mInitialCameraTarget; ///< whose heading the camera gets back when this screen, a full-screen one, closes
};

} // namespace quellan
