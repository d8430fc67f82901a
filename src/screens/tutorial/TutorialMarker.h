#pragma once

#include <string>
#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The pointer of the running tutorial: a ring that follows the step's target, and the guide with the step's text.
/// It disposes itself when the target is disposed.
class TutorialMarker : public VeskScreen {
public:
    TutorialMarker() : VeskScreen({.closeable = false, .closeScreens = false}) {}
    std::string_view className() const override { return "screens.gameoverlay::TutorialMarker"; }

    /// A tap on the middle of the element, or that far from it, reaches it: it is neither hidden nor covered.
    static bool takesTaps(XDisplayObject& element, Point offset = {});

    void setTutorialText(std::string_view text);
    XDisplayObject* tutorialTarget() const { return mTarget; }
    void setTutorialTarget(XDisplayObject* target);
    void setOffset(Point offset) { mOffset = offset; }
    /// The text goes right of the target when positive, left when negative, and at 0 where there is room.
    void setSideX(int side) { mSideX = side; }
    void stopTutorial();

    void update() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void showText();
    void follow();
    void placeBox(Point ring, double targetWidth);

    std::string mText;
    Weak<XDisplayObject> mTarget;
    bool mHasTarget = false;
    Point mOffset;
    int mSideX = 0;
    Weak<XDisplayObject> mBox;
    Weak<XDisplayObject> mRings;
    double mLeastBoxHeight = 0;
};

} // namespace quellan
