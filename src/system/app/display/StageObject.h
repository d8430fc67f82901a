#pragma once

#include <utility>

#include "support/Geometry.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

namespace platform {
class Canvas;
struct WindowEvent;
} // namespace platform

class StageContainer;

/// Something on the stage's 2D layer, which lies above the GPU's picture and needs neither the GPU nor the UI
/// toolkit. Its container owns it; disposing it takes it off.
class StageObject : public XEventDispatcher {
public:
    /// Its top-left corner in its container, in stage pixels.
    Point position() const { return mPosition; }
    void setPosition(Point position) { change(mPosition, position); }
    double width() const { return mSize.x; }
    double height() const { return mSize.y; }
    void setSize(double width, double height) { change(mSize, Point{width, height}); }
    Rectangle frame() const { return {mPosition.x, mPosition.y, mSize.x, mSize.y}; }
    void setFrame(const Rectangle& frame);
    bool visible() const { return mVisible; }
    void setVisible(bool visible) { change(mVisible, visible); }

    StageContainer* parent() const { return mParent; }
    void removeFromParent();

    /// The area that `paint` may touch, in its container.
    virtual Rectangle paintedArea() const { return frame(); }
    /// The canvas has its origin at the object's position.
    virtual void paint(const platform::Canvas& canvas) = 0;
    /// While it has the stage's focus it is offered all input first. What it takes, nobody else sees.
    virtual bool takeInput(const platform::WindowEvent&) { return false; }
    /// It gained or lost the stage's focus.
    virtual void onFocusChange() {}

protected:
    void onDispose() override;

    /// Asks for the layer to be painted again.
    virtual void invalidate();

    template <class T>
    void change(T& field, T value) {
        if (field != value) {
            field = std::move(value);
            invalidate();
        }
    }

private:
    friend class StageContainer;

    StageContainer* mParent = nullptr; ///< the container clears it before it goes
    Point mPosition;
    Point mSize;
    bool mVisible = true;
};

} // namespace quellan
