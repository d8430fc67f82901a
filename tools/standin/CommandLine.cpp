/*
 * Turns arguments of the form `--name=value` into a CommandLine. parse() splits each argument and
 * hands both halves to apply(), which picks the field by name and has numberIn() check the numeric
 * values. Fields that no argument names keep their defaults, and a repeated option overwrites the
 * earlier one. The first argument that is unknown or out of range ends the parse with an
 * exception.
 */
#include "standin/CommandLine.h"

#include <fmt/core.h>

#include <cstddef>
#include <stdexcept>
#include <string_view>

#include "support/GameRules.h"
#include "support/Numbers.h"

namespace quellan::standin {
namespace {

constexpr int MAX_PORT = 65535;
constexpr int MAX_SEED = 1000000000;
constexpr int MAX_NEIGHBOURS = 500;
constexpr double MIN_SPEED = 0.01;
constexpr double MAX_SPEED = 1000;

double numberIn(std::string_view name, std::string_view text, double least, double most) {
    const double number = parseNumber(text);
    // Written as a negated range so that a NaN fails as well. Empty text is refused separately,
    // which makes `--seed` without a value an error.
    if (text.empty() || !(number >= least && number <= most)) {
        throw std::invalid_argument(fmt::format("{} takes a number from {} to {}", name, least, most));
    }
    return number;
}

void apply(CommandLine& line, std::string_view name, std::string_view value) {
    const auto upTo = [&](int most) { return toInt(numberIn(name, value, 0, most)); };
    if (name == "--help") {
        // The value is ignored and parsing goes on, so a bad argument after `--help` still throws.
        line.wantsHelp = true;
    } else if (name == "--master-port") {
        line.masterPort = upTo(MAX_PORT);
    } else if (name == "--account-port") {
        line.accountPort = upTo(MAX_PORT);
    } else if (name == "--game-port") {
        line.gamePort = upTo(MAX_PORT);
    } else if (name == "--state") {
        line.stateFile = value;
    } else if (name == "--assets") {
        line.assets = value;
    } else if (name == "--seed") {
        line.options.seed = upTo(MAX_SEED);
    } else if (name == "--era") {
        line.options.era = upTo(LAST_ERA);
    } else if (name == "--neighbours") {
        line.options.neighbours = upTo(MAX_NEIGHBOURS);
    } else if (name == "--speed") {
        line.options.speed = numberIn(name, value, MIN_SPEED, MAX_SPEED);
    } else {
        throw std::invalid_argument(fmt::format("there is no option {}; see --help", name));
    }
}

} // namespace

CommandLine CommandLine::parse(std::span<const std::string_view> arguments) {
    CommandLine line;
    for (const std::string_view argument : arguments) {
        const std::size_t equals = argument.find('=');
        // Without `=`, `equals` is npos and the name is the whole argument. The split is at the
        // first `=`, so `--state=a=b` gives the value `a=b`.
        apply(line, argument.substr(0, equals), equals == argument.npos ? "" : argument.substr(equals + 1));
    }
    return line;
}

std::string_view CommandLine::help() {
    return R"(Usage: quellan-standin [options]
Stands in for Quellan's master, account and game servers, on 127.0.0.1 only.

  --master-port=N    default 8470; 0 takes any free port
  --account-port=N   default 8471
  --game-port=N      default 8472
  --state=FILE       keeps the round in this file, and goes on with it until its end
  --assets=FOLDER    the baked assets, for the map; default ../assets from the program
  --speed=X          seconds of game time to a second; default 1

For a new round:
  --seed=N           default 1
  --era=N            0 to 7; default 0
  --neighbours=N     players whom the server plays; default 40
)";
}

} // namespace quellan::standin
