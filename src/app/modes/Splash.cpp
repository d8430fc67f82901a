#include "app/modes/Splash.h"

#include <cmath>

#include "system/app/Stage.h"
#include "system/app/display/StageBitmap.h"
#include "system/app/display/StageContainer.h"
#include "system/gfx/RenderManager.h"
#include "system/load/EmbeddedAsset.h"

namespace quellan {
namespace {

constexpr double LOGO_SHARE_OF_WIDTH = 0.2;

double heightPerWidth(const StageBitmap& bitmap) {
    return static_cast<double>(bitmap.picture().height) / bitmap.picture().width;
}

} // namespace

void Splash::setUp() {
    BaseObject::setUp();
    Stage& stage = Stage::instance();
    registerXEventListener(stage, Stage::RESIZE, &Splash::onResize);
    registerXEventListener(RenderManager::instance(), RenderManager::PRESENT_EVENT, [this] { dispose(); });
    mSplashBitmap = registerObject(make<StageBitmap>(EmbeddedAsset::picture(EmbeddedAsset::LOGO_HD)));
    mLogoBitmap = registerObject(make<StageBitmap>(EmbeddedAsset::picture(EmbeddedAsset::LOGO_WATER)));
    onResize();
    stage.layer().addChildAt(mSplashBitmap, 0);
    stage.layer().addChildAt(mLogoBitmap, 1);
}

void Splash::onResize() {
    const double stageWidth = Stage::instance().width();
    const double stageHeight = Stage::instance().height();

    const double aspect = heightPerWidth(*mSplashBitmap);
    const bool stageIsWider = stageHeight / stageWidth < aspect;
    const double width = stageIsWider ? stageWidth : std::round(stageHeight / aspect);
    const double height = stageIsWider ? std::round(stageWidth * aspect) : stageHeight;
    mSplashBitmap->setFrame({(stageWidth - width) / 2, (stageHeight - height) / 2, width, height});

    const double logoWidth = LOGO_SHARE_OF_WIDTH * stageWidth;
    const double logoHeight = logoWidth * heightPerWidth(*mLogoBitmap);
    mLogoBitmap->setFrame({stageWidth - logoWidth, stageHeight - logoHeight, logoWidth, logoHeight});
}

} // namespace quellan
