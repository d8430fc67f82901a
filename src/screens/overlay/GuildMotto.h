#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "system/UI/XScreen.h"

namespace quellan {

/// The banner with the guild's message of the day. It is put up when the game starts and whenever the motto changes,
/// and fades away after a while.
class GuildMotto : public XScreen {
public:
    /// In characters; a longer motto is cut.
    static constexpr std::size_t MAX_LENGTH = 55;

    GuildMotto() : XScreen(true) {}

    std::string_view className() const override { return "screens.overlay::GuildMotto"; }
    void update() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void updateGuildMotto();

    std::string mMotto;
    double mFade = 0; ///< the opacity, which starts far above 1
};

} // namespace quellan
