#pragma once

#include <string_view>

#include "screens/VeskScreen.h"
#include "support/Text.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The layer that holds the small markers of the map. It shows only while all of its tags hold, and fades out as the
/// camera zooms out.
class UIMapContainer : public VeskScreen, public Singleton<UIMapContainer> {
public:
    static constexpr std::string_view TAG_ZOOM = "zoom";
    static constexpr std::string_view TAG_MINI_SCHEDULE = "miniSchedule";

    UIMapContainer() : VeskScreen({.closeable = false, .closeScreens = false}) {}

    std::string_view className() const override { return "screens.map::UIMapContainer"; }
    void enableTag(std::string_view tag, bool value = true);
    void update() override;

protected:
    void setUp() override;

private:
    TextMap<bool> mTags;
};

} // namespace quellan
