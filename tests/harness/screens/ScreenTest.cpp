#include "harness/screens/ScreenTest.h"

#include "screens/ShortInfo.h"
#include "screens/player/Avatar.h"
#include "system/UI/XText.h"
#include "system/locale/LocalisationManager.h"

namespace quellan::test {

ScreenTest::ScreenTest(int width, int height) : UITest(width, height) {
    showRoot();
}

void ScreenTest::showRoot() {
    XLibrary::addClassDef<Avatar>("avatar");
    Root& rootScreen = Root::instance();
    root().addChild(&rootScreen);
    waitFor([&] { return rootScreen.screenLoaded(); }, "the root screen");
    rootScreen.findSafe("uiRootLoading").removeChildren(); // before the automatic login starts
    rootScreen.setVisible("uiUIBlock", true);
    settle();
}

std::string ScreenTest::toast() {
    frame();
    const XDisplayObject* box = ShortInfo::instance().find("uiContainer");
    return box && box->visible() ? box->findText("uiTxtMessage")->text() : "";
}

void ScreenTest::gallery(const std::string& name, const std::function<Ref<XScreen>()>& makeScreen) {
    SCOPED_TRACE(name);
    LocalisationManager::setLanguage(Languages::GERMAN);
    inspect(name + "-de", makeScreen());
    LocalisationManager::setLanguage(Languages::ENGLISH);
    const std::size_t textCount = inspect(name + "-en", makeScreen());

    const Ref<XScreen> again = present(makeScreen());
    server.settle();
    settle();
    EXPECT_EQ(texts(again).size(), textCount) << "The second opening differs from the first";
    again->dispose();

    const Ref<XScreen> hasty = makeScreen();
    awaitLayout(*hasty);
    hasty->dispose();
    server.settle();
    settle();
}

std::size_t ScreenTest::inspect(const std::string& pictureName, const Ref<XScreen>& screen) {
    present(screen);
    server.settle();
    settle();
    EXPECT_TRUE(layoutIsSound(*this, screen)) << pictureName;
    savePng(pictureName);
    const std::size_t textCount = texts(screen).size();
    screen->close();
    settle();
    screen->dispose(); // Some screens leave that to a game mode.
    return textCount;
}

void ScreenTest::awaitLayout(XScreen& screen) {
    if (!screen.parent()) {
        Root::addScreen(Ref<XScreen>(&screen));
    }
    waitFor([&] { return screen.screenLoaded(); }, screen.className());
}

} // namespace quellan::test
