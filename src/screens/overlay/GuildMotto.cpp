#include "screens/overlay/GuildMotto.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "game/guild/GuildManager.h"
#include "screens/Root.h"
#include "screens/guild/GuildCentral.h"
#include "screens/overlay/Approach.h"
#include "support/Text.h"

namespace quellan {

namespace {

// Together they hold the banner for 22.5 seconds and fade it in 2.5.
constexpr double FADE_START = 10;
constexpr double FADE_PER_SECOND = 0.4;

std::string oneShortLine(std::string_view motto) {
    std::string line{substring(motto, 0, GuildMotto::MAX_LENGTH)};
    std::ranges::replace_if(
        line, [](char character) { return character == '\n' || character == '\r'; }, ' ');
    return line.size() < motto.size() ? line + "..." : line;
}

} // namespace

void GuildMotto::setUp() {
    XScreen::setUp();
    disableTransitions();
    load("GuildMotto.xml");
    onClick("uiBtGuildMotto", [] { Root::addScreen(make<GuildCentral>()); });
    onClick("uiBtClose", [this] { setVisible(false); });
}

void GuildMotto::onLoadComplete() {
    XScreen::onLoadComplete();
    setVisible(false);
    updateGuildMotto();
    for (const EventType change : {GuildManager::EVENT_LEAVE_GUILD, GuildManager::EVENT_GUILD_UPDATE}) {
        registerXEventListener(GuildManager::instance(), change, &GuildMotto::updateGuildMotto);
    }
}

void GuildMotto::updateGuildMotto() {
    const GuildManager& guild = GuildManager::instance();
    const std::string motto = guild.hasGuild() ? guild.motto() : "";
    if (std::exchange(mMotto, motto) != motto) {
        setVisible(!motto.empty());
        setPlainText("uiTxtMotto", oneShortLine(motto));
        mFade = FADE_START;
    }
}

void GuildMotto::update() {
    if (visible() && mFade > 0) {
        mFade = approach(mFade, 0, FADE_PER_SECOND);
        setAlpha(std::min(mFade, 1.0));
        setVisible(mFade > 0);
    }
    XScreen::update();
}

} // namespace quellan
