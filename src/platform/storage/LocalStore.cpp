/*
 * Probes numbered names from 1 upward, so with `a.damaged-1` taken, `a` moves to `a.damaged-2`; a
 * failed rename or 1000 taken names give none.
 */
#include "platform/storage/LocalStore.h"

#include <fmt/core.h>

namespace quellan::platform {

std::optional<std::string> LocalStore::setAside(const std::string& name) {
    constexpr int MAX_COPIES = 1000;
    for (int number = 1; number <= MAX_COPIES; ++number) {
        const std::string unused = fmt::format("{}.damaged-{}", name, number);
        if (!read(unused)) {
            return rename(name, unused) ? std::optional(unused) : std::nullopt;
        }
    }
    return std::nullopt;
}

} // namespace quellan::platform
