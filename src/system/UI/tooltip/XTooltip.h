#pragma once

#include <string_view>

#include "system/UI/XDisplayObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The one floating panel that shows a short text beside the pointer. It follows the pointer, and closes as soon as
/// that is over anything but its target. The UI root opens it where the mouse has come to rest.
class XTooltip : public XDisplayObject, public Singleton<XTooltip> {
public:
    void show(XDisplayObject& target, std::string_view textOrKey);
    void hide() { removeFromParent(); }
    void update() override;

protected:
    void setUp() override;

private:
    void followPointer();

    Weak<XText> mText;
    Weak<XDisplayObject> mImageBG;
    Weak<XDisplayObject> mTarget;
};

} // namespace quellan
