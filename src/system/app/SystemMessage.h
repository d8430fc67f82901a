#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/Picture.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

class StageBitmap;
class StageContainer;
class StageLabel;

/// The plain message box in the middle of the stage, for when neither the GPU nor the UI toolkit can be relied on.
class SystemMessage final : public BaseObject, public Singleton<SystemMessage> {
public:
    /// The title may hold HTML markup. The picture is the box's background; by default the built-in one.
    static void show(std::string_view title, std::string_view text, std::optional<platform::Picture> picture = {});
    static void hide();

    static bool isShown();
    /// Empty while nothing is shown.
    static std::string shownTitle();
    static std::string shownText();

private:
    void build(std::string_view title, std::string_view text, platform::Picture picture);
    void centre();

    Ref<StageContainer> mBox;
    Ref<StageBitmap> mPicture;
    Ref<StageLabel> mTitle;
    Ref<StageLabel> mText;
};

} // namespace quellan
