#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "system/input/InputWrapper.h"

namespace quellan {

class StageTextField;

/// What the two kinds of wrapper share: a `StageTextField` that is on the stage for as long as the wrapper lives.
class TextFieldWrapper : public InputWrapper {
public:
    void focus() override;
    void setViewPort(const Rectangle& viewPort) override;
    void setVisible(bool visible) override;
    void setDisplayAsPassword(bool masked) override;
    void setTextAlign(std::string_view align) override;
    void setFontSize(int size) override;
    void setColor(std::uint32_t rgb) override;
    std::string text() const override;
    void setText(std::string_view text) override;

    StageTextField& field() const { return *mField; }

protected:
    TextFieldWrapper(std::string text, const Rectangle& viewPort, bool multiline);

    void setUp() override;

private:
    void onChange();

    std::string mInitialText;
    Rectangle mInitialViewPort;
    bool mMultiline;
    Ref<StageTextField> mField;
};

} // namespace quellan
