/*
 * Runs a lottery box from its price to the revealed prize. A tap opens a confirmation, play sends
 * the request, and the answer leads to reveal, which marks the box as opened and starts a timed
 * animation that update drives. The price follows the player's tickets until then. If the box is
 * gone when the answer comes, the prize appears as a short notice instead.
 */
#include "screens/mtx/LAFContainer.h"

#include "enums/LotteryPrizeType.h"
#include "enums/ShopItem.h"
#include "game/Notices.h"
#include "game/Payment.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/mtx/LotteryPrize.h"
#include "screens/mtx/PlusAccountBlock.h"
#include "support/Numbered.h"
#include "support/Text.h"
#include "system/UI/XButton.h"
#include "system/config/ConfigManager.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

#include <fmt/core.h>
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <string>
#include <string_view>

namespace quellan {

namespace {

// A value of 12 characters still gets the large text, one of 13 the small one.
constexpr std::size_t LONGEST_LARGE_VALUE = 12;
/// From here on nothing of the flares is left.
constexpr double REVEAL_SECONDS = 2;
constexpr double LENS_SPACING = 20;

// Side gives the direction along the diagonal, and step both the distance from the centre and the
// initial scale.
struct Lens {
    std::string_view name;
    double side;
    double step;
};
constexpr Lens LENSES[] = {
    {"uiImgLens01", 1, 1}, {"uiImgLens02", 1, 2}, {"uiImgLens03", -1, 1}, {"uiImgLens04", -1, 2}};

/// Rises to 1 and falls back to 0, where it stays.
double swell(double phase) {
    // Starts at sin(0.5), about 0.48, peaks at a phase of about 1.07 and reaches 0 at about 2.64.
    // The clamp keeps the sine from going negative after that.
    return std::sin(std::clamp(0.5 + phase, 0.0, std::numbers::pi));
}

} // namespace

void LAFContainer::setUp() {
    XContainer::setUp();
    setImage("uiBtContainer", fmt::format("LAF{:02}", mType));
    for (const std::string_view name : {"uiBtContainer", "uiBtBuyLostContainer"}) {
        onClick(name, [this](XButton& button) { open(&button); });
    }
    // Tickets may be won or spent while the box is on show, which changes its price.
    registerXEventListener(ProfileManager::instance(), ProfileManager::RESOURCE_UPDATE_EVENT, &LAFContainer::showPrice);
    showPrice();
}

void LAFContainer::showPrice() {
    const bool hasTicket = ProfileManager::instance().lotteryTickets() > 0;
    mPrice = hasTicket ? 0 : ConfigManager::settings()["misc"]["tritiumBuyLotteryTicket"].toInt();
    setText("uiTxtCost", hasTicket ? "" : Loca::number(mPrice));
    setText("uiTxtBuy", hasTicket ? "SID_MTX_FREE" : "SID_MTX_BUY");
    setImage("uiImgCurrency", hasTicket ? "laf_free_ticket" : "nice_tritium");
}

void LAFContainer::open(XButton* button) {
    if (playable()) {
        const Callback<> confirmed{this,
                                   [this, price = mPrice, tapped = Weak<XButton>(button)] { play(price, tapped); }};
        Root::addScreen(PopUp::createMtxPopUp(MTX::LOTTERY, mPrice, PopUp::whenConfirmed(confirmed)));
    }
}

void LAFContainer::play(int price, XButton* button) {
    // Checked again, as the state may have changed while the pop-up was open.
    if (!playable()) {
        return;
    }
    TrackingManager::instance().trackEvent("lottery", price == 0 ? "free" : "buy", std::to_string(mType));
    const auto onPlayed = [box = Weak<LAFContainer>(this)](NetRequest& request) {
        TutorialManager::instance().solve(Tutorial::FREE_LOTTERY);
        const LotteryPrizeType type{request.data()["prizeType"].toInt()};
        const Value& item = request.data()["item"];
        const auto prize = LotteryPrize::describe(type, item);
        if (box) {
            box->reveal(prize);
        } else if (prize) {
            ShortInfo::info(fmt::format("{}\n{}", Loca::translate(prize->title), prize->value), prize->picture);
        }
        if (enumName(type).empty()) {
            ShortInfo::info(request.data().toJson());
        }
        if (type == LotteryPrizeType::CONSUMABLE_ITEM && ShopItem{item.toInt()} == ShopItem::PLUS_ACCOUNT_TEASER) {
            bouncePlusAccountBlock();
        }
    };
    const auto onFailed = [](NetRequest& request) {
        if (request.isUncertain()) { // The ticket may be spent, and the prize be there.
            Notices::requestFailed(request);
        }
    };
    // A play confirmed at price 0 is sent with allowTritium false.
    mPlay = sendPayment("lottery/play", {{"value", mType}, {"allowTritium", price != 0}}, button, onPlayed,
                        RequestCallback::unowned(onFailed));
}

void LAFContainer::reveal(const std::optional<LotteryPrize>& prize) {
    // Replaces the box's type, which play needs for its request, so it must wait until the answer
    // is there.
    mType = OPENED;
    findSafe("uiBtContainer").setClickable(false);
    setVisible("uiBtBuyLostContainer", false);
    if (prize) {
        showPrize(*prize);
    }
    mAnimationStart = Utils::timer();
}

void LAFContainer::showPrize(const LotteryPrize& prize) {
    const std::string_view valueText =
        characterCount(prize.value) > LONGEST_LARGE_VALUE ? "uiTxtRewardSmall" : "uiTxtReward";
    setText("uiTxtRewardTitle", prize.title);
    setImage("uiImgReward", prize.picture);
    setText(valueText, prize.value);
    findSafe(valueText).applyTemplate(numbered("tItemColor", prize.colorClass));
    setVisible("uiReward", true);
}

void LAFContainer::update() {
    if (mAnimationStart) {
        const double seconds = Utils::secondsSince(*mAnimationStart);
        animateReveal(seconds);
        // Tested after drawing, so the last frame is drawn at 2 seconds or later and leaves the
        // big flare at alpha 0, even when frames are dropped.
        if (seconds >= REVEAL_SECONDS) {
            mAnimationStart.reset();
        }
    }
    XContainer::update();
}

void LAFContainer::animateReveal(double seconds) {
    // The white flash fades within half a second. At 0.25 s it is 128, and the multiplication
    // copies that into all three colour channels as 0x808080.
    const auto flash = static_cast<std::uint32_t>(roundToInt(Utils::fSat(1 - 2 * seconds) * 255));
    findSafe("uiImgReward").setColorOffset(flash * 0x010101);

    XDisplayObject& box = findSafe("uiBtContainer");
    // The box has vanished after 0.2 seconds.
    const double gone = Utils::fSat(5 * seconds);
    box.lerpState("containerAni0", "containerAni1", gone);
    box.setVisible(gone < 1);

    XDisplayObject& bigFlare = findSafe("uiImgBigFlare");
    bigFlare.setScaleX(0.2 + std::pow(seconds, 0.3));
    // The height stops at 0.6 after one second, while the width goes on growing.
    bigFlare.setScaleY(0.2 + 0.2 * std::min(2 * seconds, 2.0));
    bigFlare.setAlpha(Utils::fSat(1 - seconds / REVEAL_SECONDS));

    findSafe("uiImgFlare").setScale(0.2 + swell(seconds));
    // At double speed the swell is back at 0 after about 1.32 seconds, well before the animation
    // ends.
    setAlpha("uiFlare", swell(2 * seconds));
    for (const Lens& lens : LENSES) {
        XDisplayObject& image = findSafe(lens.name);
        // For uiImgLens04 this is -1 * 2 * 1 * 20 = -40 at the start and -80 after one second; y
        // mirrors it.
        const double offset = lens.side * lens.step * (1 + seconds) * LENS_SPACING;
        image.setScale(lens.step + seconds / 4);
        image.setX(offset);
        image.setY(-offset);
    }
}

} // namespace quellan
