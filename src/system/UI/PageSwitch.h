#pragma once

#include "system/UI/XDisplayObject.h"
#include "system/load/LoadWait.h"

namespace quellan {

/// Changes the page that an element shows. The last one stands until all of the next is there.
class PageSwitch {
public:
    /// The page is a child of the host already. The first one shows at once.
    void turnTo(XDisplayObject& page);
    /// Once a frame.
    void update();

private:
    Weak<XDisplayObject> mNext;
    LoadWait mWait;
};

} // namespace quellan
