/*
 * Runs the client's life on top of shared singletons, chiefly `Stage` for the window and `Globals`
 * for settings. The constructor attaches the window, then the caller picks `start` or
 * `yieldToRunningClient`, and `run` repeats `frame` until the stage is asked to exit. Both ways in
 * copy the launch parameters into `Globals` first, since later steps read their settings from
 * there.
 */
#include "app/Main.h"

#include <chrono>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/AppManager.h"
#include "platform/window/FramePacer.h"
#include "system/app/Stage.h"
#include "system/app/SystemMessage.h"
#include "system/browsergame/PlayerManager.h"
#include "system/clock/ClockManager.h"
#include "system/config/Deployment.h"
#include "system/debug/Console.h"
#include "system/hardware/Device.h"
#include "system/locale/Loca.h"
#include "system/locale/LocalisationManager.h"
#include "system/network/Network.h"
#include "system/network/SecurityManager.h"
#include "system/network/ServerManager.h"
#include "system/social/TinyFB.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

constexpr std::string_view BUILD_LABEL = "Local";

constexpr std::pair<std::string_view, double> LIGHTING[] = {
    {"ambient", 0.2}, {"diffuse", 0.9}, {"specular", 0}, {"shininess", 5}, {"texScale1", 0.5}, {"texScale2", 1.5},
};

void setServerAddresses(const Globals& globals) {
    ServerManager& servers = ServerManager::instance();
    // A launch parameter wins over the deployment's address. The game server's address below has
    // no such override.
    servers.setMasterServerUrl(globals.getValue("masterUrl", deployment().masterUrl).toText());
    servers.setUserServerURL(globals.getValue("accountUrl", deployment().accountUrl).toText());
    servers.setGameServerURL(deployment().gameUrl);
}

void setIdentifiers(Globals& globals) {
    // The id depends on the master server's address, so `setServerAddresses` must have run.
    const std::string& socialAppId = deployment().socialAppIdFor(ServerManager::instance().masterServerUrl());
    globals.setValue("GoogleAnalyticsTrackingID", deployment().webAnalyticsTrackingId);
    globals.setValue("FacebookAppID", socialAppId);
    ServerManager::instance().setVersion(AppManager::version());
    TinyFB::instance().init(socialAppId);
}

void setParameters(Globals& globals, const LaunchParameters& parameters) {
    for (const auto& [name, value] : parameters) {
        globals.setValue(name, value);
    }
}

void chooseLanguage(const Globals& globals) {
    const std::string wanted = globals.getValue("lang").toText();
    const std::vector<std::string>& preferred = Stage::instance().window().device().languages;
    // An explicit `lang` is taken as it is; only without one do the device's preferred languages
    // decide.
    LocalisationManager::setLanguage(wanted.empty() ? LocalisationManager::getDefaultLanguage(preferred) : wanted);
}

// A steady clock does not jump when the system time is changed. Its starting point is arbitrary,
// so only differences between two readings mean anything.
double steadyMilliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// Gives the player time to read the system message, and then ends the client.
class LastWords final : public BaseObject, public Singleton<LastWords> {
protected:
    void setUp() override {
        constexpr double READING_TIME_MS = 10'000;
        BaseObject::setUp();
        const auto end = [] { Stage::instance().requestExit(); };
        addDelay(READING_TIME_MS, end);
        // Whichever comes first ends the client: one of these inputs, or the 10 seconds above.
        for (const EventType input : {Stage::MOUSE_DOWN, Stage::TOUCH_BEGIN, Stage::KEY_DOWN}) {
            registerXEventListener(Stage::instance(), input, end);
        }
    }
};

} // namespace

Main::Main(std::shared_ptr<platform::Window> window) {
    Stage::instance().attach(std::move(window));
    Console::instance(); // It keeps the log's lines from here on.
}

Main::~Main() {
    // The singletons outlive any one function, so they are ended here and not by scope.
    shutDownObjects();
}

void Main::start(const LaunchParameters& parameters) {
    AppManager::enterImmersiveMode();

    Globals& globals = Globals::instance();
    setParameters(globals, parameters);
    // Set after the launch parameters, so a parameter named `version` does not survive. The same
    // goes for `lowProfile` and the lighting values below.
    globals.setValue("version", BUILD_LABEL);
    SecurityManager::instance().init();

    Device::init();
    globals.setValue("lowProfile", Device::isLowProfile());
    PlayerManager::instance();

    setServerAddresses(globals);
    setIdentifiers(globals);
    for (const auto& [name, value] : LIGHTING) {
        globals.setValue(name, value);
    }
    chooseLanguage(globals);

    AppManager& app = AppManager::instance();
    app.setKeepAwake(true);
    // Comes last because it enters the first game mode, which should find addresses, identifiers
    // and language in place.
    app.init();
}

void Main::yieldToRunningClient(const LaunchParameters& parameters) {
    setParameters(Globals::instance(), parameters);
    // Must come before the translations below, or the message would not follow the chosen
    // language.
    chooseLanguage(Globals::instance());
    Stage::instance().window().reportNoGpu();
    SystemMessage::show(Loca::translate("SID_ALREADY_RUNNING"), Loca::translate("SID_ALREADY_RUNNING_MESSAGE"));
    // The call is made for its effect: creating the object starts the delay and the listening.
    LastWords::instance();
}

void Main::frame() {
    Stage& stage = Stage::instance();
    stage.beginFrame();
    // Polled before the clock's frame, so that what has arrived is known to the code which that
    // frame runs.
    guarded([] { Network::instance().poll(); });
    ClockManager::instance().frame();
    guarded([&] { stage.window().finishFrame(); });
    // Collects last, once the window has finished the frame, and not in the middle of the work.
    guarded(collectGarbage);
}

void Main::run() {
    const Stage& stage = Stage::instance();
    platform::FramePacer pacer;
    // The first frame runs before the exit request is looked at, and after the last one there is
    // no more sleep.
    for (frame(); !stage.exitRequested(); frame()) {
        stage.window().sleep(pacer.timeToNextFrame(steadyMilliseconds(), stage.frameRate()));
    }
}

} // namespace quellan
