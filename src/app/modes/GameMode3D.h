#pragma once

#include "screens/GameModes.h"
#include "system/gamemode/GameMode.h"

namespace quellan {

class CameraController;
struct Controller3DEvent;

/// A mode that shows a scene. While it is current, it applies the player's camera input to that scene's rig.
class GameMode3D : public GameMode {
public:
    virtual GameView view() const = 0;
    /// Null until the mode has been entered.
    CameraController* cameraController() const { return mCameraController; }

    void onEnter() override;
    void onExit() override;
    void update() override;

protected:
    /// Where the overlay's compass stands, which makes room for the habitat's and the research's controls.
    static constexpr double COMPASS_ON_MAP = -10;
    static constexpr double COMPASS_INDOORS = -220;

    static void placeCompass(double offset);

    virtual void onMove(Controller3DEvent& event);
    virtual void onDoubleTouch(Controller3DEvent& event);
    virtual void onZoomReset();
    virtual void onPosReset() {}

    Weak<CameraController> mCameraController;

private:
    void onZoom(XEvent& event);
    void onRotate(XEvent& event);
};

} // namespace quellan
