#pragma once

#include <string_view>

#include "screens/VeskScreen.h"
#include "screens/guild/EmblemLayers.h"

namespace quellan {

class GuildLogo;

/// Founds a guild, or edits the description and the emblem of the player's own.
class GuildCreate : public VeskScreen {
public:
    std::string_view className() const override { return "screens.guild::GuildCreate"; }
    void onButtonClick(XButton& button) override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    XDisplayObject& layerRow(int layer) const;
    void showOwnGuild();
    void selectLayer(int layer);
    void showLayers();
    void step(int by);
    void randomize();
    void pickColor(XButton& palette);
    void save(XButton& button);
    /// An edit leads back to the screen from which it began.
    void finish();

    bool mEditing = false;
    int mSelectedLayer = 0;
    Weak<GuildLogo> mLogo;
};

} // namespace quellan
