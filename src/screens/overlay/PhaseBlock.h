#pragma once

#include <string_view>

#include "system/UI/XScreen.h"

namespace quellan {

class Countdown;

/// The card of the running era: its number and name, its progress as of the last state answer, and the time left.
class PhaseBlock : public XScreen {
public:
    PhaseBlock();

    std::string_view className() const override { return "screens.overlay::PhaseBlock"; }
    void onStateUpdate();

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    Ref<Countdown> mCountdown;
};

} // namespace quellan
