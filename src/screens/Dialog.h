#pragma once

#include <string>
#include <string_view>

#include "system/UI/XScreen.h"

namespace quellan {

/// What pop-ups and the text entry share: a modal box with a title, a message and an icon. It is no game screen, so
/// opening another screen does not close it, and several may be open at once.
class Dialog : public XScreen {
protected:
    /// Title and message are text keys or finished texts. Without an icon, the layout's stays.
    Dialog(std::string_view title, std::string_view message, std::string_view icon)
        : mTitle(title), mMessage(message), mIcon(icon) {}

    void setUp() override;
    void onLoadComplete() override;

private:
    std::string mTitle;
    std::string mMessage;
    std::string mIcon;
};

} // namespace quellan
