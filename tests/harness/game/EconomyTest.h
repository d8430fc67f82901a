#pragma once

#include <gtest/gtest.h>

#include "harness/Printers.h"
#include "harness/game/RecordedNotices.h"
#include "harness/game/SampleEconomy.h"
#include "system/events/XEventDispatcher.h"

namespace quellan::test {

using Texts = std::vector<std::string>;

/// The fixture of tests on the `SampleEconomy`.
struct EconomyTest : testing::Test, SampleEconomy {
    static Value json(std::string_view text) { return Value::parse(text).value(); }

    /// From now on, each such event adds the word to `heard`.
    void listen(XEventDispatcher& sender, EventType type, const std::string& word) {
        sender.addXEventListener(type, Listener::unowned([words = mHeard, word] { words->push_back(word); }));
    }

    /// The words since the last call.
    Texts heard() { return std::exchange(*mHeard, {}); }

    RecordedNotices notices;

private:
    /// Shared, since the senders outlive the fixture.
    std::shared_ptr<Texts> mHeard = std::make_shared<Texts>();
};

} // namespace quellan::test
