#include "screens/user/StartFlow.h"

#include <string>

#include "game/Notices.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/loading/Loading.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {

void StartFlow::show(const Ref<XScreen>& screen) {
    Loading::instance().addChild(screen);
}

void StartFlow::showOnRoot(const Ref<XScreen>& screen) {
    Root& root = Root::instance();
    root.addChildAt(screen.get(), root.getChildIndex(&ShortInfo::instance()));
}

void StartFlow::showError(XScreen& screen, const NetRequest& request) {
    // Without an answer there is no error object that would tell anybody anything.
    const std::string text =
        request.error() == Errors::SERVICE_NOT_FOUND
            ? Loca::translate("SID_ERROR_SERVICE_NOT_FOUND")
            : Loca::translate("SID_ERROR_GENERIC", {request.errorCode()}) + "\n" + request.data().toJson();
    screen.addChild(PopUp::createOkPopUp("SID_ERROR", text, {}, Notices::INFO_ICON));
}

} // namespace quellan
