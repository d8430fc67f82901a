#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "system/UI/XScreen.h"

namespace quellan {

/// The base of the two blocks at the sides of the overlay: a column of tabs, and a host for the open one's panel, which
/// lies off screen until the block slides in.
class SideBlock : public XScreen {
public:
    /// Stacks the visible tabs.
    virtual void rearrange() { stack(); }
    void update() override;

protected:
    using PanelMaker = std::function<Ref<XScreen>()>;

    /// `openX` is where the block stands while a panel shows, and `openImage` what that panel's button shows.
    SideBlock(double openX, std::string_view openImage) : XScreen(true), mOpenX(openX), mOpenImage(openImage) {}

    void setUp() override;

    /// From the top down. The id is above 0, and the panel is made whenever the tab opens.
    void addTab(int id, std::string_view button, std::string_view closedImage, PanelMaker makePanel);
    /// Names the element that holds the panel. On a phone it keeps its place and its height while the block grows.
    void setHost(std::string_view name);
    /// 0 for none.
    int openTab() const { return mOpenTab; }
    /// The tab's panel takes the place of the last one, and the block slides in. For 0, or the tab that is open, it
    /// slides out, and the last one leaves with it.
    void toggleTab(int id);
    void showTab(int id, bool shown);
    XScreen* panel() const { return mPanel; }
    /// Places the visible tabs one below the other, and returns where the column ends.
    double stack();

private:
    struct Tab {
        int id;
        std::string_view button;
        std::string_view closedImage;
        PanelMaker makePanel;
    };

    /// Null for 0.
    const Tab* findTab(int id) const;

    std::vector<Tab> mTabs;
    int mOpenTab = 0;
    Weak<XDisplayObject> mHost;
    Weak<XScreen> mPanel;
    double mOpenX;
    std::string_view mOpenImage;
    double mTargetX = 0;
};

} // namespace quellan
