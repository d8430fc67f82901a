#include "system/gfx/GpuMessages.h"

#include "platform/gpu/GpuContext.h"
#include "system/app/SystemMessage.h"
#include "system/dwh/TrackingManager.h"
#include "system/input/InputManager.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

using platform::GpuRefusal;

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

} // namespace

void reportRefusedGpu(const platform::GpuDescription& description) {
    if (description.refusal == GpuRefusal::USER_DISABLED) {
        // The way to the setting is the system's own context menu.
        InputManager::instance().enableRightClick(false);
    }
    TrackingManager::instance().trackEvent(
        "error", "gpu", description.driverInfo + " " + std::string(profileName(description.profile)));
    // PENDING(BaseApp): logData(type 2, {driverInfo, profile, caps: the device's facts})
    SystemMessage::show(Loca::translate("SID_CRITICAL_ERROR"), Loca::translate(reasonKey(description.refusal)));
}

void showGpuRecreationMessage() {
    SystemMessage::show(Loca::translate("SID_CONTEXT_RECREATION"), Loca::translate("SID_CONTEXT_RECREATION_MESSAGE"));
}

} // namespace quellan
