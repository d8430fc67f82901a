#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/Geometry.h"
#include "support/Value.h"
#include "system/basic/BaseObject.h"

namespace quellan {

class BaseTutorial;
class XContainer;
class XDisplayObject;

/// One thing to press in a tutorial: a rule that finds the element on screen, and the marker's text for it.
class TutorialStep : public BaseObject {
public:
    /// The side of the target on which the marker's text goes.
    enum Side { LEFT = -1, AUTOMATIC = 0, RIGHT = 1 };

    explicit TutorialStep(int step, std::string targetName = {}, Side side = AUTOMATIC, Point offset = {})
        : mStep(step), mTargetName(std::move(targetName)), mSideX(side), mOffset(offset) {}

    /// From 1. It names the text, and says nothing about which step wins.
    int step() const { return mStep; }
    const std::string& targetName() const { return mTargetName; }
    Point offset() const { return mOffset; }
    void setOffset(Point offset) { mOffset = offset; }
    Side sideX() const { return mSideX; }
    void setSideX(Side side) { mSideX = side; }
    void setParent(BaseTutorial* tutorial);

    /// The target of the step before this one was the last that the player pressed.
    bool stepOk() const;
    /// Translated.
    virtual std::string text() const;
    virtual std::vector<Value> textParams() const { return {}; }
    /// The element to mark, or null. Asking may bring it into view.
    virtual XDisplayObject* target();

protected:
    /// The root of the interface.
    static XDisplayObject& ui();
    /// The shown element of that name within another, which may be null.
    static XDisplayObject* visibleIn(const XDisplayObject* parent, std::string_view name);
    /// The shown element of that name on a location's map marker.
    static XDisplayObject* onMapMarker(int locationId, std::string_view name);
    /// Brings the row of that name into view. Null when there is none.
    static XContainer* scrollTo(std::string_view rowName);

private:
    int mStep;
    std::string mTargetName;
    Side mSideX;
    Point mOffset;
    Weak<BaseTutorial> mParent;
};

/// A step that is offered only between the press on the step before it and the press on its own target. A chain of
/// them puts an order on buttons that are shown together.
class StrictTutorialStep : public TutorialStep {
public:
    using TutorialStep::TutorialStep;
    XDisplayObject* target() override { return stepOk() ? TutorialStep::target() : nullptr; }
};

} // namespace quellan
