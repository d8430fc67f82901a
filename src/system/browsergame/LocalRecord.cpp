#include "system/browsergame/LocalRecord.h"

#include <string_view>
#include <utility>

#include "support/Log.h"
#include "system/browsergame/Storage.h"
#include "system/clock/ClockManager.h"

namespace quellan {
namespace {

constexpr int JSON_INDENT = 2;

} // namespace

void LocalRecord::setUp() {
    XEventDispatcher::setUp();
    ClockManager::instance().addTickObject(this);
}

bool LocalRecord::read(const std::string& context) {
    mContext = context;
    mWritable = Storage::instance().store().open() && readStore();
    for (const auto& [member, value] : mStore[mContext].members()) {
        mMembers.set(member, value);
    }
    return mWritable;
}

void LocalRecord::write() {
    if (!hasContext()) {
        return;
    }
    Value saved = mMembers;
    for (const auto& [member, value] : mPinned) {
        if (value.isAbsent()) {
            saved.erase(member);
        } else {
            saved.set(member, value);
        }
    }
    mStore.set(mContext, std::move(saved));
    const bool written = mWritable && Storage::instance().store().write(STORE_NAME, mStore.toJson(JSON_INDENT));
    if (!written) {
        noteFailure();
    }
}

void LocalRecord::tick() {
    if (Storage::instance().secrets().writeHasFailed()) {
        noteFailure();
    }
}

void LocalRecord::noteFailure() {
    if (!std::exchange(mWriteHasFailed, true)) {
        logWarning("The local record could not be saved");
        dispatchSimpleXEvent(WRITE_FAILED);
    }
}

void LocalRecord::pin(const std::vector<std::string_view>& members) {
    mPinned.clear();
    for (const std::string_view member : members) {
        mPinned.emplace_back(member, get(member));
    }
}

bool LocalRecord::readStore() {
    platform::LocalStore& store = Storage::instance().store();
    const Value stored = Value::parse(store.read(STORE_NAME).value_or("{}")).value_or(Value());
    if (stored.isObject() && (stored[mContext].isObject() || !stored.has(mContext))) {
        mStore = stored;
        return true;
    }
    const auto copy = store.setAside(STORE_NAME);
    logWarning("The local record is unreadable and was kept as \"{}\"", copy.value_or(STORE_NAME));
    return copy.has_value();
}

} // namespace quellan
