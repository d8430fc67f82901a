#pragma once

#include <gtest/gtest.h>

#include <string_view>

#include "harness/EventLog.h"
#include "harness/Printers.h"
#include "harness/game/RecordedNotices.h"
#include "harness/game/SampleEconomy.h"

namespace quellan::test {

/// The fixture of tests on the `SampleEconomy`.
struct EconomyTest : testing::Test, SampleEconomy {
    static Value json(std::string_view text) { return Value::parse(text).value(); }

    RecordedNotices notices;
    EventLog events;
};

} // namespace quellan::test
