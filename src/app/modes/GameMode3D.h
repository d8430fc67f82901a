#pragma once

#include <optional>

#include "screens/GameModes.h"
#include "system/gamemode/GameMode.h"
#include "system/load/LoadWait.h"

namespace quellan {

class CameraController;
class SceneRenderer;
struct Controller3DEvent;

/// A mode that shows a scene. While it is current, it applies the player's camera input to that scene's rig.
///
/// Its scene and its interface come into view in one step, once all of both is there.
class GameMode3D : public GameMode {
public:
    virtual GameView view() const = 0;
    /// Null until the mode has been entered.
    CameraController* cameraController() const { return mCameraController; }
    /// What the input moves and the compass shows.
    CameraController* rigInView() const;
    bool arriving() const { return mArrival.has_value(); }
    /// Asks for all that comes into view, and returns whether it is there.
    virtual bool loadAhead();

    /// The mode has its camera controller by then.
    void onEnter() override;
    void onExit() override;
    void update() override;

protected:
    virtual SceneRenderer& scene() const = 0;
    virtual void comeIntoView();
    virtual void moveCamera();

    virtual void onMove(Controller3DEvent& event);
    virtual void onDoubleTouch(Controller3DEvent& event);
    virtual void onZoomReset();
    virtual void onPosReset() {}

    Weak<CameraController> mCameraController;

private:
    void onDrag(Controller3DEvent& event);
    void onReset();
    void onZoom(XEvent& event);
    void onRotate(XEvent& event);

    /// Until it has come into view.
    std::optional<LoadWait> mArrival{LoadWait()};
};

} // namespace quellan
