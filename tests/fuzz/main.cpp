// Runs a fuzz target without libFuzzer: its seeds, then repeatable mutations of them.
//
//     -runs=N       how many mutations
//     -seeds=DIR    only write the seeds there, as a corpus for libFuzzer

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <fstream>
#include <random>
#include <string_view>
#include <vector>

#include "fuzz/Fuzz.h"
#include "support/Log.h"
#include "support/Numbers.h"
#include "system/basic/ObjectHeap.h"

using namespace quellan;

namespace {

// Makes one change in place, drawn from six, the last two of which set a single byte to a random
// value. A cut at position 0 can leave nothing, and such an input then passes through later calls
// unchanged, because drawing a position from it would mean a modulo by zero.
void mutate(Bytes& input, std::mt19937& random) {
    if (input.empty()) {
        return;
    }
    // Headers decide most, so half of the changes go near the front.
    const std::size_t at = random() % (random() % 2 ? input.size() : std::min<std::size_t>(input.size(), 64));
    const auto place = input.begin() + static_cast<std::ptrdiff_t>(at);
    // Since the position lies below the size, the range holds 1 to 8 bytes and stays inside the
    // input: with 10 bytes and position 7, at most 3 are taken.
    const auto length = static_cast<std::ptrdiff_t>(std::min<std::size_t>(1 + random() % 8, input.size() - at));
    switch (random() % 6) {
        case 0:
            input.resize(at);
            break;
        case 1:
            input.erase(place, place + length);
            break;
        case 2:
            std::fill_n(place, length, random() % 2 ? 0xFF : 0);
            break;
        case 3:
            *place = input[random() % input.size()];
            break;
        default:
            *place = static_cast<std::uint8_t>(random());
    }
}

void feed(const Bytes& input) {
    LLVMFuzzerTestOneInput(input.data(), input.size());
    collectGarbage();
}

} // namespace

int main(int argc, char** argv) {
    const LogSink mute([](const LogLine&) {}, false);
    const std::vector<Bytes> seeds = test::fuzzSeeds();
    const std::string_view option = argc > 1 ? argv[1] : "-runs=2000";
    // Without an equals sign find returns npos, and adding 1 wraps that to 0, so the whole option
    // becomes the argument.
    const std::string_view argument = option.substr(option.find('=') + 1);

    if (option.starts_with("-seeds=")) {
        for (std::size_t i = 0; i < seeds.size(); ++i) {
            std::ofstream(fmt::format("{}/seed{}", argument, i), std::ios::binary) << asText(seeds[i]);
        }
    } else {
        std::ranges::for_each(seeds, feed);
        std::mt19937 random(1);
        for (int run = toInt(parseNumber(argument)); run > 0; --run) {
            // Works on a copy that takes one to four changes, so the seeds stay whole for the runs
            // that follow.
            Bytes input = seeds.at(random() % seeds.size());
            for (auto changes = 1 + random() % 4; changes > 0; --changes) {
                mutate(input, random);
            }
            feed(input);
        }
    }
    shutDownObjects();
}
