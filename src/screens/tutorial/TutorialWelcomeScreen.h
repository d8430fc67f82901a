#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The slideshow that introduces a new player to the game. Paging past its end solves the welcome tutorial.
class TutorialWelcomeScreen : public VeskScreen {
public:
    static constexpr int LAST_STEP = 6;

    TutorialWelcomeScreen() : VeskScreen({.closeable = false, .closeScreens = false}) {}
    std::string_view className() const override { return "screens.gameoverlay::TutorialWelcomeScreen"; }

    void nextStep();

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    int mPage = 0;
    Weak<XDisplayObject> mContent;
};

} // namespace quellan
