#include "system/app/BaseApp.h"

#include <cstddef>
#include <exception>
#include <string_view>
#include <system_error>
#include <utility>
#include <vector>

#include "support/Numbers.h"
#include "support/Text.h"
#include "system/app/AppInfo.h"
#include "system/app/BrowserUtil.h"
#include "system/app/Stage.h"
#include "system/clock/ClockManager.h"
#include "system/clock/DisposeManager.h"
#include "system/config/Deployment.h"
#include "system/dwh/TrackingManager.h"
#include "system/gamemode/GameModeManager.h"
#include "system/gfx/RenderManager.h"
#include "system/hardware/Device.h"
#include "system/input/InputManager.h"
#include "system/network/ServerManager.h"
#include "system/sound/SoundManager.h"

namespace quellan {
namespace {

constexpr int MAX_FPS = 60;
constexpr int MAX_MOBILE_FPS = 30;
constexpr int MIN_FPS = 1;
constexpr int NO_ERROR_ID = -1;
constexpr double ERROR_REPEAT_MS = 60000;

class PlainApp final : public BaseApp, public Singleton<PlainApp> {};

platform::Window& window() {
    return Stage::instance().window();
}

} // namespace

BaseApp& BaseApp::current() {
    BaseApp* running = Hook<RunningApp>::get().app();
    return running ? *running : PlainApp::instance();
}

void BaseApp::onDispose() {
    mErrorHook.reset();
    XEventDispatcher::onDispose();
}

std::string BaseApp::version() {
    return std::string(APP_VERSION);
}

std::string BaseApp::name() {
    return std::string(APP_NAME);
}

std::string BaseApp::id() {
    return deployment().applicationId;
}

int BaseApp::androidVersion() {
    int number = 0;
    for (const std::string_view piece : split(APP_VERSION, ".")) {
        number = number * 1000 + toInt(parseNumber(piece));
    }
    return number;
}

void BaseApp::init() {
    Stage::instance().setFrameRate(maxFrames());
    mErrorHook.emplace(*this);
}

void BaseApp::initSystem() {
    parseRuntimeVersion(window().device().runtimeVersion);
    BrowserUtil::takeKeyboardFocus();
    ClockManager::instance().addClockObject(this);
    ClockManager::instance().addClockObject(&DisposeManager::instance());
    InputManager::instance().init();

    Stage& stage = Stage::instance();
    registerXEventListener(stage, Stage::DEACTIVATE, &BaseApp::onDeactivate);
    registerXEventListener(stage, Stage::ACTIVATE, &BaseApp::onActivate);
    registerXEventListener(stage, Stage::FULL_SCREEN, &BaseApp::onFullScreen);
    registerXEventListener(stage, Stage::FULL_SCREEN_ACCEPTED, &BaseApp::onFullScreen);
    registerXEventListener(GameModeManager::instance(), GameModeChangeEvent::CHANGE_EVENT, &BaseApp::onGameModeChange);
    if (Device::isAmazonFireTVModel()) {
        window().setKeepAwake(true);
    }
}

void BaseApp::parseRuntimeVersion(std::string_view text) {
    const std::vector<std::string_view> pieces = split(text.substr(text.find(' ') + 1), ",");
    const auto number = [&](std::size_t index) {
        return index < pieces.size() ? toInt(parseNumber(pieces[index])) : 0;
    };
    mPlayerMajorVersion = number(0);
    mPlayerMinorVersion = number(1);
    mPlayerBuildNumber = number(2) != 0 ? number(2) : number(3);
}

void BaseApp::update() {
    RenderManager::instance().draw();
}

void BaseApp::onGameModeChange(GameModeChangeEvent& event) {
    onLeaveGameMode(event.oldMode);
    onEnterGameMode(event.newMode);
}

int BaseApp::maxFrames() const {
    return Device::os() == Device::OS_ANDROID ? MAX_MOBILE_FPS : MAX_FPS;
}

void BaseApp::setKeepAwake(bool keepAwake) {
    mKeepAwake = keepAwake;
    window().setKeepAwake(keepAwake);
}

void BaseApp::enterImmersiveMode() {
    if (window().device().supportsImmersiveMode) {
        window().enterImmersiveMode();
    }
}

void BaseApp::onDeactivate() {
    if (!std::exchange(mActive, false)) {
        return;
    }
    TrackingManager::instance().flush();
    dispatchSimpleXEvent(DEACTIVATE);
    RenderManager::instance().onDeactivate();
    SoundManager::instance().onDeactivate();
    Stage::instance().setFrameRate(MIN_FPS);
    window().setKeepAwake(false);
}

void BaseApp::onActivate() {
    if (std::exchange(mActive, true)) {
        return;
    }
    dispatchSimpleXEvent(ACTIVATE);
    if (mKeepAwake || Device::isAmazonFireTVModel()) {
        window().setKeepAwake(true);
    }
    enterImmersiveMode();
    Stage::instance().setFrameRate(maxFrames());
    SoundManager::instance().onActivate();
    RenderManager::instance().onActivate();
}

void BaseApp::startFullScreen(bool interactive) {
    window().setDisplayState(interactive ? platform::DisplayState::FullScreenInteractive
                                         : platform::DisplayState::FullScreen);
}

void BaseApp::stopFullScreen() {
    window().setDisplayState(platform::DisplayState::Normal);
}

void BaseApp::toggleFullScreen() {
    if (mFullScreen) {
        stopFullScreen();
    } else {
        startFullScreen();
    }
}

void BaseApp::onFullScreen(StageEvent& event) {
    mFullScreen = event.input().fullScreen;
    dispatchSimpleXEvent(event.type == Stage::FULL_SCREEN ? FULLSCREEN_CHANGE : FULLSCREEN_CHANGE_ACCEPTED);
}

void BaseApp::exit() {
    Stage::instance().requestExit();
}

void BaseApp::logOff(bool thenExit) {
    if (thenExit) {
        exit();
    }
}

void BaseApp::logData(ClientLogType type, Value record) {
    ServerManager::instance().call("clientlog/log", {{"logType", type}, {"data", std::move(record)}}, {}, {}, {},
                                   nullptr, deployment().gameUrl);
}

void BaseApp::onUncaughtError(const std::exception& error) {
    // An error that comes back every frame would crowd the player's own requests out of the queue.
    if (!mRecentErrors.insert(error.what()).second) {
        return;
    }
    addDelay(ERROR_REPEAT_MS, [this, message = std::string(error.what())] { mRecentErrors.erase(message); });

    UncaughtErrors::onUncaughtError(error);
    const auto* numbered = dynamic_cast<const std::system_error*>(&error);
    try {
        logData(ClientLogType::EXCEPTION, {{"errorId", numbered ? numbered->code().value() : NO_ERROR_ID},
                                           {"message", error.what()},
                                           {"playerId", playerId()},
                                           {"trace", nullptr}});
    } catch (const std::exception& reportError) {
        UncaughtErrors::onUncaughtError(reportError);
    }
}

} // namespace quellan
