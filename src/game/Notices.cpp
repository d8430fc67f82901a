#include "game/Notices.h"

#include <string>
#include <utility>

#include "enums/Errors.h"
#include "support/Hook.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan::Notices {
namespace {

std::string describe(const NetRequest& request) {
    if (request.isUncertain()) {
        return Loca::translate("SID_ERROR_NO_ANSWER");
    }
    const Errors error = request.error();
    if (enumName(error).empty()) {
        return Loca::translate("SID_ERROR_GENERIC", {error}) + " " + Loca::translate("SID_ERROR_TRY_LATER");
    }
    const bool generic =
        error == Errors::WRONG_PARAMS || error == Errors::UNAUTHORIZED || error == Errors::WRONG_CREDENTIALS;
    return generic ? Loca::translate("SID_ERROR_GENERIC", {error})
                   : Loca::translate(std::string("SID_ERROR_").append(enumName(error)));
}

} // namespace

void toast(std::string_view text, std::string_view icon, std::string_view sound) {
    Hook<NoticeDisplay>::get().showToast(text, icon, sound);
}

void refuse(std::string_view text, std::string_view icon) {
    toast(text, icon, "error");
}

void askOk(std::string_view title, std::string_view text, std::string_view icon, Callback<> onOk) {
    Hook<NoticeDisplay>::get().showOkPopUp(title, text, icon, std::move(onOk));
}

void askPremium(MTX kind, int amount, Callback<> onConfirmed) {
    Hook<NoticeDisplay>::get().showPremiumPopUp(kind, amount, std::move(onConfirmed));
}

void requestFailed(const NetRequest& request) {
    refuse(describe(request));
}

RequestCallback failureToast(RequestCallback next) {
    return RequestCallback::unowned([next = std::move(next)](NetRequest& request) {
        if (!request.succeeded()) {
            requestFailed(request);
        }
        next(request);
    });
}

} // namespace quellan::Notices
