#include "harness/app/QuietGuide.h"

#include "screens/tutorial/TutorialScreens.h"

namespace quellan::test {

QuietGuide::QuietGuide() {
    // The hook that is connected last holds, so the real one has to be there first.
    TutorialScreens::instance();
    mHook.emplace(mNoTutorials);
}

} // namespace quellan::test
