#pragma once

#include <gtest/gtest.h>

#include "harness/UIHost.h"

namespace quellan::test {

/// The fixture for tests of widgets and of screens that need no game around them.
class UITest : public testing::Test, public UIHost {
protected:
    using UIHost::UIHost;
};

/// `EXPECT_TRUE(layoutIsSound(ui))`: no `layoutProblems` on a 4:3, a 16:9 and a 21:9 stage, which then gets its size
/// back. Without an element, the whole interface is checked.
testing::AssertionResult layoutIsSound(UIDriver& ui, XDisplayObject* top = nullptr);

} // namespace quellan::test
