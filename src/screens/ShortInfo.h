#pragma once

#include <cstdint>
#include <string_view>

#include "game/Notices.h"
#include "system/UI/XScreen.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The toast: one short message near the top of the screen, held for two seconds and then faded out. A new message
/// replaces the one on screen. Models reach it through `Notices`.
class ShortInfo : public XScreen, public Singleton<ShortInfo> {
public:
    /// The text may be a text key. A sound plays at most every two seconds.
    static void info(std::string_view text = {}, std::string_view icon = Notices::INFO_ICON,
                     std::string_view sound = {});

    ShortInfo() : XScreen(true) {}

    std::string_view className() const override { return "screens::ShortInfo"; }
    void setMessage(std::string_view text, std::string_view icon, std::string_view sound);

protected:
    void setUp() override;

private:
    void build();
    void fitBoxTo(std::string_view text);
    void playSound(std::string_view sound);
    void fadeOut();

    Ref<XText> mMeasuringText; ///< never shown
    std::int64_t mLastSoundTime = 0;
    DelayData mFadeDelay;
};

} // namespace quellan
