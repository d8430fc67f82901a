// The root screen's layers and system bar, and the toast.

#include <gtest/gtest.h>

#include <string_view>

#include "game/profile/ProfileManager.h"
#include "harness/EventCounter.h"
#include "harness/LayoutCheck.h"
#include "harness/RawInput.h"
#include "harness/screens/ScreenTest.h"
#include "platform/window/Keys.h"
#include "screens/PopUp.h"
#include "screens/ShortInfo.h"
#include "screens/VeskScreen.h"
#include "system/app/BaseApp.h"
#include "system/hardware/Device.h"
#include "system/locale/Loca.h"
#include "system/sound/SoundController.h"
#include "system/sound/SoundManager.h"

namespace quellan::test {
namespace {

// Stands in for the application and only counts the calls, so logging off can be observed without
// ending anything.
class CountingApp : public BaseApp {
public:
    void logOff(bool) override { ++logOffs; }

    int logOffs = 0;
};

class FullScreen : public VeskScreen {
public:
    std::string_view className() const override { return "test::FullScreen"; }

protected:
    // The layout named here must have been registered by the test before a screen of this type is
    // opened. Loading takes time, so the screen can be closed before its layout arrives.
    void setUp() override {
        VeskScreen::setUp();
        load("Full.xml");
    }
};

class RootTest : public ScreenTest {
protected:
    // Expects a folded bar, because the toggle would otherwise fold it and hide the button.
    // Choosing a button folds the bar again, so calls can follow one another.
    void choose(const char* button) {
        tap("uiBtToggleSysMenu");
        settle();
        tap(button);
        settle();
    }
};

TEST_F(RootTest, ScreensGoIntoTheirLayersAtTheirIndex) {
    const XDisplayObject* upper = Root::addScreen(make<XDisplayObject>());
    XDisplayObject* lower = Root::addScreen(make<XDisplayObject>(), 0);
    const XDisplayObject* back = Root::addBackScreen(make<XDisplayObject>());
    // A null screen is passed through as null and adds nothing.
    EXPECT_EQ(Root::addScreen(Ref<PopUp>()), nullptr);
    EXPECT_EQ(element("uiScreens").getChildIndex(lower), 0);
    EXPECT_EQ(Root::addTutorial(make<XDisplayObject>())->parent()->name(), "uiTutorial");

    // Empties the screen layer only; what was put into the back layer stays valid.
    Root::instance().removeScreens();
    EXPECT_FALSE(upper->valid() || lower->valid());
    EXPECT_TRUE(back->valid());
}

TEST_F(RootTest, TheSystemBarUnfoldsAndOffersWhatTheGameAllowsSoFar) {
    EXPECT_FALSE(shown("uiBtOptions") || shown("uiBtWelcome"));
    tap("uiBtToggleSysMenu");
    settle();
    // The buttons are there once the bar unfolds, but stay disabled until enableButtons() is
    // called.
    for (const char* button : {"uiBtOptions", "uiBtSupport", "uiBtOverlay", "uiBtLogoutButton", "uiBtFullscreen"}) {
        EXPECT_FALSE(element(button).enabled()) << button;
    }

    Root::instance().enableButtons();
    modes.showMap();
    frame();
    EXPECT_TRUE(element("uiBtOptions").enabled() && element("uiBtSupport").enabled() && shown("uiBtWelcome"));
    EXPECT_TRUE(layoutIsSound(*this));
    ShortInfo::info("Your transporter is on its way to Port Amber.");
    frames(2);
    savePng("root-unfolded");

    // The bar is still unfolded here, so the button is tapped directly. The next use goes through
    // choose(), as the bar has folded in the meantime.
    tap("uiBtOverlay");
    settle();
    EXPECT_FALSE(shown("uiGameoverlay") || shown("uiMapUI") || shown("uiBtOverlay"));
    choose("uiBtOverlay");
    EXPECT_TRUE(shown("uiGameoverlay") && shown("uiMapUI"));
    // Another mode keeps the overlay but takes away the part that belongs to the map.
    modes.showHabitat(7);
    frame();
    EXPECT_TRUE(shown("uiGameoverlay") && !shown("uiMapUI"));
}

TEST_F(RootTest, APressElsewhereFoldsTheSystemBar) {
    tap("uiBtToggleSysMenu");
    settle();
    EXPECT_TRUE(shown("uiBtLogoutButton"));
    tapAt({300, 900});
    settle();
    EXPECT_FALSE(shown("uiBtLogoutButton"));
}

TEST_F(RootTest, TheSoundButtonSwitchesBothVolumesAndTheirSettings) {
    const ProfileManager& profile = ProfileManager::instance();
    SoundManager& sound = SoundManager::instance();
    // Only the music is audible at first. That counts as sound being on, so the first press
    // silences both groups, and the second sets both to 70 percent instead of restoring 0 and 30.
    sound.setSoundVolume(0, "default");
    sound.setSoundVolume(0.3, "music");
    for (const int percent : {0, 70}) {
        choose("uiBtSound");
        for (const char* group : {"default", "music"}) {
            EXPECT_DOUBLE_EQ(sound.getSoundVolume(group), percent / 100.0);
        }
        // The fallback of -1 tells a setting that was never saved from a saved 0.
        EXPECT_EQ(profile.getLocalSetting("MUSIC_VOLUME").toInt(-1), percent);
        // The picture shows what the next press does: at 0 it is the one for switching on.
        EXPECT_EQ(root().find("uiBtSound")->getAttribValue(Attrib::Image).toText(),
                  percent == 0 ? "ui_soundonlist" : "ui_soundofflist");
    }
}

TEST_F(RootTest, OnlyAGuestIsWarnedBeforeLoggingOff) {
    const Ref<CountingApp> app = make<CountingApp>();
    // The button starts disabled, as the game has not yet allowed it.
    root().setEnabled("uiBtLogoutButton", true);
    choose("uiBtLogoutButton");
    tap("uiBtClose");
    settle();
    // Closing the question counts as a refusal; only the button tapped further down confirms it.
    EXPECT_EQ(app->logOffs, 0);
    choose("uiBtLogoutButton");
    tap("uiBtA");
    settle();
    EXPECT_EQ(app->logOffs, 1);

    ProfileManager::instance().setRegistered(true);
    // A registered player gets no question, so the count rises at once.
    choose("uiBtLogoutButton");
    EXPECT_EQ(app->logOffs, 2);
}

TEST_F(RootTest, ASecondTapFindsTheQuestionOfTheFirst) {
    root().setEnabled("uiBtLogoutButton", true);
    // Tries gaps of 0 to 5 frames, since the second press may land before, while or after the
    // question appears.
    for (int framesBetween = 0; framesBetween < 6; ++framesBetween) {
        SCOPED_TRACE(framesBetween);
        if (!shown("uiBtLogoutButton")) {
            tap("uiBtToggleSysMenu");
            settle();
        }
        // Worked out before the first press and in screen units, as raw clicks need. Both presses
        // then hit the same point, whatever lies there by then.
        const Rectangle button = XUIManager::instance().scaleRectangleToScreen(drawnBox(element("uiBtLogoutButton")));
        input::click(button.centre());
        frames(framesBetween);
        input::click(button.centre());
        settle();
        EXPECT_TRUE(showsText(Loca::translate("SID_UNREGISTERED_LOGOFF_MESSAGE")));
        tap("uiBtClose");
        settle();
        // Closing once must be enough. Had the two presses opened two questions, one would still
        // be visible.
        EXPECT_FALSE(showsText(Loca::translate("SID_UNREGISTERED_LOGOFF_MESSAGE")));
    }
}

TEST_F(RootTest, TheDeviceKeysSwitchTheSoundAndAskForTheMenu) {
    // Has to listen before the keys are pressed. Only one of the two may ask for the menu.
    const EventCounter menu(Root::instance(), Root::MENU_BUTTON_EVENT);
    key(platform::keys::MENU);
    key(platform::keys::BACK);
    EXPECT_EQ(SoundController::instance().getState(), SoundController::STATE_SOUND);
    EXPECT_EQ(menu.count(), 1);
}

TEST_F(RootTest, AToastFitsItsMessageAndEachMessageGetsItsFullTime) {
    Notices::toast("SID_OK");
    EXPECT_EQ(toast(), "OK");
    const XDisplayObject& box = *ShortInfo::instance().find("uiContainer");
    EXPECT_EQ(box.height(), 70);
    run(1500);

    // Arrives while the first toast is still showing. At 1900 after it, 3400 have passed since the
    // first, and the next step shows that a toast is half faded at that age. Full opacity
    // therefore means the clock was restarted.
    Notices::toast("A long message, which has to be broken because it does not fit into a thousand units.\nAnd more.");
    run(1900);
    EXPECT_EQ(box.alpha(), 1);
    EXPECT_GT(box.height(), 110);
    EXPECT_TRUE(layoutIsSound(*this));
    savePng("toast-long");
    run(1500);
    EXPECT_NEAR(box.alpha(), 0.5, 0.1);
    run(1700);
    EXPECT_EQ(toast(), "");
}

TEST_F(RootTest, OnAPhoneTheBarIsLargerAndAFullScreenHidesIt) {
    // The density must be set before Device::init(), and the root built again afterwards, so that
    // the bar is laid out for the phone.
    gpu().window().device().screenDpi = 440;
    Device::init();
    Root::instance().dispose();
    showRoot();
    tap("uiBtToggleSysMenu");
    settle();
    EXPECT_EQ(root().find("uiBtFullscreen"), nullptr);
    EXPECT_TRUE(layoutIsSound(*this));
    savePng("root-phone");

    addLayoutFile("Full.xml", "<data><library/><screen template='tWindow,tFullscreen'/></data>");
    const Ref<FullScreen> screen = open<FullScreen>();
    EXPECT_FALSE(shown("uiSystemBar") || shown("uiGameoverlay"));
    EXPECT_GT(screen->scale(), 1.2);
    tap("uiBtClose");
    // Checked right after the tap, without waiting for the screen to go.
    EXPECT_TRUE(shown("uiSystemBar") && shown("uiGameoverlay"));

    open<FullScreen>()->dispose();
    EXPECT_TRUE(shown("uiSystemBar") && shown("uiGameoverlay")) << "disposed without a close";

    // Queued before the screen is added, so the close overtakes its loading. The Ref below keeps
    // the object alive for asking whether it is still valid.
    Root::instance().addDelay(0, [] { VeskScreen::closeScreens(); }); // Right before the layout arrives.
    const Ref<FullScreen> overtaken = Root::addScreen(make<FullScreen>());
    waitFor([&] { return !overtaken->valid(); });
    EXPECT_TRUE(shown("uiSystemBar") && shown("uiGameoverlay")) << "closed while it loaded";
}

} // namespace
} // namespace quellan::test
