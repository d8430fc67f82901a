#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/Notices.h"
#include "support/Hook.h"

namespace quellan::test {

/// Takes the place of the screens for the models' toasts and pop-ups, and keeps what they said.
struct RecordedNotices : NoticeDisplay {
    void showToast(std::string_view text, std::string_view, std::string_view) override { toasts.emplace_back(text); }
    void showOkPopUp(std::string_view, std::string_view text, std::string_view, Callback<> onOk) override {
        question = text;
        confirm = onOk;
    }
    void showPremiumPopUp(MTX kind, int amount, Callback<> onConfirmed) override {
        premiumKind = kind;
        premiumAmount = amount;
        confirm = onConfirmed;
    }

    std::vector<std::string> toasts;
    /// The text of the latest plain pop-up.
    std::string question;
    /// Says yes to the latest pop-up.
    Callback<> confirm;
    MTX premiumKind{};
    int premiumAmount = 0;

    Hook<NoticeDisplay> hook{*this};
};

} // namespace quellan::test
