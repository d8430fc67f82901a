#pragma once

#include <string_view>

#include "enums/MTX.h"
#include "system/basic/BaseObject.h"

namespace quellan {

/// Shows the models' messages to the player. The screens implement it; models speak through `Notices`.
class NoticeDisplay {
public:
    virtual ~NoticeDisplay() = default;

    /// The text may be a text key. The sound's name may be empty.
    virtual void showToast(std::string_view /*text*/, std::string_view /*icon*/, std::string_view /*sound*/) {}
    // NOLINTBEGIN(performance-unnecessary-value-param): implementations keep the callback.
    /// A pop-up with one button. Closing it in another way calls nothing.
    virtual void showOkPopUp(std::string_view /*title*/, std::string_view /*text*/, std::string_view /*icon*/,
                             Callback<> /*onOk*/) {}
    /// The pop-up that confirms spending premium currency. It never confirms more than the player has.
    virtual void showPremiumPopUp(MTX /*kind*/, int /*amount*/, Callback<> /*onConfirmed*/) {}
    // NOLINTEND(performance-unnecessary-value-param)
};

/// What a model can tell the player without knowing a screen.
namespace Notices {

inline constexpr std::string_view INFO_ICON = "bt_round_info";

void toast(std::string_view text, std::string_view icon = INFO_ICON, std::string_view sound = {});
/// A toast with the error sound.
void refuse(std::string_view text, std::string_view icon = INFO_ICON);
void askOk(std::string_view title, std::string_view text, std::string_view icon, Callback<> onOk);
void askPremium(MTX kind, int amount, Callback<> onConfirmed);

/// The default failure toast, which names the answer's error.
void requestFailed(const NetRequest& request);
/// The same as the callback of a request. It tells of a failure whatever has become of the sender, and then passes
/// either outcome on.
RequestCallback failureToast(RequestCallback next = {});

} // namespace Notices
} // namespace quellan
