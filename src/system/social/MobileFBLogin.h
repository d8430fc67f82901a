#pragma once

#include "system/social/SocialAttempt.h"

namespace quellan {

/// Opens a session on the extension, and hands its token and user to `TinyFB`. Any other outcome stores nothing.
class MobileFBLogin : public SocialAttempt {
public:
    using SocialAttempt::SocialAttempt;

protected:
    void begin(SocialExtension& extension) override;

private:
    void onSessionOpened(XEvent& event);
};

} // namespace quellan
