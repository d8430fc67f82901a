// The slash commands of the chat panel.

#include <fmt/core.h>

#include <cstddef>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/manager/VCardManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/chat/Chat.h"
#include "screens/player/PlayerInfo.h"
#include "support/Text.h"
#include "system/app/BaseApp.h"
#include "system/config/Deployment.h"
#include "system/network/ServerManager.h"

namespace quellan {

namespace {

// `first` may equal the number of words, which gives an empty text, but must not exceed it.
std::string joinFrom(const std::vector<std::string_view>& words, std::size_t first) {
    return join({words.begin() + static_cast<std::ptrdiff_t>(first), words.end()}, " ");
}

// Gives, for example, "Nova(7), Rigel(9)".
std::string listUsers(const ChatChannel& channel) {
    std::vector<std::string> users;
    for (const auto& [id, user] : channel.users()) {
        users.push_back(fmt::format("{}({})", user.name, id));
    }
    return join(users, ", ");
}

/// The action belongs to the cache, so that it still runs when the panel has been closed meanwhile.
template <class Action>
void withPlayerNamed(std::string_view name, Action action) {
    // An id of 0 means that nobody has this name. The action is captured by copy, since the answer
    // may come after this function has returned.
    const auto onId = [action](int playerId) {
        if (playerId != 0) {
            action(playerId);
        } else {
            ShortInfo::info("SID_ERROR_ENTITY_NOT_FOUND");
        }
    };
    VCardManager::instance().getPlayerIdByName(name, {&VCardManager::instance(), onId});
}

void showPlayer(std::string_view name) {
    withPlayerNamed(name, [](int playerId) { Root::addScreen(make<PlayerInfo>(playerId)); });
}

// Writes to the player through the server and not through the channel. The text is copied into the
// action, because the caller's string may be gone by the time the id is known.
void writeTo(std::string_view name, const std::string& text) {
    withPlayerNamed(name, [text](int playerId) {
        ServerManager::instance().call("message/write", {{"to", playerId}, {"text", text}}, {},
                                       Notices::failureToast());
    });
}

} // namespace

// The words are views into the line, which must outlive the call. "/show" takes all that follows
// as the name, but "/send" only one word: "/s Nova see you" writes "see you" to Nova. With fewer
// than three words, "/send" falls through to runLinkCommand(), which does not know it, and nothing
// happens. Answers appear in this panel only and are not sent to the channel.
void Chat::runCommand(std::string_view line) {
    const auto words = split(line, " ");
    const std::string_view command = words.front();
    if (command == "/show") {
        showPlayer(joinFrom(words, 1));
    } else if ((command == "/send" || command == "/s") && words.size() > 2) {
        writeTo(words[1], joinFrom(words, 2));
    } else if (command == "/version") {
        answer(fmt::format("App: {}\nID: {}\nVersion: {}\nBuild: #Local", BaseApp::name(), deployment().applicationId,
                           BaseApp::version()));
    } else if (command == "/server") {
        answer("URL: " + ServerManager::instance().gameServerURL());
    } else if (command == "/count") {
        answer(fmt::format("Online count: {}", mChatChannel->users().size()));
    } else if (command == "/online") {
        answer("Online: " + listUsers(*mChatChannel));
    } else {
        runLinkCommand(command, words.size() > 1 ? words[1] : "");
    }
}

// Without an id, "/player" links the player's own profile and "/location" the home colony. An
// unknown command ends here without a word.
void Chat::runLinkCommand(std::string_view command, std::string_view id) {
    const ProfileManager& profile = ProfileManager::instance();
    if (command == "/item") {
        // An item's id is sent as a number, whereas ids typed for the other kinds go out as text.
        sendLink(ChatDataTypes::PLUGIN, toInt(parseNumber(id)));
    } else if (command == "/player") {
        sendLink(ChatDataTypes::PLAYER, id.empty() ? Value(profile.id()) : Value(id));
    } else if (command == "/location") {
        sendLink(ChatDataTypes::LOCATION, id.empty() ? Value(profile.homeColonyId()) : Value(id));
    } else if (command == "/transporter") {
        sendLink(ChatDataTypes::TRANSPORTER, id);
    }
}

// A row without a message, by which makeRow() knows an answer. It waits in the same queue as the
// messages and so keeps its place among them.
void Chat::answer(std::string text) {
    enqueue({.answer = std::move(text)});
}

} // namespace quellan
