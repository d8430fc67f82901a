#pragma once

#include <string>

#include "system/basic/Singleton.h"
#include "system/social/TinyFB.h"

namespace quellan {

/// The social-network client that logs in through the native extension.
class TinyMobileFB : public TinyFB, public Singleton<TinyMobileFB> {
public:
    void init(std::string applicationId, const Callback<>& onDone) override;
    /// Closes a session that is still open, then opens a fresh one.
    void login(const Callback<>& onDone) override;
};

} // namespace quellan
