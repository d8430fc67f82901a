/*
 * Reads typed members out of a request's JSON body and throws a Refusal at the first one that does
 * not fit. The public readers rest on a few shared checks: wholeNumber for single numbers, list
 * for the collections and optionalText for texts.
 */
#include "standin/wire/Params.h"

#include <fmt/core.h>

#include <cmath>
#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "standin/wire/Refusal.h"
#include "support/Text.h"

namespace quellan::standin {
namespace {

constexpr double MAX_NUMBER = 1e9;
constexpr std::size_t MAX_LIST_SIZE = 5000;

void expect(bool condition, std::string_view key, std::string_view kind) {
    if (!condition) {
        // The message is built from the key and the expected kind, so the client's value stays out
        // of it.
        throw Refusal(Error::WRONG_PARAMS, fmt::format("{} has to be {}", key, kind));
    }
}

int wholeNumber(const Value& value, std::string_view key) {
    const double number = value.toNumber();
    // The upper limit keeps the number within an int; 2.5 fails because its floor is 2.
    expect(value.isNumber() && number >= 0 && number <= MAX_NUMBER && number == std::floor(number), key,
           "a whole number");
    return value.toInt();
}

} // namespace

Params::Params(Value body) : mBody(std::move(body)) {
    // Checks the member, since `body` has already been moved from.
    require(mBody.isObject(), Error::WRONG_PARAMS, "a JSON object is expected");
}

int Params::number(std::string_view key) const {
    return wholeNumber(mBody[key], key);
}

int Params::optionalNumber(std::string_view key) const {
    // Only an unset member becomes 0; one that is set still has to pass every check, so -1 is
    // refused.
    return mBody[key].isSet() ? number(key) : 0;
}

std::vector<int> Params::numbers(std::string_view key) const {
    for (const Value& item : list(key)) {
        expect(item.isNumber(), key, "a list of numbers");
    }
    return mBody[key].toInts();
}

std::string Params::text(std::string_view key, std::size_t maxLength) const {
    std::string text = optionalText(key, maxLength);
    // A missing member and an empty text both arrive here as empty.
    expect(!text.empty(), key, "given");
    return text;
}

std::string Params::optionalText(std::string_view key, std::size_t maxLength) const {
    const Value& value = mBody[key];
    expect(!value.isSet() || value.isText(), key, "a text");
    expect(characterCount(value.textView()) <= maxLength, key, "shorter");
    return value.toText();
}

std::vector<Params> Params::records(std::string_view key) const {
    const std::span<const Value> items = list(key);
    return std::vector<Params>(items.begin(), items.end());
}

std::span<const Value> Params::list(std::string_view key) const {
    // A list of 5000 items passes, one of 5001 is refused.
    expect(mBody[key].isArray() && mBody[key].size() <= MAX_LIST_SIZE, key, "a list");
    return mBody[key].items();
}

} // namespace quellan::standin
