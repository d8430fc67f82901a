#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "system/basic/Singleton.h"
#include "system/clock/ITickObject.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The one object that the client keeps on the device between runs. The account opens it and owns most of its
/// members; members that nobody knows are written back as they were read. It never holds a token or a password.
class LocalRecord : public XEventDispatcher, public ITickObject, public Singleton<LocalRecord> {
public:
    static constexpr const char* STORE_NAME = "Korvane";
    /// Sent for the first write that fails, be it of the record or of a secret.
    static constexpr EventType WRITE_FAILED = "LocalRecord::writeFailed";

    // The members that are read outside the account too.
    static constexpr std::string_view KEY = "key";
    static constexpr std::string_view ACCOUNT_ID = "accountId";
    static constexpr std::string_view IS_REGISTERED = "isRegistered";
    /// The byte count of each named loading batch.
    static constexpr std::string_view LOAD_DATA = "LoadData";

    /// Copies the members stored under the context key over the present ones. False when the store cannot be opened.
    bool read(const std::string& context);
    /// Saves the whole record. Does nothing before `read`, and fails when the store cannot be opened.
    void write();
    bool writeHasFailed() const { return mWriteHasFailed; }
    /// Until the next call, these members are saved as they are now, however they change in memory.
    void pin(const std::vector<std::string_view>& members);
    /// False until the account has read the record.
    bool hasContext() const { return !mContext.empty(); }

    const Value& data() const { return mMembers; }
    const Value& get(std::string_view member) const { return mMembers[member]; }
    void set(std::string_view member, Value value) { mMembers.set(member, std::move(value)); }
    /// The reference lasts until the record is next changed or written.
    Value& edit(std::string_view member) { return mMembers.edit(member); }
    void erase(std::string_view member) { mMembers.erase(member); }

    /// Secrets are written beside the frames.
    void tick() override;

protected:
    void setUp() override;

private:
    void noteFailure();
    bool readStore();

    std::string mContext;
    /// Whether writing is safe: the stored text has been read or set aside.
    bool mWritable = false;
    bool mWriteHasFailed = false;
    /// The whole store, one record for each context key.
    Value mStore;
    Value mMembers = Value::object();
    std::vector<std::pair<std::string, Value>> mPinned;
};

} // namespace quellan
