#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The form for writing to the game's support. The message goes out with a description of the device.
class Support : public VeskScreen {
public:
    std::string_view className() const override { return "screens.user::Support"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void send(XButton& button);
    void onSent();

    Weak<XTextInput> mInputEmail;
    Weak<XTextInput> mInputTitle;
    Weak<XTextInput> mInputMessage;
};

} // namespace quellan
