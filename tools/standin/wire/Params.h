#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "support/Value.h"

namespace quellan::standin {

/// The body of a request, read strictly: a member that is missing or of the wrong kind refuses the request.
class Params {
public:
    /// As much as a text field of the client takes.
    static constexpr std::size_t LONG_TEXT = 20000;

    explicit Params(Value body);

    /// A whole number from 0 to a billion.
    int number(std::string_view key) const;
    /// The same, but 0 for a member that is missing or null.
    int optionalNumber(std::string_view key) const;
    std::vector<int> numbers(std::string_view key) const;
    /// A text of at least one and at most so many characters.
    std::string text(std::string_view key, std::size_t maxLength = LONG_TEXT) const;
    /// The same, but it may be empty or missing.
    std::string optionalText(std::string_view key, std::size_t maxLength = LONG_TEXT) const;
    /// A list of objects.
    std::vector<Params> records(std::string_view key) const;

    /// The member unchecked.
    const Value& operator[](std::string_view key) const { return mBody[key]; }

private:
    std::span<const Value> list(std::string_view key) const;

    Value mBody;
};

} // namespace quellan::standin
