// Merges assets/texts/*.json into the client's one string table.

#include <fmt/core.h>

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "bake/frame/Job.h"
#include "bake/toolbox/Documents.h"
#include "support/Text.h"

namespace quellan::bake::texts {

namespace {

constexpr std::array LANGUAGES{"en-US", "de-DE"};
constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";

/// The lines on which `key` stands as a key. The parser would silently keep only one of several.
std::vector<int> linesOfKey(const Source& source, const std::string& key) {
    // A match counts only when a colon follows it, so a text whose value equals the key is passed
    // over. The search resumes one character further on, which finds every place where the quoted
    // key stands.
    const std::string quoted = '"' + key + '"';
    std::vector<int> lines;
    for (size_t at = source.text.find(quoted); at != std::string::npos; at = source.text.find(quoted, at + 1)) {
        if (trim(std::string_view(source.text).substr(at + quoted.size())).starts_with(':')) {
            lines.push_back(source.lineAt(at));
        }
    }
    return lines.empty() ? std::vector{1} : lines;
}

/// Without the note for translators.
Value shownTexts(const Value::Member& entry, const Source& source, int line) {
    Value texts;
    for (const char* language : LANGUAGES) {
        // An entry must have a text in each of LANGUAGES; an empty one ends the bake, as
        // Source::fail does not return.
        if (entry.value[language].textView().empty()) {
            source.fail(line, fmt::format("{} has no {} text", entry.key, language));
        }
        texts.set(language, entry.value[language]);
    }
    return texts;
}

void bakeTable(Workbench& bench) {
    Value table = Value::object();
    // Outlives the loop over the sources, so a key repeated in another file is caught just like
    // one repeated within a file.
    std::map<std::string, std::string> origins;
    for (const Source& source : bench.readAll("texts", ".json")) {
        const Value entries = parseJson(source);
        if (!entries.isObject()) {
            source.fail(1, "expected an object of text keys");
        }
        for (const Value::Member& entry : entries.members()) {
            for (const int line : linesOfKey(source, entry.key)) {
                const auto [origin, isNew] =
                    origins.emplace(entry.key, fmt::format("{}:{}", source.displayPath(), line));
                if (!isNew) {
                    source.fail(line, fmt::format("{} is already defined at {}", entry.key, origin->second));
                }
                table.set(entry.key, shownTexts(entry, source, line));
            }
        }
    }
    bench.write("embedded/lang.json", std::string(BYTE_ORDER_MARK) + table.toJson());
}

} // namespace

void addJobs(JobList& jobs) {
    jobs.add({"texts", {"texts"}, bakeTable});
}

} // namespace quellan::bake::texts
