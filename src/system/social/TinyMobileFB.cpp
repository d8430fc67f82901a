#include "system/social/TinyMobileFB.h"

#include <string>
#include <utility>

#include "support/Log.h"
#include "system/social/MobileFBLogin.h"
#include "system/social/MobileFBLogout.h"
#include "system/social/SocialExtension.h"

namespace quellan {

TinyFB& TinyFB::instance() {
    return Singleton<TinyMobileFB>::instance();
}

void TinyMobileFB::init(std::string applicationId, const Callback<>& onDone) {
    TinyFB::init(std::move(applicationId));
    try {
        Hook<SocialExtension>::get().preferNativeDialogs();
        Hook<SocialExtension>::get().initialiseApplication(getApplicationID());
    } catch (const SocialExtensionError& error) {
        logInfo("{}", error.what());
    }
    onDone();
}

void TinyMobileFB::login(const Callback<>& onDone) {
    make<MobileFBLogout>(Callback<>{this, [onDone] { make<MobileFBLogin>(onDone); }});
}

} // namespace quellan
