// The AuthenticationManager's care of a stored guest, who has no password: their token and last server are the only way
// back to their game. So they are replaced only once their successor exists, and only if the player chose that or the
// server refused the token. Until then, whatever changes the identity changes it in memory alone.

#include "system/browsergame/AuthenticationManager.h"
#include "system/browsergame/LocalRecord.h"

namespace quellan {

void AuthenticationManager::giveUpGuest() {
    if (mGuest == Guest::Kept) {
        mGuest = Guest::GivenUp;
    }
}

void AuthenticationManager::noteGuestRefused() {
    if (mGuest != Guest::None) {
        mGuest = Guest::Refused;
    }
}

void AuthenticationManager::saveSession() {
    if (mGuest == Guest::Kept) {
        writeLocalData();
    } else {
        replaceGuest();
    }
}

void AuthenticationManager::replaceGuest() {
    mGuest = Guest::None;
    LocalRecord::instance().pin({});
    writeLocalData();
    protectGuest();
}

/// The identity in memory has to be the stored one.
void AuthenticationManager::protectGuest() {
    // The token may still be locked in the keyring. A guest who has logged off leaves neither it nor a name.
    const bool named = id() != 0 && data()["userName"].truthy();
    if (!registered() && lastServerData().truthy() && (named || !token().empty())) {
        mGuest = Guest::Kept;
        LocalRecord::instance().pin({"lastServerData", "userID", "userName", "userLoginName", "facebookID",
                                     "gameCenter", LocalRecord::ACCOUNT_ID, LocalRecord::IS_REGISTERED});
    }
}

} // namespace quellan
