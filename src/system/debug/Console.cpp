/*
 * Joins the log to a trace and an optional overlay, behind static functions that share one
 * instance. A line goes out through the common log and comes back through the sink into the trace,
 * so lines written elsewhere arrive there as well. The overlay is built by the first call of
 * init(), which the functions that need the overlay make themselves.
 */
#include "system/debug/Console.h"

#include <fmt/core.h>

#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "system/debug/ConsoleOverlay.h"
#include "system/debug/ConsoleTrace.h"
#include "system/utils/Utils.h"

namespace quellan {

void Console::setUp() {
    BaseObject::setUp();
    mTrace = registerObject(make<ConsoleTrace>());
    // The trace must exist by now, because the sink hands it each line.
    mSink.emplace([this](const LogLine& line) { mTrace->log(line.text, line.tag); });
}

void Console::onDispose() {
    // Stops listening before the base disposal, so that no line reaches the trace during it.
    mSink.reset();
    BaseObject::onDispose();
}

void Console::log(std::string_view text, std::string_view tag) {
    instance(); // It listens to the log from its first use on.
    writeLog({LogLevel::Info, tag, text});
}

void Console::messure(std::string_view text, std::string_view tag) {
    const std::int64_t now = Utils::freshTimer();
    // Each call starts the next measurement: calls at 1000 and 1250 make the second one print
    // 250ms. The first counts from the building of the overlay, if that came before.
    log(fmt::format("{} {}ms", text, now - std::exchange(instance().mLastMeasurement, now)), tag);
}

ConsoleTrace& Console::trace() {
    return *instance().mTrace;
}

void Console::setTagHexColor(std::string_view tag, std::string_view color) {
    trace().setTagHexColor(tag, color);
}

void Console::add3DStats(int faces, int drawCalls) {
    // Counting does not build the overlay; without one, the numbers are dropped.
    if (ConsoleOverlay* overlay = instance().mOverlay) {
        overlay->add3DStats(faces, drawCalls);
    }
}

void Console::addExtraInfo(Value value, std::string_view label) {
    instance().mExtraInfo.set(label, std::move(value));
}

void Console::init(StageContainer* target) {
    Console& console = instance();
    if (!console.mOverlay) {
        console.mLastMeasurement = Utils::freshTimer();
        setTagHexColor(TAG_TIME, "FFFF00");
        setTagHexColor(TAG_GFX, "0000FF");
        setTagHexColor(TAG_APP, "FFFFFF");
        setTagHexColor(TAG_XUI, "A0A0A0");
        console.mOverlay = console.registerObject(make<ConsoleOverlay>());
    }
    // Stands outside the check above, so an overlay built earlier without a target can still be
    // attached.
    if (target) {
        target->addChild(console.mOverlay);
    }
}

ConsoleOverlay& Console::getContainer() {
    init();
    return *instance().mOverlay;
}

void Console::activate() {
    getContainer().activate();
}

void Console::deactivate() {
    getContainer().deactivate();
}

void Console::enable(bool on) {
    getContainer().showPanel(on);
}

const std::vector<Ref<ConsoleTab>>& Console::getTabs() {
    return getContainer().tabs();
}

void Console::addTab(Ref<ConsoleTab> tab) {
    getContainer().addTab(std::move(tab));
}

} // namespace quellan
