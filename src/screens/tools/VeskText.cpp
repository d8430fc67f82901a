/*
 * Builds a text by replacing placeholders in a translation with names looked up by id. Each pass
 * of resolve() reads the translation from front to back, taking a name where takeName() finds one
 * and copying a single character otherwise. Player and guild names that are not there yet are
 * noted in the two id sets, and the arrival of such a card starts a new pass. The result is kept
 * in mText and also written to the target, if there is one.
 */
#include "screens/tools/VeskText.h"

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/manager/VCardManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Factory.h"
#include "system/UI/XText.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr int INDEX_DIGITS = 2;
constexpr const char* AWAITED = "…";

std::optional<std::string> colonyName(int id) {
    const Colony* colony = EntityManager::instance().getColony(id);
    return colony ? std::optional(colony->name()) : std::nullopt;
}

// Reads as the colony's name, a space and the factory's. If either entity is not found there is no
// name at all.
std::optional<std::string> factoryName(int id) {
    const Factory* factory = EntityManager::instance().getFactory(id);
    const std::optional<std::string> colony = factory ? colonyName(factory->colonyId()) : std::nullopt;
    return colony ? std::optional(*colony + " " + factory->name()) : std::nullopt;
}

} // namespace

VeskText::VeskText(std::string_view textOrKey, std::vector<Value> params, XText* target)
    : mTranslation(Loca::translate(textOrKey, params)), mParams(std::move(params)), mTextTarget(target) {}

void VeskText::setUp() {
    XEventDispatcher::setUp();
    resolve();
}

void VeskText::resolve() {
    mText.clear();
    for (std::string_view rest = mTranslation; !rest.empty();) {
        if (const std::optional<std::string> name = takeName(rest)) {
            mText += *name;
        } else {
            // Copies byte by byte, which keeps multi-byte characters whole because their bytes
            // stay in order.
            mText += rest.front();
            rest.remove_prefix(1);
        }
    }
    if (mTextTarget) {
        mTextTarget->setPlainText(mText);
    }
}

std::optional<std::string> VeskText::takeName(std::string_view& rest) {
    // No tag is the beginning of another, so at most one can match and their order does not
    // matter.
    const auto tag =
        std::ranges::find_if(TAGS, [&](std::string_view candidate) { return rest.starts_with(candidate); });
    if (tag == TAGS.end()) {
        return std::nullopt;
    }
    // From the highest index down, so that 100 is not read as 10.
    for (int index = static_cast<int>(mParams.size()) - 1; index >= 0; --index) {
        const std::string digits = Utils::ndigits(index, INDEX_DIGITS);
        if (rest.substr(tag->size()).starts_with(digits)) {
            std::optional<std::string> name = nameOf(*tag, mParams[index].toInt());
            // With an unknown name `rest` stays as it was, and the placeholder ends up in the text
            // literally. For "_PLAYER00" nine characters are taken off.
            rest.remove_prefix(name ? tag->size() + digits.size() : 0);
            return name;
        }
    }
    return std::nullopt;
}

std::optional<std::string> VeskText::nameOf(std::string_view tag, int id) {
    if (tag == TAG_PLAYER) {
        return playerName(id);
    }
    if (tag == TAG_GUILD) {
        return guildName(id);
    }
    // Whatever is left counts as a factory, so a tag added to TAGS needs its own branch here.
    return tag == TAG_COLONY ? colonyName(id) : factoryName(id);
}

std::optional<std::string> VeskText::playerName(int id) {
    if (const VCardPlayerData* card = VCardManager::instance().getPlayerData(id)) {
        return card->name();
    }
    // The id has to be noted, since onCardArrived() ignores cards that nobody waits for.
    mPlayerIds.insert(id);
    registerXEventListener(VCardManager::instance(), VCardManager::PLAYER_UPDATE, &VeskText::onCardArrived);
    return AWAITED;
}

std::optional<std::string> VeskText::guildName(int id) {
    if (const Value guild = VCardManager::instance().getGuildData(id); guild.isSet()) {
        return guild["name"].toText();
    }
    mGuildIds.insert(id);
    registerXEventListener(VCardManager::instance(), VCardManager::GUILD_UPDATE, &VeskText::onCardArrived);
    return AWAITED;
}

void VeskText::onCardArrived(XEvent& event) {
    std::set<int>& awaited = event.type == VCardManager::PLAYER_UPDATE ? mPlayerIds : mGuildIds;
    // Erased before the new pass, which notes the id again if its card still cannot be found.
    if (awaited.erase(event.data.toInt()) > 0) {
        resolve();
    }
}

} // namespace quellan
