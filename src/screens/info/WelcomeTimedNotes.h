#pragma once

#include "screens/info/WelcomeNoteContainer.h"

namespace quellan {

// The notes of the welcome screen that count down. Each reads its time anew from its model every second.

class WelcomeTimedNote : public WelcomeNoteContainer {
public:
    using WelcomeNoteContainer::WelcomeNoteContainer;

protected:
    void setUp() override;
    virtual void showTime() = 0;
};

/// Until the next construction ends; then it disposes itself.
class WelcomeNoteBuildingReadyContainer : public WelcomeTimedNote {
public:
    using WelcomeTimedNote::WelcomeTimedNote;

protected:
    void showTime() override;
};

/// Until the plus account runs out.
class WelcomeSettlerAccountWarningContainer : public WelcomeTimedNote {
public:
    WelcomeSettlerAccountWarningContainer(XLibrary* context, BaseHint& hint)
        : WelcomeTimedNote(context, hint, "tWarningNoteContainer") {}

protected:
    void showTime() override;
};

/// Until the colonies are next scored, over and over.
class WelcomeColonyTickContainer : public WelcomeTimedNote {
public:
    WelcomeColonyTickContainer(XLibrary* context, BaseHint& hint)
        : WelcomeTimedNote(context, hint, "tColonyTickNoteContainer") {}

protected:
    void showTime() override;
};

} // namespace quellan
