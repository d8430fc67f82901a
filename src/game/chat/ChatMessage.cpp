/*
 * Copies a message out of its record and keeps its age current.
 */
#include "game/chat/ChatMessage.h"

#include "system/utils/Utils.h"

namespace quellan {

ChatMessage::ChatMessage(const Value& record)
    : mName(substring(record["player"]["name"].toText(), 0, MAX_CHARACTERS)),
      mPlayerId(record["player"]["id"].toInt()),
      mMessage(substring(record["msg"].toText(), 0, MAX_CHARACTERS)),
      mData(record["params"]),
      mTime(record["time"].toInt()),
      mTimeStamp(Utils::timer()) {}

// With -5 in the record, ten seconds after construction this gives -15.
int ChatMessage::time() const {
    return toInt(mTime - Utils::secondsSince(mTimeStamp));
}

} // namespace quellan
