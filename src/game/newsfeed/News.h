#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "enums/MessageType.h"
#include "enums/NewsFeedType.h"
#include "system/basic/BaseObject.h"

namespace quellan {

/// One message of the news feed.
class News : public BaseObject {
public:
    explicit News(Value record);

    const Value& data() const { return mData; }
    void setData(Value record) { mData = std::move(record); }

    int id() const { return mData["id"].toInt(); }
    MessageType type() const { return MessageType{mData["mainType"].toInt()}; }
    /// A `MessageTypePlayer`, `MessageTypeGuild` or `MessageTypeGlobal`, by the type.
    int subtype() const { return mData["subType"].toInt(); }
    int from() const { return mData["from"].toInt(); }
    int to() const { return mData["to"].toInt(); }
    /// It may be a text key.
    std::string text() const { return mData["text"].toText(); }
    /// The list of ids and values that the message is about.
    const Value& vars() const { return mData["textVars"]; }
    /// When it was sent, in seconds from now.
    int time() const;
    /// The filter that it is listed under; `INVALID` for none.
    NewsFeedType newsfeedType() const;

private:
    Value mData;
    std::int64_t mTimeStamp;
};

} // namespace quellan
