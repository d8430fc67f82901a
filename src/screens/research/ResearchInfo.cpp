/*
 * Keeps a marker in step with its tech and shows the node's turning model inside it. setUp takes
 * the camera from ResearchRenderer, so that scene must have made its camera controller first. Once
 * the layout has loaded, the tech's events lead to updateDisplay, which reads the whole state
 * afresh instead of tracking changes.
 */
#include "screens/research/ResearchInfo.h"

#include <utility>

#include "game/controller/CameraController.h"
#include "game/research/Tech.h"
#include "screens/research/ResearchRenderer.h"
#include "system/UI/XButton.h"
#include "system/UI/XRendererHook.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr double DEPTH_OF_FULL_SIZE = 34;
constexpr double VISIBLE_REACH = 2;
// That is 10 degrees per second, or a full turn in 36 seconds.
constexpr double MODEL_DEGREES_PER_MILLISECOND = 0.01;

} // namespace

ResearchInfo::ResearchInfo(Tech* tech) : Marker(INDEPENDENT), mTech(tech) {}

void ResearchInfo::setUp() {
    Marker::setUp();
    setCamera(ResearchRenderer::instance().cameraController().camera());
    setPerspectiveScale(DEPTH_OF_FULL_SIZE);
    setVisibleReach(VISIBLE_REACH);
    disableTransitions();
    onClick("uiBtResearch", [this](XButton& button) { mTech->research(&button); });
}

void ResearchInfo::onLoadComplete() {
    Marker::onLoadComplete();
    registerXEventListener(mTech, Tech::RESEARCH_UPDATE, &ResearchInfo::updateDisplay);
    registerXEventListener(mTech, Tech::RESEARCH_COMPLETE, &ResearchInfo::updateDisplay);
    updateDisplay();
    registerXEventListener(find("uiHook"), XRendererHook::PREDRAW, &ResearchInfo::placeModel);
    connectHook();
}

// The model may arrive before or after the layout. Both this method and onLoadComplete call
// connectHook, so the later of the two joins hook and model.
void ResearchInfo::setMesh3D(Ref<Mesh3D> mesh) {
    mMesh = registerObject(std::move(mesh));
    connectHook();
}

void ResearchInfo::connectHook() {
    if (auto* hook = find<XRendererHook>("uiHook")) {
        hook->setScaleable(false);
        hook->setCamera(mCamera);
        hook->setExtraRenderer(mMesh);
    }
}

void ResearchInfo::placeModel() {
    mMesh->base().pos = *mTarget;
    mMesh->setRotationY(Utils::timer() * MODEL_DEGREES_PER_MILLISECOND);
}

// A researchable tech with 3 of 10 points gets the normal colours, its count in white, the lock
// and the button. Once researched, it loses the lock and the button, and its text turns green.
void ResearchInfo::updateDisplay() {
    if (!mTech) {
        return;
    }
    const bool researched = mTech->researched();
    applyTemplate(researched || mTech->researchable() ? "tNormalColor" : "tLockedTech");
    setPlainText("uiTxtPoints", researched ? translate("SID_RESEARCHED")
                                           : translate("SID_X_OF_Y", {mTech->invested(), mTech->needed()}));
    findSafe("uiTxtPoints").applyTemplate(researched ? "tFontGreen" : "tFontWhite");
    setVisible("uiBtResearch", !researched && mTech->researchable());
    setVisible("uiTxtResearchPoints", !researched);
    setVisible("uiImgLock", !researched);
}

} // namespace quellan
