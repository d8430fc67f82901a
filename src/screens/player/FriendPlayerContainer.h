#pragma once

#include <string>
#include <string_view>

#include "screens/player/PlayerContainer.h"

namespace quellan {

/// A row of the friend list, with buttons to chat, to visit the habitat and to watch the fleet.
class FriendPlayerContainer : public PooledRow<FriendPlayerContainer, PlayerContainer> {
public:
    /// The sort text that lies between the friends and all others.
    static constexpr const char* BETWEEN_GROUPS = "0";

    explicit FriendPlayerContainer(XLibrary* context) : PooledRow(context, "tFriendPlayerContainer") {}

    void setContainerData(const Value& entry);
    std::string getSortValue(std::string_view tag) const override;

protected:
    void setUp() override;

private:
    bool isFriend() const;
};

} // namespace quellan
