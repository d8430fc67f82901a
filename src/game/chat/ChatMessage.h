#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

#include "system/basic/BaseObject.h"

namespace quellan {

/// One message of a channel: a text, or a link. All of it comes from another player.
class ChatMessage : public BaseObject {
public:
    /// Longer texts are cut, so that no sender can make the layout of a row take long.
    static constexpr std::size_t MAX_CHARACTERS = 2000;

    explicit ChatMessage(const Value& record);

    const std::string& name() const { return mName; }
    int playerId() const { return mPlayerId; }
    const std::string& message() const { return mMessage; }
    /// The link; not set for a text.
    const Value& data() const { return mData; }
    /// When it was sent, in seconds from now: 0 or negative.
    int time() const;

private:
    std::string mName;
    int mPlayerId;
    std::string mMessage;
    Value mData;
    int mTime;
    std::int64_t mTimeStamp;
};

} // namespace quellan
