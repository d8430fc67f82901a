#pragma once

#include "system/input/TextFieldWrapper.h"

#include <optional>
#include <string>

namespace quellan {

/// The text field that the UI toolkit's input element lays over itself.
class StageTextWrapper final : public TextFieldWrapper {
public:
    /// The keyboard type ("default", "contact", "email") and the return key's label are wishes for a soft keyboard,
    /// which a desktop's does not follow.
    explicit StageTextWrapper(std::string text, std::optional<Rectangle> viewPort = {},
                              std::string softKeyboardType = "default", std::string returnKeyLabel = "default",
                              bool multiline = false);

    const std::string& softKeyboardType() const { return mSoftKeyboardType; }
    const std::string& returnKeyLabel() const { return mReturnKeyLabel; }
    /// The font size.
    int textHeight() const override;

private:
    std::string mSoftKeyboardType;
    std::string mReturnKeyLabel;
};

} // namespace quellan
