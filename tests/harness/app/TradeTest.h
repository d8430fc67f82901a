#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "harness/Printers.h"
#include "harness/app/Game.h"
#include "harness/app/Home.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/VeskScreen.h"
#include "system/UI/XText.h"

namespace quellan::test {

/// On the map with the fleet list open, as a guest who has been through all tutorials.
class TradeTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        for (const EnumRow& tutorial : enumRows<Tutorial>()) {
            TutorialManager::instance().setTutorialCount(Tutorial{tutorial.value}, 1);
        }
        TutorialManager::instance().dispatchSimpleXEvent(TutorialManager::TUTORIAL_SOLVED_EVENT);
        waitForElement("uiListTransporter");
    }

    static double money() { return ProfileManager::instance().money(); }
    void setMoney(double amount) {
        server.setResource(PlayerResourceType::MONEY, amount);
        frames(2);
    }
    /// The latest one, even if it has faded.
    static std::string toast() { return ShortInfo::instance().findText("uiTxtMessage")->text(); }

    /// Waits for the button, taps it, and lets the answers and the screens that follow arrive.
    void push(const Target& button) {
        tap(button);
        frames(10);
        settle();
    }
    void push(const char* path) { push(Target(waitForElement(path))); }

    template <class Screen, class... Args>
    Screen& open(Args... args) {
        Screen* screen = Root::addScreen(make<Screen>(args...));
        frames(5);
        settle();
        return *screen;
    }
    void closeScreens() {
        VeskScreen::closeScreens();
        settle();
    }

    /// Brings the location into view, and gives an element of its marker; null while that is hidden.
    XDisplayObject* onMarker(Location& location, std::string_view name) {
        lookAt(location.pos());
        run(500);
        return shownIn(*location.miniInfo(), name);
    }
    static XDisplayObject* shownIn(const XDisplayObject& holder, std::string_view name) {
        XDisplayObject* found = holder.findVisible(name);
        return found && found->visible() ? found : nullptr;
    }

    void addTransporters(std::initializer_list<int> types) {
        for (const int type : types) {
            server.addTransporter(type);
        }
        TransporterManager::instance().updateAll();
        frames(5);
    }
};

} // namespace quellan::test
