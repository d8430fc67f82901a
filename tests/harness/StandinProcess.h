#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "harness/ChildProcess.h"
#include "platform/Files.h"
#include "support/Text.h"

namespace quellan::test {

/// A running `quellan-standin`, on free ports.
class StandinProcess : public ChildProcess {
public:
    /// Returns when it listens, or has given up.
    explicit StandinProcess(std::vector<std::string> arguments)
        : ChildProcess(command(std::move(arguments))), greeting(firstLine()) {}

    std::string masterUrl() const { return wordAfter("master"); }
    std::string accountUrl() const { return wordAfter("account"); }
    std::string gameUrl() const { return wordAfter("game"); }

    // Set after the base class has started the process, since it is read from that process.
    const std::string greeting;

private:
    // Static, because it runs before the base class is constructed.
    static std::vector<std::string> command(std::vector<std::string> arguments) {
        arguments.insert(arguments.begin(), {platform::executableFolder() + "/quellan-standin", "--master-port=0",
                                             "--account-port=0", "--game-port=0"});
        return arguments;
    }

    // In "master A account B", the label "account" gives "B". A label that is missing or comes
    // last makes `at` throw.
    std::string wordAfter(std::string_view label) const {
        const std::vector<std::string_view> words = split(greeting, " ");
        return std::string(words.at(std::ranges::find(words, label) - words.begin() + 1));
    }
};

} // namespace quellan::test
