#include "system/UI/tooltip/XTooltip.h"

#include <string_view>

#include "system/UI/XText.h"
#include "system/UI/XUIManager.h"

namespace quellan {

namespace {

constexpr std::string_view OWN_TEMPLATE = "tList";
constexpr std::string_view BUILT_IN_LAYOUT = R"(
    <element width="500" height="250" clickable="false">
        <image name="uiImgBg" image="ui_container_tooltip" nss="12, 12, 40, 40" width="100%" height="100%"
               clickable="false"/>
        <image name="uiDecoInfo" image="ui_deco_info_i" x="-10" y="-10" width="27" height="27" halign="right"
               valign="bottom" clickable="false"/>
        <text name="uiTxtMessage" template="tFontAero,tFontSmall" text="" margin="22" x="20" width="500" height="100%"
              haligntext="left" valigntext="center" halign="left" valign="center" clickable="false"/>
    </element>)";

constexpr double TEXT_INDENT = 40;
constexpr double PADDING = 50;
constexpr double POINTER_DISTANCE = 50;
constexpr double BOTTOM_CLEARANCE = 100;

} // namespace

void XTooltip::setUp() {
    XDisplayObject::setUp();
    readXML(*(context().getTemplate(OWN_TEMPLATE) ? templateLayout(OWN_TEMPLATE) : inlineLayout(BUILT_IN_LAYOUT)));
    mText = findText("uiTxtMessage");
    mImageBG = find("uiImgBg");
}

void XTooltip::show(XDisplayObject& target, std::string_view textOrKey) {
    mTarget = &target;
    XUIManager::instance().addChild(this);
    if (!mText) {
        return;
    }
    // Only lines that fit count toward the width, so the text gets all the room first.
    setHeight(XUIManager::instance().bounds().height);
    mText->invalidateBounds();
    mText->setText(textOrKey);
    mText->updateVertices();
    setWidth(TEXT_INDENT + mText->getTextWidth() + PADDING);
    setHeight(mText->getTextHeight() + PADDING);
}

void XTooltip::update() {
    followPointer();
    if (!mTarget || XUIManager::instance().mouseOverObject() != mTarget) {
        hide();
    }
    XDisplayObject::update();
}

void XTooltip::followPointer() {
    XUIManager& root = XUIManager::instance();
    const Rectangle& canvas = root.bounds();
    const double left = root.globalX() + POINTER_DISTANCE;
    const double top = root.globalY() + POINTER_DISTANCE;
    const double quarter = canvas.width / 4;
    const bool opensLeft = (left > quarter && left < 2 * quarter) || left > 3 * quarter;
    const bool opensUp = top + height() > canvas.height - BOTTOM_CLEARANCE;

    setX(opensLeft ? left - width() - 2 * POINTER_DISTANCE : left);
    setY(opensUp ? top - height() - 2 * POINTER_DISTANCE : top);
    if (mImageBG) {
        mImageBG->setScaleX(opensLeft ? -1 : 1);
        mImageBG->setScaleY(opensUp ? -1 : 1);
    }
}

} // namespace quellan
