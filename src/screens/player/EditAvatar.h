#pragma once

#include <functional>
#include <string_view>

#include "screens/VeskScreen.h"
#include "screens/player/AvatarItems.h"

namespace quellan {

class Avatar;

/// The editor of the own avatar. Embedded in the registration it has no buttons to save or close.
class EditAvatar : public VeskScreen {
public:
    explicit EditAvatar(bool embedded = false) : VeskScreen({.closeScreens = !embedded}), mEmbedded(embedded) {}

    std::string_view className() const override { return "screens.player::EditAvatar"; }

protected:
    void setUp() override;
    void onLoadComplete() override;
    void onDispose() override;

private:
    /// Handles a button with a change that is then shown.
    void onEdit(std::string_view buttonName, std::function<void()> change);
    void wireSelection();
    void wireEditing();
    void stepSlot(int step);
    void pickColor();
    void switchSex();
    void save(XButton& button);
    void refresh();

    Weak<Avatar> mAvatar;
    int mSlotIndex = AvatarItems::MOUTH;
    int mColorIndex = 0;
    bool mEmbedded;
};

} // namespace quellan
