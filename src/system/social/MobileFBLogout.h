#pragma once

#include "system/social/SocialAttempt.h"

namespace quellan {

/// Closes the extension's session, if one is open.
class MobileFBLogout : public SocialAttempt {
public:
    using SocialAttempt::SocialAttempt;

protected:
    void begin(SocialExtension& extension) override;
};

} // namespace quellan
