/*
 * Runs the JSON and XML parsers on a source and hands back the parsed root; a failed parse ends in
 * Source::fail, at the line read out of the parser's message.
 */
#include "bake/toolbox/Documents.h"

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace quellan::bake {

namespace {

/// The parsers put "line N" into their messages.
[[noreturn]] void failWith(const Source& source, const std::string& error) {
    constexpr std::string_view LABEL = "line ";
    int line = 1;
    if (const size_t label = error.find(LABEL); label != std::string::npos) {
        std::from_chars(error.data() + label + LABEL.size(), error.data() + error.size(), line);
    }
    source.fail(line, error);
}

} // namespace

Value parseJson(const Source& source) {
    std::string error;
    std::optional<Value> value = Value::parse(source.text, &error);
    if (!value) {
        failWith(source, error);
    }
    return std::move(*value);
}

platform::XmlElement parseXml(const Source& source) {
    std::string error;
    std::optional<platform::XmlElement> root = platform::parseXml(source.text, &error);
    if (!root) {
        failWith(source, error);
    }
    return std::move(*root);
}

} // namespace quellan::bake
