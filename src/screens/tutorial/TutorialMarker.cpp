#include "screens/tutorial/TutorialMarker.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "game/tutorial/TutorialManager.h"
#include "screens/TextFitting.h"
#include "system/UI/XButton.h"
#include "system/UI/XUIManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

/// Between the text box and the edge of the canvas.
constexpr double EDGE_GAP = 24;
/// How far the guide stands out above the box.
constexpr double GUIDE_HEIGHT = 136;
/// Below this width a target has close neighbours, such as the pins of the mini map, so the rings shrink.
constexpr double SMALL_TARGET = 72;
constexpr double SMALL_RING_SCALE = 0.45;

/// Where a button was drawn, since margins can move its origin out of it. Of anything else, just the origin.
Rectangle aimedArea(XDisplayObject& target) {
    if (as<XButton>(&target)) {
        const Point first = target.boxToCanvas({});
        const Point last = target.boxToCanvas({target.bounds().width, target.bounds().height});
        return {std::min(first.x, last.x), std::min(first.y, last.y), std::abs(last.x - first.x),
                std::abs(last.y - first.y)};
    }
    const V3D origin = target.globalTransform().transformPoint({});
    return {origin.x, origin.y, 0, 0};
}

} // namespace

bool TutorialMarker::takesTaps(XDisplayObject& element, Point offset) {
    const Point point = aimedArea(element).centre() + offset;
    const XDisplayObject* hit = XUIManager::findInBounds(XUIManager::instance(), point.x, point.y);
    return hit == &element || element.isDeepChild(hit);
}

void TutorialMarker::setUp() {
    VeskScreen::setUp();
    setVisible(false);
    load("TutorialMarker.xml");
    onClick("uiBtClose", &TutorialMarker::stopTutorial);
}

void TutorialMarker::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mBox = find("uiImgMarkerBox");
    mRings = find("uiRings");
    mLeastBoxHeight = mBox->height();
    showText();
}

void TutorialMarker::setTutorialText(std::string_view text) {
    if (std::exchange(mText, text) != text && mBox) {
        showText();
    }
}

void TutorialMarker::showText() {
    setPlainText("uiTxtTutorialStep", mText);
    mBox->setHeight(mLeastBoxHeight);
    growToFit(*mBox, findText("uiTxtTutorialStep"));
}

void TutorialMarker::setTutorialTarget(XDisplayObject* target) {
    mTarget = target;
    mHasTarget = target != nullptr;
}

void TutorialMarker::stopTutorial() {
    TutorialManager::instance().startTutorial(nullptr);
}

void TutorialMarker::update() {
    VeskScreen::update();
    if (!mHasTarget || !screenLoaded()) {
        return;
    }
    if (mTarget) {
        follow();
    } else {
        dispose();
    }
}

void TutorialMarker::follow() {
    const Rectangle aim = aimedArea(*mTarget);
    const Point ring = aim.centre() + mOffset;
    // Whatever else lies there would take the player's tap, and may undo the step.
    setVisible(takesTaps(*mTarget, mOffset));
    setX(ring.x - width() / 2);
    setY(ring.y - height() / 2);
    mRings->setScale(aim.width > 0 && aim.width < SMALL_TARGET ? SMALL_RING_SCALE : 1);
    placeBox(ring, aim.width);
}

void TutorialMarker::placeBox(Point ring, double targetWidth) {
    const Rectangle& canvas = XUIManager::instance().bounds();
    const double ringGap = (width() / 2 - mBox->width()) * scale();
    // The box keeps clear of a wide button's label, as far as the canvas allows.
    const double clearance = std::max(0.0, targetWidth / 2 + EDGE_GAP - ringGap);
    const double reach = width() / 2 * scale() + clearance + EDGE_GAP;
    const bool right = mSideX != 0 ? mSideX > 0 : x() < width() / 2 && ring.x + reach <= canvas.width;
    mBox->setHAlign(right ? XAlign::Right : XAlign::Left);
    setVisible("uiImgTedRight", right);
    setVisible("uiImgTedLeft", !right);

    const double halfHeight = mBox->height() / 2 * scale() + EDGE_GAP;
    mBox->setY((Utils::fClamp(ring.y, halfHeight + GUIDE_HEIGHT * scale(), canvas.height - halfHeight) - ring.y) /
               scale());
    const double overhang = std::max(0.0, reach - (right ? canvas.width - ring.x : ring.x));
    mBox->setX((right ? 1 : -1) * (clearance - overhang) / scale());
}

} // namespace quellan
