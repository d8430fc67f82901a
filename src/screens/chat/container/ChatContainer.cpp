/*
 * Shows one text message as a row with its time and sender. A click on the message opens the first
 * web address in it or, without one, the sender's profile; a click on the time copies the text.
 * Both work on mRaw, the text without the sender's name.
 */
#include "screens/chat/container/ChatContainer.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/chat/WebAddress.h"
#include "screens/player/PlayerInfo.h"
#include "support/TimeUnits.h"
#include "system/UI/XText.h"
#include "system/app/Stage.h"
#include "system/config/Deployment.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

void ChatContainer::copyText(const std::string& text) {
    Stage::instance().window().setClipboardText(text);
    ShortInfo::info("SID_CHAT_COPIED", "bt_round_white_copy");
}

void ChatContainer::setUp() {
    ChatRow::setUp();
    mTxtTime = findText("uiTxtTime");
    setTime(mMessage->time());
    setMessage(mMessage->message());
    // Must follow setMessage(), which fills mRaw.
    mURL = findWebAddress(mRaw);
    onClick("uiBtChatContainer", &ChatContainer::openAddressOrSender);
    onClick("uiBtChatTime", [this] { copyText(mRaw); });
}

std::string ChatContainer::timeString() const {
    return mTxtTime ? mTxtTime->text() : "";
}

void ChatContainer::setTime(int secondsFromNow) {
    // Rounds to the nearest second and then keeps the time of day. At a local time of 90000.4 and
    // an offset of -10, the moment is 89990, which is 3590 seconds past midnight.
    const double moment = std::floor(Utils::localTime() + secondsFromNow + 0.5);
    if (mTxtTime) {
        mTxtTime->setPlainText(Loca::time(roundToInt(Utils::fmod(moment, SECONDS_PER_DAY))));
    }
}

void ChatContainer::setMessage(std::string_view text) {
    // Kept even without a text field, since searching and copying need it.
    mRaw = text;
    if (mTxtMessage) {
        mTxtMessage->setPlainText((mMessage->name().empty() ? "unknown" : mMessage->name()) + ": " + mRaw);
    }
}

void ChatContainer::setCol(std::uint32_t color) {
    setTextColor("uiTxtMessage", color);
    setTextColor("uiTxtTime", color);
}

// A moderator's colour goes before the alternation. Otherwise row 1 gets TEXT_COLOR1, row 2
// TEXT_COLOR0, and so on.
void ChatContainer::setIdx(int index) {
    if (std::ranges::count(deployment().modPlayerIds, playerId()) > 0) {
        setCol(TEXT_COLOR_MOD);
    } else {
        setCol(index % 2 == 0 ? TEXT_COLOR0 : TEXT_COLOR1);
    }
}

void ChatContainer::openAddressOrSender() {
    // Also empty when mURL is, or when its host is missing or too long; the click then leads to
    // the sender.
    const std::optional<PlainAddress> plain = PlainAddress::of(mURL);
    if (!plain) {
        Root::addScreen(make<PlayerInfo>(playerId()));
        return;
    }
    // Newer messages may push this row out while the question stands.
    const Callback<> open{&Root::instance(), [address = plain->whole()] { Utils::openURL(address); }};
    // The question is built from the same PlainAddress that will be opened. Only a long path is
    // cut in it, so the player sees the full host before agreeing.
    Root::addScreen(PopUp::createOkPopUp("SID_POPUP_OPEN_URL_TITLE",
                                         translate("SID_POPUP_OPEN_URL_MESSAGE", {plain->shortened()}),
                                         PopUp::whenConfirmed(open), "ui_deco_error_pc"));
}

} // namespace quellan
