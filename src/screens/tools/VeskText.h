#pragma once

#include <array>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "system/events/XEventDispatcher.h"

namespace quellan {

class XText;

/// A translated text in which placeholders such as "_PLAYER00" become the name of the player, colony, factory or guild
/// whose id is that parameter. A name that has to be fetched first is "…" until it arrives.
class VeskText : public XEventDispatcher {
public:
    static constexpr std::string_view TAG_PLAYER = "_PLAYER";
    static constexpr std::string_view TAG_COLONY = "_COLONY";
    static constexpr std::string_view TAG_FACTORY = "_FACTORY";
    static constexpr std::string_view TAG_GUILD = "_GUILD";
    static constexpr std::array TAGS{TAG_PLAYER, TAG_COLONY, TAG_FACTORY, TAG_GUILD};

    explicit VeskText(std::string_view textOrKey, std::vector<Value> params = {}, XText* target = nullptr);

    const std::string& text() const { return mText; }

protected:
    void setUp() override;

private:
    void resolve();
    /// Takes a placeholder off the front of `rest` and returns its name; nothing when there is none or it is unknown.
    std::optional<std::string> takeName(std::string_view& rest);
    std::optional<std::string> nameOf(std::string_view tag, int id);
    std::optional<std::string> playerName(int id);
    std::optional<std::string> guildName(int id);
    void onCardArrived(XEvent& event);

    std::string mTranslation; ///< every pass starts from it, so that no name is ever searched for placeholders
    std::string mText;
    std::vector<Value> mParams;
    Weak<XText> mTextTarget;
    std::set<int> mPlayerIds; ///< awaited
    std::set<int> mGuildIds;
};

} // namespace quellan
