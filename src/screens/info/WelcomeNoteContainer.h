#pragma once

#include <string_view>

#include "game/tutorial/BaseHint.h"
#include "system/UI/XContainer.h"

namespace quellan {

/// A row of the welcome screen that tells of a hint, which is its subject, and leads to where the player can act.
class WelcomeNoteContainer : public XContainer {
public:
    WelcomeNoteContainer(XLibrary* context, BaseHint& hint, std::string_view rowTemplate = "tNoteContainer");

    BaseHint& hint() const { return *mHint; }

protected:
    void setUp() override;
    virtual void openInfo();

private:
    Ref<BaseHint> mHint;
};

} // namespace quellan
