#pragma once

#include <string>
#include <string_view>

#include "system/UI/XContainer.h"

namespace quellan {

/// What all rows of a chat share: a text, "uiTxtMessage", that the row's height may follow.
class ChatRow : public XContainer {
public:
    ChatRow(XLibrary* context, std::string_view look) : XContainer(context, templateLayout(look)) {}

    /// As shown.
    std::string message() const;
    /// Lays the text out now, and takes its height.
    void calcHeight();
    void update() override;

protected:
    void setUp() override;

    Weak<XText> mTxtMessage;
    /// Off for a row that keeps the height of its template.
    bool mAutoAdjust = true;

private:
    void followText();
};

} // namespace quellan
