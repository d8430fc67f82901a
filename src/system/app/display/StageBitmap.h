#pragma once

#include "platform/Picture.h"
#include "system/app/display/StageObject.h"

namespace quellan {

/// A picture on the 2D layer, smoothly stretched to the object's size, which at first is the picture's own.
class StageBitmap final : public StageObject {
public:
    explicit StageBitmap(platform::Picture picture);

    const platform::Picture& picture() const { return mPicture; }
    void paint(const platform::Canvas& canvas) override;

private:
    platform::Picture mPicture;
    platform::Picture mStretched;
};

} // namespace quellan
