#pragma once

#include <initializer_list>
#include <string_view>

#include "system/UI/XScreen.h"

namespace quellan {

/// The base of the two blocks at the sides of the overlay: a column of tabs, and a host for one panel that lies off
/// screen until the block slides in.
class SideBlock : public XScreen {
public:
    void update() override;

protected:
    struct Tab {
        std::string_view button;
        std::string_view closedImage;
    };

    /// `openX` is where the block stands while a panel shows.
    explicit SideBlock(double openX) : XScreen(true), mOpenX(openX) {}

    void setUp() override;

    /// Names the element that holds the panel. On a phone it keeps its place and its height while the block grows.
    void setHost(std::string_view name);
    bool hasHost() const { return mHost; }
    /// The panel takes the place of all others as soon as it shows, and the block slides in.
    void slideIn(const Ref<XScreen>& panel);
    /// The panel leaves with the block, which drops it once both are out of sight.
    void slideOut();
    /// Places the visible ones of the buttons one below the other, and returns where the column ends.
    double stack(std::initializer_list<std::string_view> buttons);

private:
    /// A screen state as well, "unfoldCom" or "foldCom", so that the slide counts as a transition.
    void slide(double targetX, std::string_view state);

    Weak<XDisplayObject> mHost;
    double mOpenX;
    double mTargetX = 0;
};

} // namespace quellan
