#include "system/social/MobileFBLogout.h"

#include "system/social/SocialExtension.h"

namespace quellan {

void MobileFBLogout::begin(SocialExtension& extension) {
    if (!extension.isSessionOpen()) {
        return end();
    }
    endOn({SocialEvents::SESSION_CLOSED, SocialEvents::SESSION_OPEN_DISABLED});
    extension.closeSession(true);
}

} // namespace quellan
