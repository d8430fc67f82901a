#include "enums/MTX.h"
#include "harness/app/Gallery.h"
#include "screens/PopUp.h"
#include "screens/overlay/Endgame.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/tools/GoodSelector.h"

namespace quellan::test {
namespace {

TEST_F(Gallery, Framework) {
    show("good-selector", [] { return make<GoodSelector>(); });
    show("endgame", [] { return make<Endgame>(); });
    inspect("overlay", Gameoverlay::instance());
    tap("uiBtMap");
    run(500);
    inspect("radar", Gameoverlay::instance());
}

} // namespace
} // namespace quellan::test
