#pragma once

#include <initializer_list>
#include <string_view>

#include "system/UI/XScreen.h"

namespace quellan {

/// The base of the two blocks at the sides of the overlay: a column of tabs, and a host for one panel that lies off
/// screen until the block slides in.
class SideBlock : public XScreen {
public:
    /// Each also moves to a screen state, "unfoldCom" or "foldCom", so that the slide counts as a transition.
    void moveIn();
    void moveOut();
    void update() override;

protected:
    struct Tab {
        std::string_view button;
        std::string_view closedImage;
    };

    /// `openX` is where the block stands while a panel shows.
    explicit SideBlock(double openX) : XScreen(true), mOpenX(openX) {}

    void setUp() override;

    /// Puts a panel into the host, where it takes the place of all others as soon as it shows.
    void showPanel(XDisplayObject& host, const Ref<XScreen>& panel);
    /// Enlarges the block on a phone, where the host keeps its place and its height on screen.
    void fitToDevice(XDisplayObject& host);
    /// Places the visible ones of the buttons one below the other, and returns where the column ends.
    double stack(std::initializer_list<std::string_view> buttons);

private:
    double mOpenX;
    double mTargetX = 0;
};

} // namespace quellan
