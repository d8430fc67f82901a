/*
 * Splits a recipe line into words and options, and converts them to numbers, vectors and colours
 * when asked. The readers of numbers all end in parse, and every complaint goes through fail,
 * which names the line and does not return. Reading an option also notes its key, even on a const
 * Statement, so rejectUnusedOptions is only meaningful once everything has been read.
 */
#include "bake/meshes/Statement.h"

#include <fmt/core.h>

#include <charconv>
#include <cmath>
#include <string_view>
#include <system_error>

#include "support/Text.h"

namespace quellan::bake {

namespace {

constexpr int LARGEST_COUNT = 256;

} // namespace

Statement::Statement(const Source& source, const Source::Line& line) : mSource(&source), mLine(line.number) {
    for (const std::string& word : line.words) {
        // The first "=" divides key from value, so "a=b=c" sets a to "b=c". When a key is
        // repeated, the last value wins.
        if (const size_t sign = word.find('='); sign != std::string::npos) {
            mOptions[word.substr(0, sign)] = word.substr(sign + 1);
        } else {
            mWords.push_back(word);
        }
    }
}

const std::string& Statement::word(size_t index) const {
    if (index >= mWords.size()) {
        fail("the line is too short");
    }
    return mWords[index];
}

Statement::Numbers Statement::numbers(size_t index, size_t least, size_t most) const {
    return parse(word(index), least, most);
}

V3D Statement::vector(size_t index) const {
    const Numbers xyz = numbers(index, 3, 3);
    return {xyz[0], xyz[1], xyz[2]};
}

std::string Statement::text(const std::string& key, const std::string& fallback) const {
    // Noted even when the option is absent, which does no harm: only options that are present are
    // checked.
    mUsedOptions.insert(key);
    return has(key) ? mOptions.at(key) : fallback;
}

double Statement::number(const std::string& key, double fallback) const {
    // The fallback holds one number, so a list such as "1,2" fails as too many.
    return numbers(key, {fallback}).front();
}

Statement::Numbers Statement::numbers(const std::string& key, const Numbers& fallback) const {
    if (!has(key)) {
        return fallback;
    }
    const std::string list = text(key);
    // With a comma the list must be as long as the fallback. Without one the number is repeated:
    // "scale=2" becomes 2, 2, 2.
    return contains(list, ",") ? parse(list, fallback.size(), fallback.size())
                               : Numbers(fallback.size(), parse(list, 1, 1).front());
}

V3D Statement::vector(const std::string& key, const V3D& fallback) const {
    const Numbers xyz = numbers(key, {fallback.x, fallback.y, fallback.z});
    return {xyz[0], xyz[1], xyz[2]};
}

int Statement::count(const std::string& key, int fallback, int least) const {
    const double value = number(key, fallback);
    // The fallback goes through the same check. What passes is whole and small, so the cast below
    // loses nothing.
    if (value < least || value > LARGEST_COUNT || value != std::floor(value)) {
        fail(fmt::format("{} must be a whole number from {} to {}", key, least, LARGEST_COUNT));
    }
    return static_cast<int>(value);
}

Color Statement::color(const std::string& text) const {
    uint32_t rgb = 0;
    const char* end = text.data() + text.size();
    // Parsing stops at the first character that is not a hex digit, so it has to reach the end.
    // Six digits always fit into 32 bits.
    if (text.size() != 7 || text[0] != '#' || std::from_chars(text.data() + 1, end, rgb, 16).ptr != end) {
        fail(text + " is not a colour");
    }
    return Color::hex(rgb);
}

void Statement::inherit(const Statement& defaults) {
    // Inserting into a map leaves existing keys alone, so the line's own options win. Those taken
    // over must be used too, or rejectUnusedOptions will blame them on this line.
    mOptions.insert(defaults.mOptions.begin(), defaults.mOptions.end());
}

void Statement::rejectUnusedOptions() const {
    for (const auto& [key, value] : mOptions) {
        if (!mUsedOptions.contains(key)) {
            fail("there is no option " + key + " here");
        }
    }
}

void Statement::fail(const std::string& message) const {
    mSource->fail(mLine, message);
}

Statement::Numbers Statement::parse(const std::string& list, size_t least, size_t most) const {
    Numbers values;
    for (const std::string_view item : split(list, ",")) {
        double value = 0;
        const auto [end, error] = std::from_chars(item.data(), item.data() + item.size(), value);
        // The number must take up the whole item, so "2x" fails. from_chars also accepts "inf" and
        // "nan", which are refused here.
        if (error != std::errc{} || end != item.data() + item.size() || !std::isfinite(value)) {
            fail(list + " is not a list of numbers");
        }
        values.push_back(value);
    }
    if (values.size() < least || values.size() > most) {
        fail(fmt::format("{} has too {} numbers", list, values.size() < least ? "few" : "many"));
    }
    return values;
}

} // namespace quellan::bake
