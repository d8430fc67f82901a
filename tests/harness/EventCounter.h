#pragma once

#include <memory>

#include "system/events/XEventDispatcher.h"

namespace quellan::test {

/// Counts the events of one type that an object sends from now on.
class EventCounter {
public:
    EventCounter(XEventDispatcher& sender, EventType type) {
        sender.addXEventListener(type, Listener::unowned([count = mCount] { ++*count; }));
    }

    int count() const { return *mCount; }

private:
    std::shared_ptr<int> mCount = std::make_shared<int>();
};

} // namespace quellan::test
