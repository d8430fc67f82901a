#include "screens/user/StartFlow.h"

#include "screens/PopUp.h"
#include "screens/Root.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {

void StartFlow::show(const Ref<XScreen>& screen) {
    // PENDING(Loading): Loading::instance().addChild(screen), in place of this line
    Root::instance().findSafe("uiRootLoading").addChild(screen);
}

void StartFlow::showError(XScreen& screen, const NetRequest& request) {
    const std::string text = Loca::translate("SID_ERROR_GENERIC", {request.errorCode()});
    screen.addChild(PopUp::createOkPopUp("SID_ERROR", text + "\n" + request.data().toJson()));
}

} // namespace quellan
