#include "support/Log.h"

#include <cstddef>
#include <cstdio>
#include <mutex>
#include <utility>
#include <vector>

namespace quellan {
namespace {

struct Sinks {
    std::recursive_mutex mutex;
    std::vector<LogSink*> list;
};

Sinks& sinks() {
    // Never destroyed: sinks may outlive the other statics.
    static Sinks& all = *new Sinks;
    return all;
}

} // namespace

LogSink::LogSink(std::function<void(const LogLine&)> receive, bool echoes)
    : mReceive(std::move(receive)), mEchoes(echoes) {
    const std::lock_guard lock(sinks().mutex);
    sinks().list.push_back(this);
}

LogSink::~LogSink() {
    const std::lock_guard lock(sinks().mutex);
    std::erase(sinks().list, this);
}

void writeLog(const LogLine& line) {
    const std::lock_guard lock(sinks().mutex);
    bool echo = line.level == LogLevel::Warning;
    for (std::size_t i = 0; i < sinks().list.size(); ++i) {
        echo = echo && sinks().list[i]->mEchoes;
        sinks().list[i]->mReceive(line);
    }
    if (echo) {
        std::fputs(fmt::format("warning: {}\n", line.text).c_str(), stderr);
    }
}

} // namespace quellan
