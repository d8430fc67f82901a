#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

/// Leads to the tech that the hint has picked.
class TutorialResearch : public TutorialFor<Tutorial::AVAILABLE_RESEARCH_POINTS> {
protected:
    void setUp() override;
};

} // namespace quellan
