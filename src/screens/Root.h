#pragma once

#include <string_view>

#include "game/Notices.h"
#include "support/Hook.h"
#include "system/UI/XScreen.h"
#include "system/basic/Singleton.h"

namespace quellan {

class KeyEvent;

/// The one screen that stands from start-up to exit. It holds the layers into which all other screens go, the vignette,
/// the system bar and the toast, and shows the models' notices.
class Root : public XScreen, public Singleton<Root>, private NoticeDisplay {
public:
    /// The device's back key was pressed; the data is {"source": "system"}.
    static constexpr EventType MENU_BUTTON_EVENT = "overlayMenubutton";
    static constexpr int ON_TOP = -1;

    // These return what they are given, which may be null. Before the layout has loaded they place nothing.

    template <class Screen>
    static Screen* addScreen(const Ref<Screen>& screen, int index = ON_TOP) {
        addToLayer(&Root::mScreens, screen.get(), index);
        return screen;
    }
    /// Below the overlay: for the full-screen views of habitat and research.
    template <class Screen>
    static Screen* addBackScreen(const Ref<Screen>& screen, int index = ON_TOP) {
        addToLayer(&Root::mBackScreens, screen.get(), index);
        return screen;
    }
    /// Above all screens.
    template <class Element>
    static Element* addTutorial(const Ref<Element>& element) {
        addToLayer(&Root::mTutorials, element.get(), ON_TOP);
        return element;
    }

    std::string_view className() const override { return "screens::Root"; }

    /// Shows the loading screen.
    void startflow();
    /// The options and support buttons.
    void enableButtons();
    void disableButtons();
    /// Disposes everything on the screens layer.
    void removeScreens();

    void update() override;

protected:
    void setUp() override;
    void onLoadComplete() override;
    void onInAnimationComplete() override;

private:
    static void addToLayer(Weak<XDisplayObject> Root::*layer, XDisplayObject* element, int index);

    void showToast(std::string_view text, std::string_view icon, std::string_view sound) override;
    void showOkPopUp(std::string_view title, std::string_view text, std::string_view icon, Callback<> onOk) override;
    void showPremiumPopUp(MTX kind, int amount, Callback<> onConfirmed) override;

    void onKeyDown(KeyEvent& event);
    void onGameModeChange();
    void onDamagedScreen();

    // RootSystemBar.cpp
    void buildSystemBar();
    void setMenuButtonsEnabled(bool enabled);
    void setFolded(bool folded);
    void onPress();
    void toggleOverlay();
    void toggleSound();
    void updateSoundButton();
    void askToLogOff();
    void onLogOffAnswer(int result);

    /// A screen without which there is no way into the game.
    bool mDamaged = false;
    Weak<XDisplayObject> mOverlay;
    /// All that floats over the map: it shows together with the overlay, and only while the map is in front.
    Weak<XDisplayObject> mMapLayer;
    Weak<XDisplayObject> mScreens;
    Weak<XDisplayObject> mBackScreens;
    Weak<XDisplayObject> mTutorials;
    Weak<XDisplayObject> mSystemBar;
    Weak<XScreen> mLogOffQuestion;
    Hook<NoticeDisplay> mNoticeHook{*this};
};

} // namespace quellan
