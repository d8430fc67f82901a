#pragma once

#include "system/basic/BaseObject.h"

namespace quellan {

class StageBitmap;

/// The picture and the logo that cover the stage while the client boots, until it is disposed.
class Splash final : public BaseObject {
protected:
    void setUp() override;

private:
    void onResize();

    Ref<StageBitmap> mSplashBitmap;
    Ref<StageBitmap> mLogoBitmap;
};

} // namespace quellan
