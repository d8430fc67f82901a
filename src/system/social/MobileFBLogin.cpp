#include "system/social/MobileFBLogin.h"

#include "support/Text.h"
#include "system/social/SocialExtension.h"
#include "system/social/TinyFB.h"

namespace quellan {

void MobileFBLogin::begin(SocialExtension& extension) {
    registerXEventListener(SocialEvents::instance(), SocialEvents::SESSION_OPENED, &MobileFBLogin::onSessionOpened);
    endOn({SocialEvents::SESSION_CLOSED, SocialEvents::SESSION_OPEN_DISABLED, SocialEvents::SESSION_OPEN_FAILED,
           SocialEvents::DIALOG_COMPLETED, SocialEvents::DIALOG_CANCELLED, SocialEvents::DIALOG_FAILED});
    extension.createSession({join(TinyFB::instance().permissions(), ",")}, true, false);
}

void MobileFBLogin::onSessionOpened(XEvent& event) {
    TinyFB& social = TinyFB::instance();
    social.setToken(event.data["accessToken"].toText());
    social.setUserID(event.data["userId"].toText());
    social.setUserName(event.data["userName"].toText());
    end();
}

} // namespace quellan
