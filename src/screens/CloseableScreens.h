#pragma once

#include "screens/VeskScreen.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The open screens that `VeskScreen::closeScreens` closes. They enter and leave the list by themselves.
class CloseableScreens : public BaseObject, public Singleton<CloseableScreens> {
public:
    SafeList<Weak<VeskScreen>> oldestFirst;
};

} // namespace quellan
