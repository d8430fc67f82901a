/*
 * Tells the player, the analytics and the client log that the GPU was refused, and tells the
 * player when it has to be set up again. A refusal is reported first and shown last, with a text
 * chosen by its reason.
 */
#include "system/gfx/GpuMessages.h"

#include <string>
#include <string_view>

#include "platform/gpu/GpuContext.h"
#include "system/app/BaseApp.h"
#include "system/app/Stage.h"
#include "system/app/SystemMessage.h"
#include "system/dwh/TrackingManager.h"
#include "system/input/InputManager.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

using platform::GpuRefusal;

// Gives the key of the text to show, which the caller still has to translate. Refusals without a
// text of their own share the general one.
std::string_view reasonKey(GpuRefusal refusal) {
    switch (refusal) {
        case GpuRefusal::USER_DISABLED:
            return "SID_RENDERER_USER_DISABLED";
        case GpuRefusal::OLD_DRIVER:
            return "SID_RENDERER_OLD_DRIVER";
        default:
            return "SID_RENDERER_UNAVAILABLE";
    }
}

Value capabilities() {
    // These facts come from the stage's window and not from a GPU context, which is just what
    // could not be had.
    const platform::DeviceFacts& device = Stage::instance().window().device();
    return {{"manufacturer", device.manufacturer},     {"os", device.os},
            {"version", device.runtimeVersion},        {"language", device.language()},
            {"screenDPI", device.screenDpi},           {"screenResolutionX", device.screenWidth},
            {"screenResolutionY", device.screenHeight}};
}

} // namespace

void reportRefusedGpu(const platform::GpuDescription& description) {
    if (description.refusal == GpuRefusal::USER_DISABLED) {
        // The way to the setting is the system's own context menu.
        InputManager::instance().enableRightClick(false);
    }
    // The label joins driver and profile with a space. Only web analytics receives it, as the game
    // back end ignores labels, and both drop the event if they have not been initialised yet.
    TrackingManager::instance().trackEvent(
        "error", "gpu", description.driverInfo + " " + std::string(profileName(description.profile)));
    // Here driver and profile stay separate fields, next to the facts about the device.
    BaseApp::logData(ClientLogType::GPU_CONTEXT_INIT, {{"driverInfo", description.driverInfo},
                                                       {"profile", profileName(description.profile)},
                                                       {"caps", capabilities()}});
    SystemMessage::show(Loca::translate("SID_CRITICAL_ERROR"), Loca::translate(reasonKey(description.refusal)));
}

// Shows a message and nothing more; unlike a refusal, this is neither tracked nor logged here.
void showGpuRecreationMessage() {
    SystemMessage::show(Loca::translate("SID_CONTEXT_RECREATION"), Loca::translate("SID_CONTEXT_RECREATION_MESSAGE"));
}

} // namespace quellan
