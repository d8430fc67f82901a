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

    /// `openX` is where the block stands while a panel shows, and `openImage` what that panel's button shows.
    SideBlock(double openX, std::string_view openImage) : XScreen(true), mOpenX(openX), mOpenImage(openImage) {}

    void setUp() override;

    /// Names the element that holds the panel. On a phone it keeps its place and its height while the block grows.
    void setHost(std::string_view name);
    bool hasHost() const { return mHost; }
    /// The panel takes the place of the last one, and the block slides in. Without one it slides out, and the last one
    /// leaves with it.
    void setPanel(const Tab& tab, const Ref<XScreen>& panel);
    XScreen* panel() const { return mPanel; }
    /// Places the visible ones of the buttons one below the other, and returns where the column ends.
    double stack(std::initializer_list<std::string_view> buttons);

private:
    Weak<XDisplayObject> mHost;
    Weak<XScreen> mPanel;
    Tab mTab;
    double mOpenX;
    std::string_view mOpenImage;
    double mTargetX = 0;
};

} // namespace quellan
