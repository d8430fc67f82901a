#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// What anybody may know of a guild, with the button to apply to it.
class GuildInfo : public VeskScreen {
public:
    explicit GuildInfo(int guildId) : VeskScreen({.closeScreens = false}), mGuildId(guildId) {}

    std::string_view className() const override { return "screens.guild::GuildInfo"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void onGuild(NetRequest& request);
    void apply(XButton& button);

    int mGuildId;
};

} // namespace quellan
