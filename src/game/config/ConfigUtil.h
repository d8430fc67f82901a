#pragma once

#include "system/load/Task.h"

namespace quellan {

/// Fetches the game's configuration and fills the model's type tables from it. It asks again until it succeeds, and
/// owns itself meanwhile. The player's id has to be known by then.
class ConfigUtil : public Task {
public:
    static constexpr int RETRY_DELAY_MS = 3000;

    using Task::Task;

    void startTask() override;

    /// Stores every table of an answer, and hands the type tables to their owners.
    static void applyData(const Value& tables);

private:
    void onAnswer(NetRequest& request);
    void retryLater();
};

} // namespace quellan
