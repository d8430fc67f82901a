// The overlay's counters, and the events that keep them current.
#include <fmt/core.h>

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "game/chat/ChatManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/ServerEventManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/profile/ProfileSettings.h"
#include "game/profile/ResourceEvent.h"
#include "screens/ShortInfo.h"
#include "screens/overlay/Gameoverlay.h"
#include "support/Text.h"
#include "system/UI/XText.h"
#include "system/clock/Countdown.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr std::uint32_t BLINK_MS = 500;
constexpr std::uint32_t MONEY_COLOR = 0xFFFFFF;
constexpr std::uint32_t FULL_BANK_COLOR = 0xFF0000;
/// Above this share of the limit, research points are worth spending.
constexpr double RESEARCH_REMINDER = 0.2;
constexpr int PLUS_REMINDER_SECONDS = 24 * 60 * 60;
/// Older messages are the history that a channel replays.
constexpr int OLDEST_FRESH_CHAT_SECONDS = -1;

ProfileManager& profile() {
    return ProfileManager::instance();
}

double fillLevel(double amount, int limit) {
    return limit > 0 ? Utils::fSat(amount / limit) : 1;
}

std::string collectedAmount(const Value& resource) {
    const double value = resource["value"].toNumber();
    switch (PlayerResourceType{resource["id"].toInt()}) {
        case PlayerResourceType::MONEY:
            return Loca::currency(value);
        case PlayerResourceType::POINTS:
            return Loca::number(value) + " " + Loca::translate("SID_POINTS");
        default:
            return {};
    }
}

/// A toast grows with its text, and no other player is to cover the screen with one.
std::string excerpt(std::string_view text) {
    constexpr std::size_t MOST_CHARACTERS = 120;
    const std::string_view start = substring(text, 0, MOST_CHARACTERS);
    return replaceAll(replaceAll(start, "\n", " "), "\r", " ") + (start.size() < text.size() ? "…" : "");
}

} // namespace

void Gameoverlay::startCounters() {
    registerXEventListener(ChatManager::instance().globalChannel(), ChatChannel::CHAT_RECEIVE_MESSAGE,
                           &Gameoverlay::onChatUpdate);
    registerXEventListener(ServerEventManager::instance(), ServerEventManager::COLLECT_BY_OTHER_PLAYER_EVENT,
                           &Gameoverlay::onWebsocketCollectByOtherPlayer);
    registerXEventListener(profile(), ProfileManager::RESOURCE_UPDATE_EVENT, &Gameoverlay::onResourceChange);
    registerXEventListener(profile(), ProfileManager::UPDATE_EVENT, &Gameoverlay::updateAccount);
    registerXEventListener(HabitatManager::instance().ownView(), HabitatView::UPDATE_EVENT,
                           &Gameoverlay::updateHabitatDisplay);
    registerXEventListener(BonusManager::instance(), BonusManager::ATTRIB_EVENT, &Gameoverlay::onBonusChange);

    profile().tell(); // fills the premium counter
    mMoneyText = findSafe("uiBtMoney").findText("uiTxtValue");
    updateReasearchDisplay();
    updateMoneyDisplay();
    updateHabitatDisplay();
    updateContainerDisplay();
    updateAccount();
}

void Gameoverlay::updateMoneyDisplay() {
    const double money = profile().money();
    const int limit = BonusManager::instance().moneyLimit();
    XDisplayObject& counter = findSafe("uiBtMoney");
    counter.findSafe("uiImgMoneyProgress").setRelativeWidth(fillLevel(money, limit));
    counter.setText("uiTxtValue", Loca::number(money));
    counter.setTooltip(translate("SID_TT_CREDITS", {limit}));
    counter.setVisible("uiImgMoneyWarning", money > limit);
}

void Gameoverlay::updateMoneyColor() {
    if (!mMoneyText) {
        return;
    }
    const bool bankFull = profile().money() >= BonusManager::instance().moneyLimit();
    const std::uint32_t color = bankFull && Utils::timer() / BLINK_MS % 2 == 0 ? FULL_BANK_COLOR : MONEY_COLOR;
    if (std::exchange(mMoneyColor, color) != color) {
        mMoneyText->setTextColor(color);
        mMoneyText->setShadow(color == MONEY_COLOR);
    }
}

void Gameoverlay::updateReasearchDisplay() {
    const int points = toInt(profile().research());
    const int limit = BonusManager::instance().researchLimit();
    const std::string text = translate("SID_X_OF_Y_STRING", {Loca::number(points), std::to_string(limit)});
    setText("uiTxtResearchPoints", text);
    XDisplayObject& button = findSafe("uiBtResearchMode");
    button.setText("uiTxtValue", text);
    button.setAnimation("uiIcon", points > RESEARCH_REMINDER * limit ? "wobble" : "");
    button.findSafe("uiImgResearchProgress").setRelativeWidth(fillLevel(points, limit));
    button.setVisible("uiImgResearchWarning", points >= limit);
}

void Gameoverlay::updateContainerDisplay() {
    const double tickets = profile().lotteryTickets();
    XDisplayObject& button = findSafe("uiBtLostAndFound");
    button.setText("uiTxtValue", Loca::number(tickets));
    button.setAnimation("uiIcon", tickets > 0 ? "wobble" : "");
    setVisible("uiImgLAFIconGlow", tickets > 0);
}

void Gameoverlay::updateHabitatDisplay() {
    const HabitatView& habitat = HabitatManager::instance().ownView();
    setVisible("uiImgTerrapointsCollectable", habitat.collectableTP());
    setVisible("uiImgMoneyCollectable", habitat.collectableMoney());
}

void Gameoverlay::updateAccount() {
    setVisible("uiBtPlusAccountBlock", profile().plusAccout());
    kill(mPlusCountdown);
    if (profile().plusAccout()) {
        mPlusCountdown = make<Countdown>(profile().plusAccoutDuration(), true, findText("uiPlusAccountDuration"),
                                         "SID_COUNTDOWN_DAYS");
        registerXEventListener(mPlusCountdown, Countdown::TICK_EVENT, &Gameoverlay::onCountDownTick);
        registerXEventListener(mPlusCountdown, Countdown::TICK_FINISHED_EVENT, &Gameoverlay::onCountDownFinished);
    }
}

void Gameoverlay::onCountDownTick() {
    const bool endsSoon = profile().plusAccoutDuration() < PLUS_REMINDER_SECONDS;
    setAnimation("uiImgIconSettlerAccount", endsSoon ? "wobble" : "");
    setAnimation("uiTxtPlusAccountDurationTitle", endsSoon ? "glow" : "");
}

void Gameoverlay::onCountDownFinished() {
    releaseXEventListener(mPlusCountdown, Countdown::TICK_FINISHED_EVENT, &Gameoverlay::onCountDownFinished);
    profile().updateData(); // It may have been renewed.
}

void Gameoverlay::onResourceChange(ResourceEvent& event) {
    std::string_view counter;
    switch (event.resourceType) {
        case PlayerResourceType::MONEY:
            counter = "uiBtMoney";
            updateMoneyDisplay();
            break;
        case PlayerResourceType::MTX:
            counter = "uiMtxCounter";
            findSafe(counter).setText("uiTxtValue", Loca::number(event.resourceAmount));
            break;
        case PlayerResourceType::RESEARCH:
            counter = "uiBtResearchMode";
            updateReasearchDisplay();
            break;
        case PlayerResourceType::LOTTERY_TICKETS:
            counter = "uiBtLostAndFound";
            updateContainerDisplay();
            break;
        default:
            return;
    }
    if (XDisplayObject* icon = event.resourceDelta > 0 ? findSafe(counter).find("uiIcon") : nullptr) {
        icon->blubb();
    }
}

void Gameoverlay::onBonusChange() {
    updateReasearchDisplay();
    updateMoneyDisplay();
}

void Gameoverlay::onWebsocketCollectByOtherPlayer(XEvent& event) {
    const Value& data = event.data;
    const std::string building = HabitatManager::getName(BuildingType{data["buildingType"].toInt()});
    ShortInfo::info(
        translate("SID_SI_PRODUCTION_COLLECTED_BY", {building, collectedAmount(data["resource"]), data["name"]}),
        "bt_round_clock");
}

void Gameoverlay::onChatUpdate(XEvent& event) {
    const auto* message = event.subjectAs<ChatMessage>();
    if (!message || message->playerId() == profile().id() || message->time() < OLDEST_FRESH_CHAT_SECONDS ||
        ChatManager::instance().isIgnored(message->playerId())) {
        return;
    }
    if (profile().getSetting(ProfileSettings::CHAT_NOTIFICATION, true).truthy()) {
        ShortInfo::info(fmt::format("{} - {}: '{}'", translate("SID_CHAT_GLOBAL"), excerpt(message->name()),
                                    excerpt(message->message())),
                        "ui_chat_button_test", "chatNotify");
    }
}

} // namespace quellan
