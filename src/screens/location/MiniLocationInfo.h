#pragma once

#include <cstdint>

#include "enums/GoodType.h"
#include "screens/map/WorldMarker.h"
#include "system/basic/SafeList.h"

namespace quellan {

class GuildLogo;
class Location;
class Transporter;
struct XTouchActionEvent;

/// The base of the markers that float over factories and colonies: name, outputs, guild, waiting transporters and
/// deliveries. While a route is edited, its buttons add the stops. Markers are pooled, and ignore events while unbound.
class MiniLocationInfo : public WorldMarker {
public:
    enum ViewMode {
        /// Detailed near the centre of the screen, compact elsewhere.
        VIEW_MODE_NORMAL = 1,
        /// Always detailed.
        VIEW_MODE_TATIC = 2,
    };

    /// An id that names no location leaves the marker unbound.
    virtual void setID(int locationId);
    Location* location() const { return mLocation; }
    /// The next frame applies the fade again.
    void forceDisplayUpdate() { mForceUpdate = true; }

    virtual void showData();
    void addDeliveryAnimation(int money, GoodType good, int amount);
    void onStartWaiting(XEvent& event);
    void onGuildChange();

    void update() override;
    /// Unbinds it, and returns it to the pool of its class.
    void recycle() override;

protected:
    void setUp() override;
    void onDispose() override;

    virtual void onViewModeChanged(ViewMode mode) { mViewMode = mode; }
    /// Shows the look between detailed (0) and compact (1).
    virtual void showFade(double compactness) = 0;
    /// Opens the location's panel on the good that is the button's data.
    void openGood(XButton& button);
    /// Makes the block's "uiImgPlate" as wide as the widest of the texts beside it.
    static void fitPlate(XDisplayObject& block);

    ViewMode mViewMode = VIEW_MODE_NORMAL;
    double mFadeValue = 0;
    Weak<XDisplayObject> mTextBlock;
    /// A child only while a route is edited.
    Ref<XDisplayObject> mRouteBlock;

private:
    void listen();
    void unbind();
    void readViewMode();
    void stepFade();
    void showOutputs();
    void showGuild();
    void onGuildLogo();
    void paintBuilding(std::uint32_t color);
    void addWaitingRows();
    void placeWaitingList();
    void onEarned(XEvent& event);
    void onHover(XTouchActionEvent& event);

    // MiniLocationInfoRoute.cpp
    void listenToRouteButtons();
    void showRouteState();
    void showUnloadButton(GoodType good);
    void showLoadButtons();
    void loadGood(XButton& button);

    Weak<Location> mLocation;
    /// A child only while it has rows.
    Ref<XList> mWaitingList;
    /// They get their rows together, before the next draw: a whole fleet may come to wait at once.
    SafeList<Weak<Transporter>> mArrivals;
    Weak<XDisplayObject> mDeliveries;
    Weak<GuildLogo> mGuildLogo;
    bool mForceUpdate = false;
};

} // namespace quellan
