// Reading and writing `Value` as JSON. The parser's header is slow to compile, so only this file includes it.

#include <fmt/core.h>

#include <charconv>
#include <cmath>
#include <cstddef>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/Text.h"
#include "support/Value.h"

namespace quellan {
namespace {

/// Writing, comparing and destroying a value recurse, so its depth has to be bounded.
constexpr std::size_t MAX_DEPTH = 128;

constexpr std::string_view REPLACEMENT_ESCAPE = "\\ufffd";

enum class Surrogate { None, High, Low };

/// What the escape at the start of the text stands for.
Surrogate surrogateAt(std::string_view text) {
    // Stays 0 without an escape. Fewer than four hex digits cannot reach 0xD800, so a broken
    // escape counts as none and is left for the parser to refuse.
    unsigned unit = 0;
    if (text.starts_with("\\u") && text.size() >= REPLACEMENT_ESCAPE.size()) {
        std::from_chars(text.data() + 2, text.data() + REPLACEMENT_ESCAPE.size(), unit, 16);
    }
    return unit < 0xD800 || unit > 0xDFFF ? Surrogate::None : unit < 0xDC00 ? Surrogate::High : Surrogate::Low;
}

/// A server that counts in UTF-16 can cut a text inside a character, and the parser refuses half a surrogate pair.
std::string withoutLoneSurrogates(std::string_view json) {
    constexpr std::size_t LENGTH = REPLACEMENT_ESCAPE.size();
    std::string mended(json);
    // The step of two also passes over an escaped backslash.
    for (std::size_t at = json.find('\\'); at != json.npos; at = json.find('\\', at + 2)) {
        const Surrogate half = surrogateAt(json.substr(at));
        if (half == Surrogate::High && surrogateAt(json.substr(at + LENGTH)) == Surrogate::Low) {
            at += LENGTH;
        } else if (half != Surrogate::None) {
            mended.replace(at, LENGTH, REPLACEMENT_ESCAPE);
        }
    }
    return mended;
}

// Builds a value from the parser's events. Each container grows on the stack `mOpen` and joins its
// parent only when it closes; a callback that returns false stops the parse.
class Builder final : public nlohmann::json_sax<nlohmann::json> {
public:
    Value result;
    std::string error;

    bool null() override { return add(nullptr); }
    bool boolean(bool flag) override { return add(flag); }
    bool number_integer(number_integer_t number) override { return add(number); }
    bool number_unsigned(number_unsigned_t number) override { return add(number); }
    bool number_float(number_float_t number, const string_t&) override { return add(number); }
    bool string(string_t& text) override { return add(std::move(text)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return open(Value::object()); }
    bool end_object() override { return close(); }
    bool start_array(std::size_t) override { return open(Value::array()); }
    bool end_array() override { return close(); }

    bool key(string_t& name) override {
        // Waits in the object's own entry while a nested value is built: in {"a": [1]} the array
        // gets an entry of its own, and on closing is set under "a".
        mOpen.back().key = std::move(name);
        return true;
    }

    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& failure) override {
        error = failure.what();
        return false;
    }

private:
    bool add(Value value) {
        if (mOpen.empty()) {
            result = std::move(value);
        } else if (auto& [key, parent] = mOpen.back(); parent.isArray()) {
            parent.push(std::move(value));
        } else {
            // A repeated key overwrites the earlier value and keeps its place.
            parent.set(key, std::move(value));
        }
        return true;
    }

    bool open(Value container) {
        // 128 containers may be open at once; the next one ends the parse.
        if (mOpen.size() == MAX_DEPTH) {
            error = "nested too deeply";
            return false;
        }
        mOpen.emplace_back("", std::move(container));
        return true;
    }

    bool close() {
        // Taken out before the pop, so that `add` finds the parent on top, or no entry when this
        // was the outermost.
        Value finished = std::move(mOpen.back().value);
        mOpen.pop_back();
        return add(std::move(finished));
    }

    /// The unfinished containers, each with the key that its next member gets.
    std::vector<Value::Member> mOpen;
};

class Writer {
public:
    explicit Writer(int indent) : mIndent(indent) {}

    std::string json;

    void write(const Value& value) {
        if (value.isText()) {
            writeText(value.textView());
        } else if (value.isArray() || value.isObject()) {
            writeContainer(value);
        } else {
            // The fallback spells null as well as an absent item, which keeps the later items of
            // an array at their indexes.
            json += value.isNumber() && !std::isfinite(value.toNumber()) ? "null" : value.toText("null");
        }
    }

private:
    void writeText(std::string_view text) {
        constexpr std::u32string_view ESCAPED = U"\"\\\n\r\t\b\f";
        constexpr std::string_view ESCAPES = "\"\\nrtbf";
        json += '"';
        while (!text.empty()) {
            const char32_t character = takeCharacter(text);
            if (const std::size_t at = ESCAPED.find(character); at != ESCAPED.npos) {
                json += {'\\', ESCAPES[at]};
            } else if (character < U' ') {
                json += fmt::format("\\u{:04x}", static_cast<unsigned>(character));
            } else {
                appendCharacter(json, character);
            }
        }
        json += '"';
    }

    void writeContainer(const Value& container) {
        json += container.isArray() ? '[' : '{';
        ++mDepth;
        bool first = true;
        const auto beginEntry = [&] {
            json += std::exchange(first, false) ? "" : ",";
            breakLine();
        };
        for (const Value& item : container.items()) {
            beginEntry();
            write(item);
        }
        for (const auto& [key, value] : container.members()) {
            if (!value.isAbsent()) {
                beginEntry();
                writeText(key);
                json += mIndent > 0 ? ": " : ":";
                write(value);
            }
        }
        --mDepth;
        // Nothing was written when the container is empty or has only absent members, so it closes
        // on the same line as [] or {}. The depth is lowered first to line the bracket up with its
        // opener.
        if (!first) {
            breakLine();
        }
        json += container.isArray() ? ']' : '}';
    }

    void breakLine() {
        if (mIndent > 0) {
            json.append("\n").append(mDepth * mIndent, ' ');
        }
    }

    int mIndent;
    std::size_t mDepth = 0;
};

} // namespace

std::optional<Value> Value::parse(std::string_view json, std::string* error) {
    Builder builder;
    if (nlohmann::json::sax_parse(json, &builder)) {
        return std::move(builder.result);
    }
    // Tried only after a failure, so valid text is never rewritten. The mended text has no lone
    // halves left and passes through unchanged next time, which ends the recursion. Its length is
    // the same, so error positions still fit the given text.
    if (const std::string mended = withoutLoneSurrogates(json); mended != json) {
        return parse(mended, error);
    }
    if (error) {
        *error = builder.error;
    }
    return std::nullopt;
}

std::string Value::toJson(int indent) const {
    Writer writer(indent);
    writer.write(*this);
    return std::move(writer.json);
}

} // namespace quellan
