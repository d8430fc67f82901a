#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "system/events/XEventDispatcher.h"

namespace quellan::test {

using Texts = std::vector<std::string>;

/// Notes events and other steps in the order they happen. An event reads as its label, followed by the JSON of its
/// data when it has any.
class EventLog {
public:
    void watch(XEventDispatcher& sender, EventType type, const std::string& label) {
        sender.addXEventListener(
            type, Listener::unowned([entries = mEntries, label](XEvent& event) {
                entries->push_back(event.data.isAbsent() ? label : label + " " + event.data.toJson());
            }));
    }

    void note(std::string text) { mEntries->push_back(std::move(text)); }

    /// What has been noted since the last time.
    Texts take() { return std::exchange(*mEntries, {}); }

private:
    /// Shared with the listeners, which may outlive the log.
    std::shared_ptr<Texts> mEntries = std::make_shared<Texts>();
};

} // namespace quellan::test
