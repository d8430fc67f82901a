#pragma once

#include "game/Notices.h"
#include "harness/EventLog.h"
#include "support/Hook.h"

namespace quellan::test {

/// Notes the models' toasts in a log, as "toast " and the text, while it lives.
class ToastLog : public NoticeDisplay {
public:
    explicit ToastLog(EventLog& log) : mLog(log) {}

    void showToast(std::string_view text, std::string_view, std::string_view) override {
        mLog.note(std::string("toast ").append(text));
    }

private:
    EventLog& mLog;
    Hook<NoticeDisplay> mHook{*this};
};

} // namespace quellan::test
