#pragma once

#include <string>
#include <string_view>

#include "system/clock/TickObject.h"

namespace quellan {

class XText;

/// A tick object that keeps its remaining time written in a text element.
class Countdown : public TickObject {
public:
    /// `format` is the text key of a time format.
    explicit Countdown(int duration, bool start = true, XText* text = nullptr,
                       std::string_view format = "SID_COUNTDOWN");

    void tick() override;

protected:
    void setUp() override;

private:
    void writeText();

    Weak<XText> mTxtElement;
    std::string mFormat;
};

} // namespace quellan
