#pragma once

#include <string>
#include <string_view>

#include "screens/VeskScreen.h"
#include "system/clock/ITickObject.h"

namespace quellan {

/// Greets a returning player: a note for each hint that holds, the fleet's condition, and links to outside pages.
class Welcome : public VeskScreen, public ITickObject {
public:
    std::string_view className() const override { return "screens.info::Welcome"; }

    void tick() override { updateNotes(); }

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    void updateNotes();
    void updateFleet();
    void addLinks();
    void onSocialLink(std::string_view button, const std::string& addressKey, const std::string& label);

    Weak<XList> mNotes;
};

} // namespace quellan
