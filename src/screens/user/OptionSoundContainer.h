#pragma once

#include "screens/user/OptionContainer.h"

namespace quellan {

/// The options' row with the two volume sliders. It follows changes that are made elsewhere.
class OptionSoundContainer : public OptionContainer {
public:
    explicit OptionSoundContainer(XLibrary* context) : OptionContainer(context, "sound", "tSound") {}

    void onSliderChange(XSlider& slider) override;

protected:
    void setUp() override;

private:
    void showVolumes();
};

} // namespace quellan
