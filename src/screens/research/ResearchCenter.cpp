/*
 * Lets the player page through the research eras, from the first up to the one StateManager
 * reports, with the neighbouring numbers beside the current one.
 */
#include "screens/research/ResearchCenter.h"

#include "game/manager/StateManager.h"
#include "screens/research/ResearchRenderer.h"
#include "system/locale/Loca.h"

namespace quellan {

void ResearchCenter::setUp() {
    ResearchInfo::setUp();
    onClick("uiBtPrevious", [this] { ResearchRenderer::instance().showEra(mPhase - 1); });
    onClick("uiBtNext", [this] { ResearchRenderer::instance().showEra(mPhase + 1); });
    // A new era can make a next page available while the screen is open.
    registerXEventListener(StateManager::instance(), StateManager::NEW_ERA, &ResearchCenter::updateDisplay);
    load("ResearchCenter.xml");
}

void ResearchCenter::setPhase(int era) {
    mPhase = era;
    updateDisplay();
}

void ResearchCenter::updateDisplay() {
    const bool hasNext = mPhase < StateManager::instance().phase();
    setVisible("uiBtPrevious", mPhase > 0);
    setVisible("uiImgPreviousPhase", mPhase > 0);
    setVisible("uiBtNext", hasNext);
    setVisible("uiImgNextPhase", hasNext);

    // Eras count from 0 but are shown from 1, so mPhase 2 gives the numbers 2, 3 and 4.
    const int number = mPhase + 1;
    setText("uiTxtPreviousPhase", Loca::number(number - 1));
    setText("uiTxtPhase", Loca::number(number));
    setText("uiTxtNextPhase", Loca::number(number + 1));
}

} // namespace quellan
