#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "support/Value.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"
#include "system/locale/Languages.h"

namespace quellan {

/// Holds the string table and the current language, and finds the text of a key. Placeholders and the texts of
/// numbers and times are `Loca`'s, through which the rest of the game translates.
class LocalisationManager : public XEventDispatcher, public Singleton<LocalisationManager> {
public:
    /// Any code is accepted; a language without texts shows the English ones.
    static void setLanguage(std::string_view code) { instance().mLanguage = code; }
    const std::string& language() const { return mLanguage; }

    /// The known language that suits a device's list of preferred languages.
    static std::string getDefaultLanguage(const std::vector<std::string>& preferred);

    /// The text of the key, or the key itself when there is none. A text key that is missing is logged once.
    std::string_view text(std::string_view key);
    bool hasTranslation(std::string_view key) const { return entry(key).isSet(); }

private:
    const Value& entry(std::string_view key) const;
    void reportMissing(std::string_view key);

    std::string mLanguage{Languages::ENGLISH};
    std::set<std::string, std::less<>> mReportedKeys;
};

} // namespace quellan
