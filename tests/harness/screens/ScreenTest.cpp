/*
 * Brings up the root screen for a test and offers the waiting that screen tests share. The
 * constructor calls showRoot(), which registers two custom layout classes, loads the root, clears
 * its loading layer and lets things settle.
 */
#include "harness/screens/ScreenTest.h"

#include <string>

#include "screens/ShortInfo.h"
#include "screens/guild/GuildLogo.h"
#include "screens/player/Avatar.h"
#include "system/UI/XText.h"

namespace quellan::test {

ScreenTest::ScreenTest(int width, int height) : UITest(width, height) {
    showRoot();
}

void ScreenTest::showRoot() {
    XLibrary::addClassDef<Avatar>("avatar");
    XLibrary::addClassDef<GuildLogo>("guildlogo");
    Root& rootScreen = Root::instance();
    root().addChild(&rootScreen);
    waitFor([&] { return rootScreen.screenLoaded(); }, "the root screen");
    rootScreen.findSafe("uiRootLoading").removeChildren(); // before the automatic login starts
    rootScreen.setVisible("uiUIBlock", true);
    settle();
}

std::string ScreenTest::toast() {
    // A frame runs first, so that a toast raised since the last one can appear before the box is
    // read.
    frame();
    const XDisplayObject* box = ShortInfo::instance().find("uiContainer");
    return box && box->visible() ? box->findText("uiTxtMessage")->text() : "";
}

void ScreenTest::awaitLayout(XScreen& screen) {
    // A screen that already has a parent has placed itself; adding it again would move it.
    if (!screen.parent()) {
        Root::addScreen(Ref<XScreen>(&screen));
    }
    waitFor([&] { return screen.screenLoaded(); }, screen.className());
}

} // namespace quellan::test
