#pragma once

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

class StageBitmap;

/// The picture and the logo that cover the stage from the start until there is a first frame to see.
class Splash final : public BaseObject, public Singleton<Splash> {
protected:
    void setUp() override;

private:
    void onResize();

    Ref<StageBitmap> mSplashBitmap;
    Ref<StageBitmap> mLogoBitmap;
};

} // namespace quellan
