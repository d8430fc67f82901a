/*
 * Holds the time that a whole frame shares, and small helpers for random numbers, curves, texts
 * and records. `update` reads the clock into `sTimer` and clears `sLocalTime`, which `localTime`
 * fills again when it is next asked. `random` and `rand` draw from separate generators, the first
 * seeded differently in each run unless `seedRandom` is called, so drawing from one does not shift
 * the other.
 */
#include "system/utils/Utils.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <ctime>
#include <optional>
#include <random>

#include "platform/Browser.h"
#include "platform/Clock.h"
#include "support/Log.h"
#include "support/Value.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"
#include "system/math/Random.h"

namespace quellan::Utils {
namespace {

std::int64_t sTimer = 0;
std::optional<double> sLocalTime;

std::mt19937& generator() {
    static std::mt19937 sGenerator{std::random_device()()};
    return sGenerator;
}

bool isLetter(char character) {
    return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
}

bool isWordCharacter(char character) {
    return isLetter(character) || isDigit(character) || character == '_';
}

bool isMadeOf(std::string_view text, std::string_view signs) {
    return !text.empty() &&
           std::ranges::all_of(text, [signs](char c) { return isWordCharacter(c) || signs.find(c) != signs.npos; });
}

} // namespace

void update() {
    sTimer = platform::Clock::current().milliseconds();
    sLocalTime.reset();
}

std::int64_t timer() {
    return sTimer;
}

void setTimer(std::int64_t milliseconds) {
    sTimer = milliseconds;
}

std::int64_t freshTimer() {
    update();
    return sTimer;
}

double localTime() {
    if (!sLocalTime) {
        const platform::Clock& clock = platform::Clock::current();
        sLocalTime = clock.epochMilliseconds() / 1000 + clock.utcOffset();
    }
    return *sLocalTime;
}

double random() {
    // The generator gives 32 bits, and dividing by 2^32 keeps even the largest value, 4294967295,
    // below 1.
    return static_cast<double>(generator()()) / 4294967296.0;
}

void seedRandom(std::uint32_t seed) {
    generator().seed(seed);
}

Random& rand() {
    struct SharedRandom : BaseObject, Singleton<SharedRandom> {
        Random generator{0};
    };
    return SharedRandom::instance().generator;
}

double polynom(double x, std::span<const double> factors) {
    const auto factor = [&](std::size_t i) { return i < factors.size() ? factors[i] : 0; };
    // With x = 2 and the factors 1, 3 and 5 this is 1 + 6 + 20 = 27. Factors after the fourth are
    // ignored.
    return factors.empty() ? 0 : factor(0) + x * factor(1) + x * x * factor(2) + x * x * x * factor(3);
}

double polynom(double x, const Value& factors) {
    const double numbers[] = {factors[0].toNumber(0), factors[1].toNumber(0), factors[2].toNumber(0),
                              factors[3].toNumber(0)};
    return factors.empty() ? 0 : polynom(x, numbers);
}

std::string ndigits(int value, int digits) {
    // 7 with three digits gives "007", while 1234 keeps all its digits. The width is raised to at
    // least 1 because fmt throws on a negative one.
    return fmt::format("{:0>{}}", value, std::max(digits, 1));
}

std::string_view getExtension(std::string_view path) {
    // Without a dot `rfind` gives `npos`, and adding 1 wraps to 0, so the whole path is returned.
    return path.substr(path.rfind('.') + 1);
}

Value mapToDic(const Value& list, std::string_view attribute) {
    Value byKey = Value::object();
    for (const Value& record : list.values()) {
        byKey.set(record[attribute].toText(), record);
    }
    return byKey;
}

void openURL(std::string_view url) {
    if (!platform::Browser::open(url)) {
        logInfo("An address was not opened: it is no web address, or there is no browser");
    }
}

bool validMail(std::string_view text) {
    const std::size_t at = text.find('@');
    if (at == text.npos) {
        return false;
    }
    const std::string_view host = text.substr(at + 1);
    const std::size_t dot = host.find('.', 1);
    // `isMadeOf` refuses an empty host, so it must come before `front` and `back`. The first dot
    // needs a character before it and two behind it: "b.de" passes, as 1 + 2 is below 4, but "b.d"
    // does not.
    return isMadeOf(text.substr(0, at), ".!#$%&'*+-/=?^`{|}~") && isMadeOf(host, ".-") &&
           isWordCharacter(host.front()) && dot != host.npos && dot + 2 < host.size() && isLetter(host.back()) &&
           isLetter(host[host.size() - 2]);
}

std::string toW3CDTF(double epochMilliseconds) {
    // Rounding down keeps times before 1970 in their own second: -1 ms becomes -1 s, which is
    // 23:59:59 on the last day of 1969. Infinity and NaN become 0, the start of 1970.
    const double seconds = std::isfinite(epochMilliseconds) ? std::floor(epochMilliseconds / 1000) : 0;
    // The bounds lie some 317,000 years either way, which keeps the year within the `int` of
    // `std::tm`.
    const auto time = static_cast<std::time_t>(fClamp(seconds, -1e13, 1e13));
    std::tm utc{};
    gmtime_r(&time, &utc);
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}-00:00", utc.tm_year + 1900, utc.tm_mon + 1, utc.tm_mday,
                       utc.tm_hour, utc.tm_min, utc.tm_sec);
}

} // namespace quellan::Utils
