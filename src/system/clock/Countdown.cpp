/*
 * Writes the remaining time to the text at setup and after each tick. The base setup comes first
 * because it may set the start time from which the remaining time is counted.
 */
#include "system/clock/Countdown.h"

#include <string_view>

#include "system/UI/XText.h"
#include "system/locale/Loca.h"

namespace quellan {

Countdown::Countdown(int duration, bool start, XText* text, std::string_view format)
    : TickObject(duration, start), mTxtElement(text), mFormat(format) {}

void Countdown::setUp() {
    TickObject::setUp();
    writeText();
}

void Countdown::tick() {
    TickObject::tick();
    writeText();
}

void Countdown::writeText() {
    if (mTxtElement) {
        mTxtElement->setPlainText(Loca::time(remaining(), mFormat));
    }
}

} // namespace quellan
