#pragma once

#include "system/input/TextFieldWrapper.h"

#include <optional>
#include <string>

namespace quellan {

/// A text field with a shadow and a settable selection, which holds the input manager's text-input lock while it
/// lives, focused or not.
class DisplayListTextWrapper final : public TextFieldWrapper {
public:
    explicit DisplayListTextWrapper(std::string text = {}, std::optional<Rectangle> viewPort = {});

    /// Also puts the caret at the end.
    void focus() override;
    void setShadow(bool shadow) override;
    /// The height of the laid-out text.
    int textHeight() const override;
    void setSelection(int begin, int end) override;

private:
    void setUp() override;
    void onDispose() override;
};

} // namespace quellan
