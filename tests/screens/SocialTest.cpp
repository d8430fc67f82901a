// Chat, guilds and news in the whole client, against the stand-in.
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/chat/ChatManager.h"
#include "game/guild/GuildManager.h"
#include "game/manager/VCardManager.h"
#include "game/newsfeed/NewsFeedManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/LayoutCheck.h"
#include "harness/Printers.h"
#include "harness/app/Gallery.h"
#include "harness/app/Home.h"
#include "platform/Browser.h"
#include "platform/window/Keys.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/chat/WebAddress.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildCreate.h"
#include "screens/guild/GuildInfo.h"
#include "screens/guild/GuildLogo.h"
#include "screens/guild/container/GuildContainer.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/overlay/LeftBlock.h"
#include "screens/player/PlayerInfo.h"
#include "screens/stats/Ranking.h"
#include "standin/game/Realm.h"
#include "system/UI/XButton.h"
#include "system/UI/XImage.h"
#include "system/UI/XList.h"
#include "system/UI/XText.h"
#include "system/UI/XTextInput.h"
#include "system/app/Stage.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

using namespace std::string_literals;

constexpr int PLUGIN = 101;
constexpr int PACKAGE = 10000;
constexpr const char* LEFT_PANEL = "uiLeftBlockContent";

// Each test begins as a registered guest called Robin who has reached the map. Adele exists only
// on the server: what she does goes through server.callAs, server.chatAs or hear, so the client
// learns of it just as it would of another player.
class Social : public Gallery {
protected:
    // The name goes into the server's record before playToMap, since later checks look for "Robin"
    // in chat lines. The registered flag is set before REGISTER_EVENT goes out, so whoever listens
    // already finds it true.
    void SetUp() override {
        createGuest();
        me = server.playerId();
        ada = server.addPlayer("Adele");
        server.realm().player(me).name = "Robin";
        playToMap();
        ProfileManager::instance().setRegistered(true);
        ProfileManager::instance().dispatchSimpleXEvent(ProfileManager::REGISTER_EVENT);
        rest();
    }

    /// Long enough for the cards to come, and for a chat to fill.
    void rest() {
        run(800);
        settle();
    }

    // Unlike a bare tap, this waits until answers and animations have passed. Use tap where a test
    // must look at the state straight after the touch.
    void click(const Target& target) {
        tap(target);
        rest();
    }

    // Sends through the button, as a player would, so commands such as "/item 101" take the same
    // way as plain lines.
    void say(std::string_view line) {
        type("uiInput", line);
        click("uiImgInput/uiBtOk");
    }

    // Founds the guild at the server alone and returns its id. When the founder is the player of
    // this client, the client has not heard of it yet: the caller must follow with
    // ProfileManager::updateData or GuildManager::init.
    int foundGuild(int founder, const std::string& name) {
        const Value emblem = {{"layers", Value::array({1, 3, 0})},
                              {"colors", Value::array({0xF0C040, 0x203050, 0x3080C0})}};
        return server
            .callAs(founder, "guild/create",
                    {{"name", name},
                     {"desc", "We haul by day and by night, and leave no colony waiting."},
                     {"motto", ""},
                     {"emblem", emblem}})["id"]
            .toInt();
    }

    // Pushes the event straight to the client without going through chatAs, so text and link may
    // be as malformed as a test likes. A null link stands for a plain message.
    void hear(const std::string& text, const Value& link = nullptr) {
        server.push(
            SocketEvent::CHAT_MESSAGE,
            {{"chan", "global"}, {"player", {{"id", ada}, {"name", "Adele"}}}, {"msg", text}, {"params", link}});
    }

    /// The chat's frames since the history was last cleared.
    std::vector<Value> chatFrames() const {
        // Frames of other kinds travel over the same socket. Those whose data names no channel are
        // dropped from the copy, and the rest keep their order, which the tests compare exactly.
        std::vector<Value> sent = server.frames();
        std::erase_if(sent, [](const Value& frame) { return !frame["data"].has("chan"); });
        return sent;
    }

    // Builds a frame in the shape the client sends, so that whole lists can be compared with
    // chatFrames.
    static Value frameOf(int event, const Value& data) { return {{"ev", event}, {"data", data}}; }
    static XList& rows() { return element<XList>("uiChatContainer/uiList"); }

    int me = 0;
    int ada = 0;
};

TEST(WebAddress, IsTheFirstOneWithoutTheSentencesPunctuation) {
    const std::pair<std::string, std::string> cases[] = {
        {"see http://a.org/x, or https://b.org", "http://a.org/x"},
        {"(https://a.org/Mars_(planet)).", "https://a.org/Mars_(planet)"},
        {"“https://a.org/ä”", "https://a.org/ä"},
        {"HTTPS://A.org is http", "https://A.org"},
        {"www.a.org", ""},
        {"www2.a.org speaks http", "https://www2.a.org"},
        {"file://a.org/etc/passwd http", "https://a.org/etc/passwd"},
        {"xhttp://host http://", ""},
        {"http://" + std::string(100'000, '!'), ""},
        {"http://" + std::string(100'000, '('), ""},
    };
    for (const auto& [text, address] : cases) {
        // The label is cut to 50 characters, or a failing long row would print 100,000 of them.
        EXPECT_EQ(findWebAddress(text), address) << text.substr(0, 50);
    }
}

TEST_F(Social, MessagesStandAtTheBottomFromTheFirst) {
    // Opens a channel that has no lines yet, because the position can only be told while the rows
    // do not fill the list. After each message the newest row, at index count - 1, must end within
    // 4 units of the list's lower edge.
    ChatChannel& empty = ChatManager::instance().getChannel(ChatManager::CHANNEL_GLOBAL_DE);
    Gameoverlay::instance().leftBlock()->openChat(&empty);
    for (const int count : {1, 2}) {
        rest();
        server.chatAs(ada, empty.name(), "Hallo");
        rest();
        ASSERT_EQ(rows().length(), count);
        EXPECT_NEAR(drawnBox(*rows().getContainerAt(count - 1)).bottom(), drawnBox(rows()).bottom(), 4) << count;
    }
}

TEST_F(Social, AChannelShowsWithItsLinesAtOnce) {
    server.chatAs(ada, "global", "Anybody here?");
    rest();
    click("uiBtChatButton");
    // A plain tap, with no rest after it: the line has to be there at once, not after another
    // exchange with the server.
    tap("uiListChannels/uiBtChannel");
    EXPECT_TRUE(showsText("Adele: Anybody here?"));
}

TEST_F(Social, TwoPlayersChatAndEveryChannelIsBackAfterADrop) {
    server.chatAs(ada, "global", "Anybody here?");
    rest();
    EXPECT_TRUE(shown("uiChatNotification"));
    click("uiBtChatButton");
    EXPECT_TRUE(showsText("Adele: Anybody here?"));
    EXPECT_FALSE(shown("uiChatNotification"));
    EXPECT_GT(rows().offset(), 0) << "A few lines stand at the bottom, above the field";

    // Cleared before typing, so the comparison below also proves that Enter sends exactly one
    // frame. "Your message" is what the field shows once it is empty again.
    server.clearHistory();
    type("uiInput", "Yes!");
    key(platform::keys::ENTER);
    rest();
    EXPECT_EQ(text("uiInput"), "Your message");
    EXPECT_EQ(chatFrames(), std::vector{frameOf(9, {{"chan", "global"}, {"msg", "Yes!"}, {"params", nullptr}})});
    EXPECT_EQ(server.framesTo(ada).back()["data"]["msg"], "Yes!");

    server.chatAs(ada, "colony_1", "Next door");
    rest();
    // The badge sits inside the row of the unread channel. Going up to that row's container and
    // down to its button finds the right channel without relying on its place in the list.
    click(element("uiLeftBlockContent/uiImgNotification").ancestor<XContainer>()->find("uiBtChannel"));
    EXPECT_TRUE(showsText("Adele: Next door"));

    // A private channel is named after both player ids, the one who opens it first. The same
    // string is expected in the subscriptions, the invitations and the frame that leaves the
    // channel.
    const std::string secret = fmt::format("private_{}_{}", me, ada);
    const Value subscribe = frameOf(8, {{"chan", secret}});
    const auto invite = [&](int id) { return frameOf(25, {{"chan", secret}, {"playerId", id}}); };
    Root::addScreen(make<Ranking>());
    Root::addScreen(make<PlayerInfo>(ada));
    rest();
    server.clearHistory();
    click("uiBtChat");
    say("Psst");
    // The list is compared in order and with its repeats, so a change in how often the client
    // subscribes or invites shows up here, even if the chat still works.
    EXPECT_EQ(chatFrames(), (std::vector{subscribe, subscribe, invite(ada), invite(me), invite(ada), invite(ada),
                                         frameOf(9, {{"chan", secret}, {"msg", "Psst"}, {"params", nullptr}})}));

    // The history is cleared after the drop, so it holds only what the client sends once it has
    // reconnected, for which three seconds are allowed.
    server.dropSocket();
    server.clearHistory();
    run(3000);
    // The server invites to the private channel again, which subscribes it once more.
    std::vector<Value> subscriptions;
    for (const std::string& name : {"colony_1"s, "global"s, "global_de-DE"s, secret, secret}) {
        subscriptions.push_back(frameOf(8, {{"chan", name}}));
    }
    EXPECT_EQ(chatFrames(), subscriptions);
    server.chatAs(ada, secret, "Still there?");
    rest();
    // The history brings back "Psst", and "Still there?" follows: two rows. Had the history been
    // added to the rows already there, "Psst" would stand twice and the count would be three.
    EXPECT_EQ(rows().length(), 2) << "the history replaces the rows";
    EXPECT_TRUE(showsText("Adele: Still there?"));

    server.clearHistory();
    click("uiBtDelete");
    const Value leave = frameOf(11, {{"chan", secret}});
    EXPECT_EQ(chatFrames(), (std::vector{frameOf(27, {{"chan", secret}, {"playerId", me}}), leave, leave}));
    EXPECT_FALSE(shown("uiChatContainer"));
}

TEST_F(Social, APrivateChatIsNamedOnceThePartnersCardIsThere) {
    // The card must be dropped and its answer held before the chat is made. With a card at hand
    // the chat would have its partner's name from the start, and the neutral title could not be
    // seen.
    VCardManager::instance().releasePlayer(ada);
    server.holdAnswers("player/short");
    ChatManager::instance().createPrivateChat(me, ada);
    rest();
    EXPECT_TRUE(showsText("Private chat"));
    server.releaseAnswers("player/short");
    rest();
    EXPECT_TRUE(showsText("Chat with Adele"));
}

TEST_F(Social, ALineThatDoesNotArriveGoesBackToItsField) {
    const std::string notice = Loca::translate("SID_SI_CHAT_OFFLINE");
    click("uiBtChatButton");
    // Sockets are refused before the drop, otherwise the client could reconnect before the line is
    // sent. The text then stays in the field, and the same text goes out with one tap after the
    // connection is back.
    server.refuseSockets(true);
    server.dropSocket();
    say("Anybody?");
    EXPECT_EQ(text("uiInput"), "Anybody?");
    EXPECT_TRUE(showsText(notice));
    server.refuseSockets(false);
    run(3000);
    click("uiImgInput/uiBtOk");
    EXPECT_EQ(text("uiInput"), "Your message");
    EXPECT_TRUE(showsText("Robin: Anybody?"));

    // From here the server swallows frames without echoing them. The line counts as sent at first
    // and the field empties; only when the socket drops with no echo received does the text return
    // to the field together with the notice.
    server.onFrame([](const std::string&) {});
    say("Hello?");
    EXPECT_EQ(text("uiInput"), "Your message");
    server.dropSocket();
    rest();
    EXPECT_EQ(text("uiInput"), "Hello?");
    EXPECT_TRUE(showsText(notice));
}

TEST_F(Social, ADoubleTapOnSendSendsTheLineAndAsksForNoOther) {
    const std::string notice = Loca::translate("SID_SI_NO_TEXT");
    click("uiBtChatButton");
    type("uiInput", "Hello");
    server.clearHistory();
    // The second tap meets a field that the first has just emptied. It must neither send again nor
    // bring the notice about missing text, which a later single tap on the empty field does bring.
    doubleTapAt(touchPoint("uiImgInput/uiBtOk"));
    rest();
    EXPECT_EQ(chatFrames().size(), 1U);
    EXPECT_FALSE(showsText(notice));
    click("uiImgInput/uiBtOk");
    EXPECT_TRUE(showsText(notice));
}

TEST_F(Social, TheChatsBadgeStaysUntilAllOfThemAreRead) {
    // Two channels hold unread lines, and the chat button opens only the global one. The badge
    // must therefore survive both that and a further global line, until the colony's channel is
    // opened too.
    server.chatAs(ada, "colony_1", "Next door");
    server.chatAs(ada, "global", "Anybody here?");
    rest();
    click("uiBtChatButton");
    EXPECT_TRUE(shown("uiChatNotification")) << "the global chat has been read";
    server.chatAs(ada, "global", "Hello?");
    rest();
    EXPECT_TRUE(shown("uiChatNotification")) << "and read on";
    click(element("uiLeftBlockContent/uiImgNotification").ancestor<XContainer>()->find("uiBtChannel"));
    EXPECT_FALSE(shown("uiChatNotification"));
}

TEST_F(Social, CommandsAndDropsSendLinksAndMail) {
    click("uiBtChatButton");
    // The link's "id" tells its kind: 1 item, 2 player, 3 location, 4 transporter. "/player"
    // without a name means the own player. The item's number is sent as a number, while location
    // and transporter keep the typed text, such as "2".
    const std::pair<std::string, Value> links[] = {
        {"/item 101", {{"id", 1}, {"itemId", 101}}},
        {"/player", {{"id", 2}, {"playerId", me}}},
        {"/location 2", {{"id", 3}, {"locationId", "2"}}},
        {"/transporter 7", {{"id", 4}, {"transporterId", "7"}}},
    };
    for (const auto& [line, link] : links) {
        say(line);
        EXPECT_EQ(chatFrames().back()["data"]["params"], link) << line;
    }
    say("/show Adele");
    ASSERT_TRUE(XScreen::isScreenOpen<PlayerInfo>());
    // Dropping the button from Adele's card on the field sends a player link of the same shape as
    // "/player", but with her id.
    dragOnto(XScreen::openScreen<PlayerInfo>()->find("uiBtGuild"), "uiInput");
    EXPECT_EQ(chatFrames().back()["data"]["params"], (Value{{"id", 2}, {"playerId", ada}}));
    VeskScreen::closeScreens();

    server.clearHistory();
    // Only "/s Adele two  words" becomes mail: "/s Adele" has no text and "/send Nobody" no such
    // recipient. The double space must reach the server unchanged. None of the five lines may go
    // to the channel, or "my secret" would be read by everybody there.
    for (const char* line : {"/nonsense", "/s Adele", "/send Nobody my secret", "/s Adele two  words", "/online"}) {
        say(line);
    }
    EXPECT_TRUE(chatFrames().empty());
    EXPECT_EQ(server.count("message/write"), 1);
    EXPECT_EQ(server.lastParams("message/write"), (Value{{"to", ada}, {"text", "two  words"}}));
    EXPECT_TRUE(showsText(fmt::format("Robin({})", me)));
}

TEST_F(Social, AnAddressOpensOnlyWhenConfirmed) {
    // Records the address in place of opening it. It is declared before the hook, so it is
    // destroyed after it and the hook never refers to a browser that is gone.
    struct : platform::Browser {
        bool launch(const std::string& address) override {
            opened = address;
            return true;
        }
        std::string opened;
    } browser;
    const Hook<platform::Browser> hook{browser};
    click("uiBtChatButton");
    hear("Look: https://example.org/map!");
    rest();
    click(rows().getContainerList().back()->find("uiBtChatContainer"));
    EXPECT_EQ(browser.opened, "");
    // The row that asked is removed while its question is still open. Confirming must work all the
    // same, so the question may not depend on the row. The address comes without the "!" that ends
    // the sentence.
    rows().clearList(true);
    click("uiContainer/uiBtOk");
    EXPECT_EQ(browser.opened, "https://example.org/map");
}

TEST_F(Social, TheQuestionShowsTheTrueHostOfAnAddressWhole) {
    // The host has 250 characters and just fits the 253 a domain name may have. With
    // "quellan.org." in front it has 262, so the last case must bring no question at all.
    const std::string longHost = std::string(240, 'w') + ".evil.test";
    // What stands before "@" is left out, since it only looks like a host, and a backslash ends
    // the host as a slash does. Letters beyond ASCII are percent-encoded, so a lookalike host
    // shows as such. A path may be cut with "…", the host may not.
    const std::pair<std::string, std::string> cases[] = {
        {"https://quellan漢.org/~a", "https://quellan%E6%BC%A2.org/%7Ea"},
        {"https://quellan.org" + std::string(400, 'W') + "@evil.test/x", "https://evil.test/x"},
        {"https://evil.test\\@quellan.org", "https://evil.test/@quellan.org"},
        {"https://QUELLAN_VALUE00.org", "https://quellan_value00.org"},
        {"https://" + longHost + "/" + std::string(200, 'W'), "https://" + longHost + "/" + std::string(59, 'W') + "…"},
        {"https://quellan.org." + longHost, ""}, // No name server knows so long a name.
    };
    click("uiBtChatButton");
    for (const auto& [written, asked] : cases) {
        hear(written);
        rest();
        rows().getContainerList().back()->findButton("uiBtChatContainer")->onAction();
        rest();
        PopUp* question = XScreen::openScreen<PopUp>();
        // The pop-up has to be there exactly when an address is expected; for the empty one its
        // absence is the check.
        ASSERT_EQ(question != nullptr, !asked.empty()) << written;
        if (question) {
            XText& message = *question->findText("uiMessage");
            EXPECT_TRUE(message.text().ends_with("\n" + asked)) << message.text();
            // A text higher than its box would hide part of the address, and with it perhaps the
            // host.
            EXPECT_LE(message.getTextHeight(), message.bounds().height);
            savePng(fmt::format("link-{}", asked.size()));
            // Removed by hand, so that openScreen in the next round cannot find this question
            // again.
            question->dispose();
        }
    }
}

TEST_F(Social, AFloodOfHostileMessagesLeavesOneHistoryOfRows) {
    click("uiBtChatButton");
    for (int i = 0; i < 100; ++i) {
        hear(std::to_string(i));
    }
    // A message of a million letters and one with bytes that are not valid UTF-8. The second also
    // begins with a text key.
    hear(std::string(1'000'000, 'W'));
    hear("SID_OK \xFF\xC0");
    // Covers the link kinds 1 to 4 and the numbers around them, each with fields of the wrong type
    // or range: a path for an item, a negative player, a number too large for an integer, and a
    // list for a transporter.
    for (int kind = -1; kind <= 5; ++kind) {
        hear("", {{"id", kind},
                  {"itemId", "../x"},
                  {"playerId", -4},
                  {"locationId", 1e30},
                  {"transporterId", Value::array()}});
    }
    hear("", "no object");
    hear("x" + std::string(1000, '\n'));
    frames(3);
    // The line breaks become spaces and the text is cut to 120 characters, the "x" and 119 spaces,
    // before the "…". Without this a thousand breaks would make a toast of a thousand lines.
    EXPECT_TRUE(showsText("Adele: 'x" + std::string(119, ' ') + "…'")) << "the toast stays small";
    hear("last");
    rest();
    // Far more than a hundred messages have come, but the list holds 40 rows and the newest must
    // be among them, as the copied text shows.
    EXPECT_EQ(rows().length(), 40);
    EXPECT_TRUE(rows().down());
    click("uiBtCopy");
    EXPECT_TRUE(Stage::instance().window().clipboardText().ends_with(" Adele: last\n"));

    // Ignoring Adele empties the list, as all rows are hers, and her next line must appear neither
    // there nor as a toast.
    ChatManager::instance().ignorePlayer(ada);
    hear("and again");
    rest();
    EXPECT_EQ(rows().length(), 0);
    EXPECT_FALSE(showsText("and again")) << "nor as a toast";

    // Names without ids, with an id that is no number, with a negative and an overflowing one, and
    // one that is no private channel at all. The personal list is expected at three entries after
    // them.
    for (const char* name : {"private", "private_x_", "private_-1_99999999999999999999", "../guild"}) {
        server.push(SocketEvent::CHAT_CHANNEL_INVITATION, {{"chan", name}});
    }
    rest();
    click("uiBtPersonalChatButton");
    EXPECT_EQ(element<XList>("uiListChannels").length(), 3);
}

TEST_F(Social, AnInvitedPlayerJoinsDonatesIsPromotedLeavesAndFoundsAGuild) {
    const GuildManager& guild = GuildManager::instance();
    const int guildId = foundGuild(ada, "Night Shift");
    server.callAs(ada, "guild/invite", {{"playerId", me}});
    rest();
    click("uiBtRssButton");
    EXPECT_TRUE(shown("uiGuildNotification"));
    click("uiLeftBlockContent/uiBtGuild");
    EXPECT_FALSE(shown("uiGuildNotification"));
    EXPECT_FALSE(shown("uiNewsFeedNotification"));
    EXPECT_TRUE(showsText("Adele invites you to join Night Shift."));
    click("uiBtAccept");
    // The second click finds the invitation already answered; only one request may go out. The
    // donation further down is clicked twice for the same reason.
    click("uiBtAccept");
    EXPECT_EQ(server.count("guild/invite/accept"), 1);
    EXPECT_EQ(guild.guildId(), guildId);
    EXPECT_TRUE(shown("uiGameOverlayGuildLogo"));
    ASSERT_TRUE(guild.chatChannel());

    click(shown("uiGameOverlayGuildLogo")->parent());
    EXPECT_FALSE(shown("uiBtSave")) << "the motto is its leaders'";
    click("uiBtPay");
    click("uiBtPay");
    EXPECT_EQ(server.count("guild/donate"), 1);
    EXPECT_EQ(guild.donations(), std::vector{me});

    // The promotion makes the client fetch the guild again, and this fetch fails. The guild must
    // not be lost by it. Once the failure is forgotten, the new rank lets the player save the
    // motto.
    server.fail("guild/find", Errors::ENTITY_NOT_FOUND);
    server.callAs(ada, "guild/promote", {{"playerId", me}});
    rest();
    EXPECT_TRUE(guild.hasGuild()) << "a failed refresh keeps what is held";
    server.forget("guild/find");
    type("uiTxtMOTDText", "Haul more");
    click("uiBtSave");
    EXPECT_EQ(guild.motto(), "Haul more");

    // The guild's line is what lights the personal chat badge. When the player leaves, the channel
    // goes, and the badge must go with it or it would point to a chat nobody can open.
    server.chatAs(ada, fmt::format("guild-{}", guildId), "Stay!");
    ChatManager::instance().getChannel(fmt::format("private_{}_{}", me, ada));
    rest();
    EXPECT_TRUE(shown("uiImgPersonalChatNotification"));
    click("uiBtLeave");
    click("uiContainer/uiBtOk");
    EXPECT_FALSE(XScreen::isScreenOpen<GuildCentral>());
    EXPECT_FALSE(ChatManager::instance().findChannel(fmt::format("guild-{}", guildId)));
    EXPECT_FALSE(shown("uiImgPersonalChatNotification"));

    Root::addScreen(make<GuildCreate>());
    rest();
    click("uiBtCreate");
    EXPECT_EQ(server.count("guild/create"), 0) << "without a name";
    type("uiNameInput", "Day Shift");
    // Layer 1 is put on index 0, so that one step to the left has to wrap round to the last
    // emblem, amount(1) - 1. The buttons count layers from one, hence uiSelectEmblem2.
    element<GuildLogo>("uiContent/uiGuildLogo").setEmblem(1, 0);
    click("uiSelectEmblem2/uiBtLeft");
    click("uiBtCreate");
    EXPECT_EQ(server.lastParams("guild/create")["emblem"]["layers"][1], EmblemLayers::instance().amount(1) - 1);
    EXPECT_EQ(guild.name(), "Day Shift");
    // The former guild's motto "Haul more" must not pass over to the new guild.
    EXPECT_EQ(guild.motto(), "");
    EXPECT_TRUE(guild.isMaster());
    EXPECT_TRUE(guild.chatChannel());

    Root::addScreen(make<GuildCentral>());
    rest();
    click("uiBtModify");
    click("uiSelectEmblem3/uiBtEmblemMiddle");
    // Taken after the third layer has been chosen and before the colour picker is used, so the
    // difference comes from the picker alone: the third colour changes and the first stays. With a
    // guild already there, uiBtCreate saves the change and leads back to the guild.
    const GuildLogo::Colors before = element<GuildLogo>("uiGameOverlayGuildLogo").colors();
    click("uiBtColorPicker");
    click("uiBtCreate");
    EXPECT_TRUE(XScreen::isScreenOpen<GuildCentral>());
    const GuildLogo::Colors after = element<GuildLogo>("uiGameOverlayGuildLogo").colors();
    EXPECT_EQ(after[0], before[0]);
    EXPECT_NE(after[2], before[2]);
}

TEST_F(Social, ANewEmblemTakesThePlaceOfTheOldOne) {
    const int guildId = foundGuild(ada, "Day Shift");
    // Joining and promotion happen on the server only. updateData then tells the client of its
    // guild and rank before the edit screen opens.
    server.callAs(ada, "guild/invite", {{"playerId", me}});
    server.callAs(me, "guild/invite/accept", {{"guildId", guildId}});
    server.callAs(ada, "guild/promote", {{"playerId", me}});
    ProfileManager::instance().updateData();
    rest();
    Root::addScreen(make<GuildCreate>());
    rest();
    click("uiSelectEmblem2/uiBtRight");
    // From here each answer takes a second, which makes it visible whether the screens show the
    // emblem the client holds or wait for the server.
    server.setLatency(1000);
    // Compares the guild screen with the logo in the overlay, as both must change together. A
    // failed ASSERT leaves only this lambda, not the test.
    const auto expectEverywhere = [this](const GuildLogo::Indexes& emblem) {
        waitFor([] { return XScreen::isScreenOpen<GuildCentral>() && shown("uiGuildHeader"); });
        for (const char* place : {"uiGuildHeader/uiGuildLogo", "uiGameOverlayGuildLogo"}) {
            ASSERT_TRUE(shown(place)) << place;
            EXPECT_EQ(element<GuildLogo>(place).emblem(), emblem) << place;
        }
    };
    tap("uiBtCreate");
    // foundGuild gives the layers 1, 3, 0, and one step to the right on the second makes them 1,
    // 4, 0.
    expectEverywhere({1, 4, 0});

    const Value others = {{"layers", Value::array({2, 2, 2})}, {"colors", Value::array({1, 2, 3})}};
    server.callAs(ada, "guild/edit", {{"name", "-"}, {"desc", "-"}, {"motto", "-"}, {"emblem", others}});
    Root::addScreen(make<GuildCentral>());
    // Adele's edit is already on the server, but its answer is still on the way, so the emblem
    // held so far is shown first. After 1500 ms the answer has come and both places show 2, 2, 2.
    expectEverywhere({1, 4, 0});
    run(1500);
    expectEverywhere({2, 2, 2});
}

TEST_F(Social, AFounderInvitesPromotesAndDemotesFromTheProfile) {
    const GuildManager& guild = GuildManager::instance();
    Root::addScreen(make<GuildCreate>());
    rest();
    type("uiNameInput", "Day Shift");
    key(platform::keys::TAB);
    EXPECT_TRUE(element<XTextInput>("uiDescInput").isInputMode());
    click("uiBtCreate");
    Root::addScreen(make<PlayerInfo>(ada));
    rest();
    click("uiBtInvite");
    server.callAs(ada, "guild/invite/accept", {{"guildId", guild.guildId()}});

    rest();
    // The first call asks for the card, and after the rest the second one reads what has arrived.
    // The card must name the new guild although Adele joined on the server only.
    VCardManager::instance().getPlayerData(ada);
    rest();
    const VCardPlayerData* card = VCardManager::instance().getPlayerData(ada);
    EXPECT_TRUE(card && card->guildId() == guild.guildId()) << "it names her guild's emblem";

    VeskScreen::closeScreens();
    Root::addScreen(make<PlayerInfo>(ada));
    rest();
    click("uiBtPromote");
    ASSERT_EQ(guild.members().size(), 2U);
    // Adele joined after the founder and is therefore the last of the two members.
    EXPECT_EQ(guild.members().back().rank, GuildRank::DEPUTY);

    // With the fetch held back, the rank can only come from the answer to the demotion.
    server.hold("guild/find"); // The answer itself brings the new ranks.
    click("uiBtDemote");
    EXPECT_EQ(guild.members().back().rank, GuildRank::MEMBER);
    waitFor([] { return showsText("Member demoted."); }, "the toast");
}

TEST_F(Social, AMemberWhoIsDismissedSeesTheGuildNoMore) {
    const int guildId = foundGuild(ada, "Night Shift");
    server.callAs(ada, "guild/invite", {{"playerId", me}});
    // The client will know that it belongs to a guild but not yet what the guild is called. In
    // that state the profile must not say "No guild".
    server.holdAnswers("guild/find");
    server.callAs(me, "guild/invite/accept", {{"guildId", guildId}});
    rest();
    server.holdAnswers("player/details");
    Root::addScreen(make<PlayerInfo>(ada));
    rest();
    EXPECT_FALSE(showsText("No guild")) << "their names are only still to come";
    server.releaseAnswers("player/details");
    server.releaseAnswers("guild/find");
    rest();
    Root::addScreen(make<GuildCentral>());
    rest();
    EXPECT_TRUE(XScreen::isScreenOpen<GuildCentral>());
    // The player is a plain member, the lowest rank, so a demotion puts them out of the guild. The
    // guild's screen closes, and the profile below it now does say "No guild".
    server.callAs(ada, "guild/demote", {{"playerId", me}});
    rest();
    EXPECT_FALSE(XScreen::isScreenOpen<GuildCentral>());
    EXPECT_TRUE(showsText("No guild"));
}

TEST_F(Social, OnlyAPlayerWithoutAGuildApplies) {
    const int guildId = foundGuild(ada, "Night Shift");
    Root::addScreen(make<GuildInfo>(guildId));
    rest();
    click("uiBtApply");
    server.callAs(ada, "guild/confirm", {{"playerId", me}});
    rest();
    EXPECT_EQ(GuildManager::instance().name(), "Night Shift");
    // The same button is pressed again after the player was taken in; the count of one shows that
    // no second application is sent.
    click("uiBtApply");
    EXPECT_EQ(server.count("guild/apply"), 1);

    click("uiBtClose");
    Root::addScreen(make<PlayerInfo>(me));
    rest();
    EXPECT_TRUE(std::ranges::count(texts(XScreen::openScreen<PlayerInfo>()), "Night Shift"))
        << "the own card is fetched anew";
}

TEST_F(Social, AFactoryShowsTheOwnGuildsShareWhileNoGuildLeads) {
    foundGuild(me, "Day Shift");
    ProfileManager::instance().updateData();
    Factory& factory = homeFactory(GoodType::FOOD);
    tapEntity(factory.id());
    rest();
    // Guild 0 means that nobody leads, so the text for a leading guild goes and the own guild's
    // share appears instead.
    factory.applyData({{"guildId", 0}});
    EXPECT_FALSE(shown("uiGuildText"));
    EXPECT_TRUE(shown("uiTxtOwnGuildPercent"));
}

TEST_F(Social, AGuildCannotBeEditedBeforeItsRecordHasArrived) {
    server.fail("guild/find", Errors::ENTITY_NOT_FOUND);
    // init tells the client its guild and rank while the record itself cannot be fetched. Saving
    // now would overwrite the guild with empty values, so even the chair finds both buttons
    // disabled until updateData succeeds.
    GuildManager::instance().init(foundGuild(me, "Night Shift"), GuildRank::CHAIR);
    const GuildCentral* screen = Root::addScreen(make<GuildCentral>());
    rest();
    EXPECT_FALSE(screen->findSafe("uiBtSave").enabled() || screen->findSafe("uiBtModify").enabled());

    server.forget("guild/find");
    GuildManager::instance().updateData();
    rest();
    EXPECT_TRUE(screen->findSafe("uiBtSave").enabled() && screen->findSafe("uiBtModify").enabled());
}

TEST_F(Social, AnyEmblemCanBeShown) {
    const auto logo = make<GuildLogo>(nullptr, templateLayout("tGuildLogo"));
    // Records with nothing, too few layers, numbers at the limits and a text in place of a number.
    // The loop checks only that setRecord gets through them.
    for (const char* json : {"null", R"({"layers": [3]})", R"({"layers": [-2147483648, 9999, "x"], "colors": [-1]})"}) {
        logo->setRecord(*Value::parse(json));
    }
    GuildLogo::setAmounts(10, 0, 10);
    // With 10, 0 and 10 pictures, index 12 wraps to 2, index 5 of an empty set falls back to 0,
    // and -1 wraps to 9. emblem() still returns the indexes as they were given; only the choice of
    // picture is wrapped.
    logo->setAll(12, 0, 5, 0, -1, 0);
    EXPECT_EQ(logo->emblem(), (GuildLogo::Indexes{12, 5, -1}));
    EXPECT_EQ(logo->findImage("uigla")->image(), "gla02");
    EXPECT_EQ(logo->findImage("uiglb")->image(), "glb00");
    EXPECT_EQ(logo->findImage("uiglc")->image(), "glc09");
}

using SocialGallery = Social;
// The alias gives the parameterized tests a suite name of their own while they share the fixture
// with the tests above. Each runs once for every entry of Gallery::languages().
INSTANTIATE_TEST_SUITE_P(In, SocialGallery, Gallery::languages());

TEST_P(SocialGallery, Guilds) {
    // Taken before the player has a guild. The same screen class is shown again as "guild-edit"
    // after init has made the player chair of one.
    show("guild-create", [] { return make<GuildCreate>(); });
    const int guildId = foundGuild(me, "Night Shift");
    for (const int member : {ada, server.addPlayer("Bartholomew-Maxim")}) {
        server.callAs(me, "guild/invite", {{"playerId", member}});
        server.callAs(member, "guild/invite/accept", {{"guildId", guildId}});
    }
    server.callAs(ada, "guild/donate");
    GuildManager::instance().init(guildId, GuildRank::CHAIR);
    const auto awaitCards = [this] { rest(); };
    show(
        "guild-central", [] { return make<GuildCentral>(); }, awaitCards);
    show("guild-edit", [] { return make<GuildCreate>(); });
    const int othersGuildId =
        server.callAs(me, "player/details", {{"id", server.neighbourIds()[0]}})["guildId"].toInt();
    show(
        "guild-info", [&] { return make<GuildInfo>(othersGuildId); }, awaitCards);
}

TEST_P(SocialGallery, LongNamesAndDescriptionsAreShortenedToTheirBoxes) {
    const int guildId = foundGuild(me, "The Worshipful Company of Water Wagoners");
    // An edit sends the emblem along with the texts, so the present one is read first and passed
    // back unchanged. The "-" does not replace the name: the last check still expects a long one.
    const Value emblem = server.callAs(me, "guild/find", {{"id", guildId}})["emblem"];
    std::string story;
    // Fourteen times 29 characters make 406, the first length that is not below 400.
    while (story.size() < 400) {
        story += "We haul by day and by night. ";
    }
    server.callAs(me, "guild/edit", {{"name", "-"}, {"desc", story}, {"motto", "Haul"}, {"emblem", emblem}});
    GuildManager::instance().init(guildId, GuildRank::CHAIR);
    const auto awaitCards = [this] { rest(); };
    show(
        "guild-central-long", [] { return make<GuildCentral>(); }, awaitCards);
    show(
        "guild-info-long", [&] { return make<GuildInfo>(guildId); }, awaitCards);

    // A row on its own in a list 700 wide, with a long name and a nine-digit score, so the name
    // has to give way and end in "…".
    XList& list = *Root::instance().addChild(make<XList>(nullptr, inlineLayout(R"(<list width="700" height="200"/>)")));
    list.addContainer(
        GuildContainer::create(&Root::instance(), Value{{"id", guildId}, {"rank", 1}, {"points", 123456789}}));
    rest();
    inspect("guild-row-long", list);
    EXPECT_TRUE(text(list.find("uiTxtName")).ends_with("…"));
}

TEST_P(SocialGallery, Chats) {
    hear("Who still has room for a load of food? It has to be at the colony before the storm.");
    hear("The map is at https://example.org/map");
    hear("", {{"id", 1}, {"itemId", PLUGIN}});
    hear("", {{"id", 2}, {"playerId", ada}});
    hear("", {{"id", 3}, {"locationId", 101}});
    hear("", {{"id", 4}, {"transporterId", server.addTransporter()}});
    ChatManager::instance().createPrivateChat(me, ada);
    rest();
    say("Hello!");
    server.chatAs(ada, fmt::format("private_{}_{}", me, ada), "Hello, neighbour.");
    // Adele's private line and the messages heard earlier have arrived by now; the picture of the
    // global channel therefore has one row of each link kind above the output of "/online".
    Gameoverlay::instance().leftBlock()->openChat(&ChatManager::instance().getChannel(ChatManager::CHANNEL_GLOBAL));
    rest();
    say("/online");
    inspect("chat-global", LEFT_PANEL);
    click("uiBtPersonalChatButton");
    inspect("chat-private", LEFT_PANEL);
}

TEST_P(SocialGallery, News) {
    const int guildId = foundGuild(ada, "Night Shift");
    std::vector<Value> records;
    // The id comes from the number of records so far, 1000 for the first, so each record has its
    // own. The variables depend on type and subtype: a player, a guild, an item or a bare number.
    const auto add = [&](int type, int subtype, std::vector<Value> vars, const char* text = "") {
        records.push_back({{"id", 1000 + std::ssize(records)},
                           {"mainType", type},
                           {"subType", subtype},
                           {"sent", -3600},
                           {"text", text},
                           {"textVars", Value::array(std::move(vars))}});
    };
    add(1, 1, {}, "Thank you for the water. Our tanks were nearly dry, and the next convoy is not due until tomorrow.");
    add(1, 1, {}, "SID_ENDGAME_ONSCREEN_HELP"); // The server's own mail may come as a key.
    add(1, 7, {ada});
    add(1, 9, {PLUGIN});
    add(1, 9, {PACKAGE});
    add(1, 9, {Value{{"resource", {{"id", 1}, {"value", 500}}}}, "Hello!", "Have fun."});
    add(1, 6, {0, ada});
    add(1, 8, {ada});
    add(1, 3, {ada, guildId});
    add(1, 2, {1, 250});
    add(1, 4, {1, 3});
    add(1, 5, {101, 2});
    for (const int subtype : {7, 8, 1, 2, 3, 4, 5, 6, 9, 10}) {
        // Subtypes 7 and 8 take 101 as their first variable, the others Adele; the own player
        // comes second in all of them.
        add(2, subtype, {subtype == 7 || subtype == 8 ? 101 : ada, me});
    }
    add(3, 2, {});
    add(4, 0, {},
        inLanguage("The server rests tonight for ten minutes.", "Der Server pausiert heute Nacht zehn Minuten."));
    add(5, 1, {2});
    add(5, 2, {PLUGIN}, inLanguage("A thank-you to all.", "Ein Dankeschön an alle."));
    add(6, 0, {});
    // The prepared answer must be in place before updateData asks for the messages.
    server.answer("message/player", Value::array(records));
    NewsFeedManager::instance().updateData();
    rest();
    click("uiBtRssButton");
    // Opening each of the five filters in turn marks its news as read, which is why no unread type
    // is left once the feed is closed. The chosen filter is stored with the client's settings on
    // the server.
    for (const std::string filter : {"Player", "Guild", "Colony", "Factory", "Global"}) {
        click("uiLeftBlockContent/uiBt" + filter);
        inspect("news-" + toLowerCase(filter), LEFT_PANEL);
    }
    click("uiBtRssButton");
    EXPECT_EQ(NewsFeedManager::instance().numUnreadNewsfeedTypes(), 0);
    EXPECT_TRUE(contains(server.lastParams("player/clientsettings").toJson(), "NEWSFEED_FILTER"));
}

} // namespace
} // namespace quellan::test
