/*
 * Logs an error caught by `guarded` as a warning, without rethrowing it.
 */
#include "system/basic/UncaughtErrors.h"

#include "support/Log.h"

namespace quellan {

void UncaughtErrors::onUncaughtError(const std::exception& error) {
    logWarning("Uncaught error: {}", error.what());
}

} // namespace quellan
