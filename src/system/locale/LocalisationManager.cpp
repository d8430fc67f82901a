/*
 * Finds a key's text in the deployment's links or the embedded string table, which is read once on
 * first use. An entry is either one text for all languages or a set of texts by language code.
 */
#include "system/locale/LocalisationManager.h"

#include "support/Embedded.h"
#include "support/Log.h"
#include "support/Text.h"
#include "system/config/Deployment.h"

namespace quellan {
namespace {

TextMap<Value> readStringTable() {
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
    std::string_view json = embeddedFile("lang.json").value_or("{}");
    // The mark is not part of the JSON, so it is removed before parsing.
    if (json.starts_with(BYTE_ORDER_MARK)) {
        json.remove_prefix(BYTE_ORDER_MARK.size());
    }
    const Value entries = Value::parse(json).value();
    TextMap<Value> table;
    for (const auto& [key, texts] : entries.members()) {
        table.emplace(key, texts);
    }
    return table;
}

const TextMap<Value>& stringTable() {
    static const TextMap<Value> TABLE = readStringTable();
    return TABLE;
}

/// Text fields translate whatever they show, names and formats too; only a text key is expected in the table.
bool isTextKey(std::string_view text) {
    return text.starts_with("SID_") && !contains(text, " ");
}

} // namespace

// Only the first preference counts. "de-AT" is not known as a whole, so its "de" gives German;
// "fr-FR" or an empty list gives English.
std::string LocalisationManager::getDefaultLanguage(const std::vector<std::string>& preferred) {
    const std::string_view first = preferred.empty() ? std::string_view() : preferred.front();
    return std::string(Languages::contains(first) ? first
                                                  : Languages::getMatchingLanguage(first.substr(0, first.find('-'))));
}

// The view points into the stored texts or, as a fallback, at the caller's own key, which must
// then outlive it. English stands in only when the language has no entry; an empty text gives the
// key.
std::string_view LocalisationManager::text(std::string_view key) {
    const Value& texts = entry(key);
    const Value& inLanguage = texts.has(mLanguage) ? texts[mLanguage] : texts[Languages::ENGLISH];
    const std::string_view found = (texts.isText() ? texts : inLanguage).textView();
    if (!found.empty()) {
        return found;
    }
    reportMissing(key);
    return key;
}

const Value& LocalisationManager::entry(std::string_view key) const {
    const Value& link = deployment().links[key];
    const auto builtIn = stringTable().find(key);
    // A link set by the deployment wins over the table. With neither, the unset link is returned,
    // so callers always get a value to test.
    return link.isSet() || builtIn == stringTable().end() ? link : builtIn->second;
}

void LocalisationManager::reportMissing(std::string_view key) {
    // The set is asked last, so a key is recorded only when it is logged. With an empty table
    // nothing is logged, since every key would be missing.
    if (isTextKey(key) && !stringTable().empty() && mReportedKeys.emplace(key).second) {
        logWarning("No text for {}", key);
    }
}

} // namespace quellan
