#include "screens/user/Support.h"

#include "game/Notices.h"
#include "game/profile/ProfileManager.h"
#include "platform/window/Window.h"
#include "screens/PopUp.h"
#include "system/UI/XButton.h"
#include "system/UI/XTextInput.h"
#include "system/app/BaseApp.h"
#include "system/app/Stage.h"
#include "system/network/ServerManager.h"
#include "system/utils/Globals.h"

#include <fmt/core.h>

#include <string>

namespace quellan {

namespace {

Value describeDevice() {
    const platform::DeviceFacts& device = Stage::instance().window().device();
    return {{"manufacturer", device.manufacturer},     {"os", device.os},
            {"version", device.runtimeVersion},        {"language", device.language()},
            {"screenResolutionX", device.screenWidth}, {"screenResolutionY", device.screenHeight},
            {"screenDPI", device.screenDpi},           {"touchPoints", device.maxTouchPoints}};
}

} // namespace

void Support::setUp() {
    VeskScreen::setUp();
    trackPageView();
    block();
    load("Support.xml");
    onClick("uiBtOk", &Support::send);
}

void Support::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mInputEmail = findInput("uiInputEmail");
    mInputTitle = findInput("uiInputTitle");
    mInputMessage = findInput("uiInputMessage");
    registerXEventListener(mInputEmail, XTextInput::ENTER_EVENT, [this] { mInputTitle->showTextInput(); });
    registerXEventListener(mInputTitle, XTextInput::ENTER_EVENT, [this] { mInputMessage->showTextInput(); });
}

void Support::send(XButton& button) {
    if (mInputEmail->isInitialText() || mInputTitle->isInitialText() || mInputMessage->isInitialText()) {
        Notices::refuse("SID_SI_SUPPORT_REQUEST_SEND_ALL_FIELDS", "bt_round_support");
        return;
    }
    const ProfileManager& profile = ProfileManager::instance();
    const std::string message = fmt::format("{}\n\n\n\n{}\n\n version: {}", mInputMessage->enteredText(),
                                            describeDevice().toJson(), BaseApp::version());
    const Value params = {{"email", mInputEmail->enteredText()},
                          {"title", mInputTitle->enteredText()},
                          {"message", message},
                          {"serverName", Globals::instance().getValue("serverName")},
                          {"userName", profile.userName()},
                          {"userId", profile.accountId()}};
    call("support/request", params, &Support::onSent, {}, {}, &button, ServerManager::instance().userServerURL());
}

void Support::onSent() {
    addChild(PopUp::createOkPopUp("SID_SUPPORT_REQUEST_SEND_TITLE", "SID_SUPPORT_REQUEST_SEND_MESSAGE",
                                  {this, [this](int) { close(); }}, "bt_round_support"));
}

} // namespace quellan
