#pragma once

#include "support/Log.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace quellan {

class ConsoleOverlay;
class ConsoleTab;
class ConsoleTrace;
class StageContainer;

/// Keeps the last lines of the log, and can show them in a debug overlay with graphs and counters. The overlay is seen
/// only where someone attaches it: `Console::init(&Stage::instance().layer())`.
class Console final : public BaseObject, public Singleton<Console> {
public:
    static constexpr std::string_view TAG_APP = "APP";
    static constexpr std::string_view TAG_GFX = "GFX";
    static constexpr std::string_view TAG_XUI = "XUI";
    static constexpr std::string_view TAG_TIME = "Time";
    static constexpr int PANEL_HEIGHT = 100;

    /// No line may hold a password, a digest or a token.
    static void log(std::string_view text, std::string_view tag = TAG_APP);
    /// Logs the text with the milliseconds since the last call.
    static void messure(std::string_view text, std::string_view tag = TAG_TIME);
    static ConsoleTrace& trace();
    /// The colour is six hexadecimal digits.
    static void setTagHexColor(std::string_view tag, std::string_view color);

    /// Counts toward the current frame.
    static void add3DStats(int faces, int drawCalls = 1);
    /// Shown among the counters, until another value comes under the same label.
    static void addExtraInfo(Value value, std::string_view label);
    static const Value& extraInfo() { return instance().mExtraInfo; }

    /// Builds the overlay, once, and puts it into the target if one is given.
    static void init(StageContainer* target = nullptr);
    static ConsoleOverlay& getContainer();
    /// Start and stop the overlay's measuring.
    static void activate();
    static void deactivate();
    /// Shows or hides the panel.
    static void enable(bool on);
    static const std::vector<Ref<ConsoleTab>>& getTabs();
    static void addTab(Ref<ConsoleTab> tab);
    static int getHeight() { return PANEL_HEIGHT; }

private:
    void setUp() override;
    void onDispose() override;

    std::optional<LogSink> mSink;
    Ref<ConsoleTrace> mTrace;
    Ref<ConsoleOverlay> mOverlay;
    std::int64_t mLastMeasurement = 0;
    Value mExtraInfo;
};

} // namespace quellan
