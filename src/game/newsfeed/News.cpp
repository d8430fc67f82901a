#include "game/newsfeed/News.h"

#include <utility>

#include "enums/MessageTypePlayer.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

NewsFeedType filterOf(MessageTypePlayer subtype) {
    switch (subtype) {
        case MessageTypePlayer::MAIL:
        case MessageTypePlayer::FRIEND_REWARD:
        case MessageTypePlayer::FRIEND_REQUEST:
        case MessageTypePlayer::FRIEND_CONFIRM:
        case MessageTypePlayer::GIFT:
            return NewsFeedType::PLAYER;
        case MessageTypePlayer::GUILD_INVITATION:
            return NewsFeedType::GUILD;
        case MessageTypePlayer::COLONY_POINTS:
        case MessageTypePlayer::COLONY_LEVELUP:
            return NewsFeedType::COLONY;
        case MessageTypePlayer::FACTORY_LEVELUP:
            return NewsFeedType::FACTORY;
        default:
            return NewsFeedType::INVALID;
    }
}

} // namespace

News::News(Value record) : mData(std::move(record)), mTimeStamp(Utils::timer()) {}

int News::time() const {
    return toInt(mData["sent"].toNumber(0) - Utils::secondsSince(mTimeStamp));
}

NewsFeedType News::newsfeedType() const {
    switch (type()) {
        case MessageType::PLAYER:
            return filterOf(MessageTypePlayer{subtype()});
        case MessageType::ANNOUNCEMENT:
            return text().empty() ? NewsFeedType::INVALID : NewsFeedType::GLOBAL;
        default:
            return NewsFeedType{enumValue(type())};
    }
}

} // namespace quellan
