#pragma once

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The launch sequence's place for granting network access. This platform asks for no grant.
class SecurityManager : public BaseObject, public Singleton<SecurityManager> {
public:
    void init() {}
};

} // namespace quellan
