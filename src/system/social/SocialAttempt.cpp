#include "system/social/SocialAttempt.h"

#include <initializer_list>
#include <utility>

#include "support/Log.h"
#include "system/social/SocialExtension.h"

namespace quellan {

void SocialAttempt::setUp() {
    keepAlive();
    try {
        begin(Hook<SocialExtension>::get());
    } catch (const SocialExtensionError& error) {
        logInfo("{}", error.what());
        end();
    }
}

void SocialAttempt::endOn(std::initializer_list<EventType> events) {
    for (EventType event : events) {
        registerXEventListener(SocialEvents::instance(), event, &SocialAttempt::end);
    }
}

void SocialAttempt::end() {
    dispose();
    std::exchange(mOnEnd, {})();
}

} // namespace quellan
