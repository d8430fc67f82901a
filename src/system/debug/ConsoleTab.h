#pragma once

#include "system/app/display/StageContainer.h"

namespace quellan {

/// One layer of the console's panel. All tabs share the panel's rectangle.
class ConsoleTab : public StageContainer {
public:
    ConsoleTab() { setSize(100, 100); }

    virtual void resize(const Rectangle& area) { setFrame(area); }
};

} // namespace quellan
