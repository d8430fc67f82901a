/*
 * Lets the player change the look of the own avatar and save it. The buttons pick a slot or a
 * colour, or edit the avatar's card for the picked ones; onEdit runs refresh after each change,
 * which moves the markers and redraws. mSlotIndex and mColorIndex hold the choice. The first
 * refresh normally comes from the avatar itself, once its card has been applied. Saving closes the
 * screen on success, and disposal asks for the card again.
 */
#include "screens/player/EditAvatar.h"

#include "game/manager/VCardManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/player/Avatar.h"
#include "screens/tools/ColorPalette.h"
#include "system/UI/XButton.h"
#include "system/network/NetRequest.h"

#include <fmt/core.h>

#include <functional>
#include <string_view>
#include <utility>

namespace quellan {

namespace {

/// From the mouth on.
constexpr std::string_view SLOT_BUTTONS[] = {"uiBtMouth", "uiBtHelmet", "uiBtAntenna", "uiBtArmor"};
constexpr std::string_view COLOR_BUTTONS[] = {"uiBtCol1", "uiBtCol2", "uiBtCol3"};
constexpr int NUM_ITEM_SLOTS = std::size(SLOT_BUTTONS);
constexpr int NUM_COLORS = std::size(COLOR_BUTTONS);

} // namespace

void EditAvatar::setUp() {
    VeskScreen::setUp();
    trackPageView();
    load("EditAvatar.xml");
    wireSelection();
    wireEditing();
    onClick("uiBtOk", &EditAvatar::save);
}

void EditAvatar::onEdit(std::string_view buttonName, std::function<void()> change) {
    onClick(buttonName, [this, change = std::move(change)] {
        change();
        refresh();
    });
}

void EditAvatar::wireSelection() {
    for (int index = 0; index < NUM_ITEM_SLOTS; ++index) {
        // The buttons count from 0 and the slots from MOUTH, so index 3 selects ARMOR.
        onEdit(SLOT_BUTTONS[index], [this, index] { mSlotIndex = AvatarItems::MOUTH + index; });
    }
    for (int index = 0; index < NUM_COLORS; ++index) {
        onEdit(COLOR_BUTTONS[index], [this, index] { mColorIndex = index; });
    }
    onEdit("uiBtPreviousSlot", [this] { stepSlot(-1); });
    onEdit("uiBtNextSlot", [this] { stepSlot(1); });
}

void EditAvatar::wireEditing() {
    for (int skin = 0; skin < AvatarItems::NUM_SKINS; ++skin) {
        // The names count from 01 and the skins from 0: uiBtSkinColor01 sets skin 0.
        onEdit(fmt::format("uiBtSkinColor{:02}", skin + 1),
               [this, skin] { mAvatar->setItem(AvatarItems::HEAD, skin); });
    }
    onEdit("uiBtPreviousItem", [this] { mAvatar->changeItem(mSlotIndex, -1); });
    onEdit("uiBtNextItem", [this] { mAvatar->changeItem(mSlotIndex, 1); });
    onEdit("uiBtRandom", [this] { mAvatar->randomize(); });
    onEdit("uiBtRandomColor", [this] { mAvatar->randomizeColors(); });
    onEdit("uiBtColorPicker", [this] { pickColor(); });
    // Not an onEdit, since setMale redraws the avatar by itself.
    onClick("uiBtMfSwitch", &EditAvatar::switchSex);
}

void EditAvatar::onLoadComplete() {
    VeskScreen::onLoadComplete();
    const ProfileManager& profile = ProfileManager::instance();
    mAvatar = find<Avatar>("uiAvatar");
    mAvatar->setShowGuildLogo(false);
    mAvatar->setShowOnlineState(false);
    // Ahead of setPlayerId, which applies a cached card within the call; a later listener would
    // miss that event and the first refresh.
    registerXEventListener(mAvatar, Avatar::PLAYER_DATA_EVENT, &EditAvatar::refresh);
    mAvatar->setPlayerId(profile.id());

    setVisible("uiRegisterBlock", !profile.isRegistered());
    setText("uiTxtMenu", profile.isRegistered() ? "SID_SAVE_AVATAR" : "SID_REGISTER");
    setPlainText("uiTxtLabel", profile.displayName());
    setVisible("uiBtClose", !mEmbedded);
    setVisible("uiImgOkBlock", !mEmbedded);
    if (mEmbedded) {
        applyTemplate("tEmbeddedEditor");
    }
}

void EditAvatar::onDispose() {
    // The card that all avatars share holds the edits, saved or not.
    if (VCardManager* cards = VCardManager::existing()) {
        cards->requestPlayerData({ProfileManager::instance().id()});
    }
    VeskScreen::onDispose();
}

void EditAvatar::stepSlot(int step) {
    // NUM_ITEM_SLOTS is added because % keeps the sign: from MOUTH a step of -1 gives (0 - 1 + 4)
    // % 4 = 3, which is ARMOR, and from ARMOR a step of 1 gives (3 + 1 + 4) % 4 = 0, which is
    // MOUTH.
    mSlotIndex = AvatarItems::MOUTH + (mSlotIndex - AvatarItems::MOUTH + step + NUM_ITEM_SLOTS) % NUM_ITEM_SLOTS;
}

void EditAvatar::pickColor() {
    if (const auto color = ColorPalette::pick(findSafe("uiBtColorPicker"))) {
        mAvatar->changeItemColor(mSlotIndex, mColorIndex, *color);
    }
}

/// The button shows the sex that its next tap brings back.
void EditAvatar::switchSex() {
    // The image is chosen from the sex before the change.
    setImage("uiBtMfSwitch", mAvatar->male() ? "bt_mf_switch_m" : "bt_mf_switch_f");
    mAvatar->setMale(!mAvatar->male());
}

void EditAvatar::save(XButton& button) {
    // A failed save leaves the screen open with its edits.
    const auto onAnswer = [this](NetRequest& request) { request.succeeded() ? close() : onFailDefault(request); };
    mAvatar->saveAvatar({this, onAnswer}, &button);
}

void EditAvatar::refresh() {
    // A button may be tapped before the card arrives; the listener from onLoadComplete calls again
    // when it does.
    if (!mAvatar->hasCard()) {
        return;
    }
    mAvatar->releaseXEventListeners(&VCardManager::instance()); // A newer card would undo the edits.
    const Avatar::Colors colors = mAvatar->getItemColors(mSlotIndex);
    for (int index = 0; index < NUM_COLORS; ++index) {
        XDisplayObject& button = findSafe(COLOR_BUTTONS[index]);
        button.setBlue(colors[index] & 0xFFFFFF);
        button.setVisible("uiMarker", index == mColorIndex);
    }
    for (int index = 0; index < NUM_ITEM_SLOTS; ++index) {
        findSafe(SLOT_BUTTONS[index]).setVisible("uiMarker", AvatarItems::MOUTH + index == mSlotIndex);
    }
    // Needed because the edits so far have only changed the card.
    mAvatar->updateDisplay();
}

} // namespace quellan
