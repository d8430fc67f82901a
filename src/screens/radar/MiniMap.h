#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

class Colony;

/// A picture of the whole planet with a button for each colony and a frame around what the camera sees. It fills its
/// host's width, which has to be at least 500.
class MiniMap : public VeskScreen {
public:
    /// A colony was tapped; the data is its id. The camera then flies there.
    static constexpr EventType SELECT_COLONY = "MiniMap::selectColony";

    MiniMap() : VeskScreen(INDEPENDENT) {}

    std::string_view className() const override { return "screens.map::MiniMap"; }
    void update() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void addColonyButton(const Colony& colony);
    void selectColony(XButton& button);
    void followCamera();

    Weak<XDisplayObject> mPosMarker;
    Weak<XDisplayObject> mMap;
};

} // namespace quellan
