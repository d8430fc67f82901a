#pragma once

#include <exception>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "system/app/ClientLogType.h"
#include "system/basic/UncaughtErrors.h"
#include "system/clock/IClockObject.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class BaseApp;
class GameMode;
class StageEvent;
struct GameModeChangeEvent;

/// How the lower layers find the application object; see `BaseApp::current`.
class RunningApp {
public:
    virtual ~RunningApp() = default;
    virtual BaseApp* app() { return nullptr; }
};

/// The client's shell inside the platform: the frame rate, the background, full screen, the report of uncaught errors,
/// the draw of each frame and the exit.
class BaseApp : public XEventDispatcher, public IClockObject, public RunningApp, public UncaughtErrors {
public:
    // None of them carries data.
    static constexpr EventType FULLSCREEN_CHANGE = "fullscreenChangeEvent";
    static constexpr EventType FULLSCREEN_CHANGE_ACCEPTED = "fullscreenChangeAcceptedEvent";
    static constexpr EventType ACTIVATE = "appActivate";
    static constexpr EventType DEACTIVATE = "appDeactivate";

    /// The application object, for the layers that cannot see `AppManager`. Where none was made, a plain one.
    static BaseApp& current();

    /// Sends a record to the built-in game server, whichever one the player is on.
    static void logData(ClientLogType type, Value record);

    static std::string version();
    static std::string name();
    static std::string id();
    /// The version as one number: "1.7.0" gives 1007000.
    static int androidVersion();

    /// Sets the frame rate and begins to report uncaught errors.
    virtual void init();
    /// Joins the clock and starts the input. The boot mode calls it.
    void initSystem();
    void update() override;

    /// Those of the platform's runtime; known after `initSystem`.
    int majorVersion() const { return mPlayerMajorVersion; }
    int minorVersion() const { return mPlayerMinorVersion; }
    int buildNumber() const { return mPlayerBuildNumber; }

    int maxFrames() const;
    /// False while the window is minimised or hidden.
    bool active() const { return mActive; }
    /// Holds for as long as the application is active, and again whenever it comes back.
    void setKeepAwake(bool keepAwake);
    /// Hides a phone's system bars, where the device can.
    static void enterImmersiveMode();

    bool isFullScreen() const { return mFullScreen; }
    /// Interactive full screen keeps the keyboard.
    void startFullScreen(bool interactive = true);
    void stopFullScreen();
    void toggleFullScreen();

    /// Ends the application after this frame, unless a listener of the stage's `EXITING` prevents it.
    void exit();
    /// Ends the player's session, and then the application if asked to.
    virtual void logOff(bool thenExit = true);

protected:
    void onDispose() override;

    /// Called on every switch, leaving first. The mode may be null.
    virtual void onLeaveGameMode(GameMode*) {}
    virtual void onEnterGameMode(GameMode*) {}
    /// Goes into the report of an uncaught error.
    virtual int playerId() { return 0; }

private:
    BaseApp* app() override { return this; }
    void onUncaughtError(const std::exception& error) override;
    void parseRuntimeVersion(std::string_view text);
    void onGameModeChange(GameModeChangeEvent& event);
    void onActivate();
    void onDeactivate();
    void onFullScreen(StageEvent& event);

    Hook<RunningApp> mRunningHook{*this};
    std::optional<Hook<UncaughtErrors>> mErrorHook;
    /// The messages of the errors that were reported lately.
    std::set<std::string> mRecentErrors;
    int mPlayerMajorVersion = 0;
    int mPlayerMinorVersion = 0;
    int mPlayerBuildNumber = 0;
    bool mFullScreen = false;
    bool mKeepAwake = false;
    bool mActive = true;
};

} // namespace quellan
