/*
 * Adds blocking and the layout to the shared ranking screen.
 */
#include "screens/stats/Ranking.h"

namespace quellan {

void Ranking::setUp() {
    RankingScreen::setUp();
    block();
    load("Ranking.xml");
}

} // namespace quellan
