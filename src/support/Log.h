#pragma once

// The log that every layer writes to. No line may hold a password, a digest or a token.

#include <fmt/core.h>

#include <functional>
#include <string_view>
#include <utility>

namespace quellan {

enum class LogLevel { Info, Warning };

struct LogLine {
    LogLevel level;
    std::string_view tag;
    std::string_view text;
};

/// Receives every line for as long as it lives. While there is none that `echoes` is false for, warnings also go to
/// the standard error stream.
class LogSink {
public:
    explicit LogSink(std::function<void(const LogLine&)> receive, bool echoes = true);
    ~LogSink();
    LogSink(const LogSink&) = delete;
    LogSink& operator=(const LogSink&) = delete;

private:
    friend void writeLog(const LogLine& line);

    std::function<void(const LogLine&)> mReceive;
    bool mEchoes;
};

void writeLog(const LogLine& line);

template <class... Args>
void logInfo(fmt::format_string<Args...> format, Args&&... args) {
    writeLog({LogLevel::Info, "APP", fmt::format(format, std::forward<Args>(args)...)});
}

/// Something is wrong with a file, an answer or the code. A test that does not expect the warning fails.
template <class... Args>
void logWarning(fmt::format_string<Args...> format, Args&&... args) {
    writeLog({LogLevel::Warning, "APP", fmt::format(format, std::forward<Args>(args)...)});
}

} // namespace quellan
