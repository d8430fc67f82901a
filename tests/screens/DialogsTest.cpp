// Pop-ups, the text entry, the good picker and placeholder texts.

#include <gtest/gtest.h>

#include <optional>
#include <string>
#include <vector>

#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/utils/GoodUtils.h"
#include "harness/screens/ScreenTest.h"
#include "platform/window/Keys.h"
#include "screens/EnterText.h"
#include "screens/PopUp.h"
#include "screens/tools/GoodSelector.h"
#include "screens/tools/VeskText.h"
#include "system/UI/XList.h"
#include "system/UI/XText.h"

namespace quellan::test {
namespace {

using Results = std::vector<int>;

// Collects what the dialogs answer. Tests hand record to a pop-up and then compare results, which
// holds the answers in the order they came. record refers to the fixture without owning it, so it
// must not be called once the test is over.
class DialogsTest : public ScreenTest {
protected:
    /// Solid, liquid and gas in turn.
    static void fillGoodTable() {
        Value table;
        for (int id = 1; id <= 54; ++id) {
            // Ids 1, 2 and 3 get the groups 1, 2 and 3, and id 4 begins again with 1. The numbers
            // expected of the good picker follow from this.
            table.push({{"id", id}, {"groupType", (id - 1) % 3 + 1}});
        }
        GoodUtils::initData(table);
    }

    // Waits for the pop-up to settle after the tap, so that the next one does not meet it on its
    // way out.
    void answer(const Ref<PopUp>& popUp, const char* button) {
        present(popUp);
        tap(button);
        settle();
    }

    Results results;
    PopUp::ResultCallback record = PopUp::ResultCallback::unowned([this](int result) { results.push_back(result); });
    ProfileManager& profile = ProfileManager::instance();
};

TEST_F(DialogsTest, APopUpAnswersOnceAndNotWhenItIsOnlyDisposed) {
    for (const char* button : {"uiBtA", "uiBtB", "uiBtClose"}) {
        answer(PopUp::createABPopUp("Title", "Message", "SID_YES", "SID_NO", record), button);
    }
    // The first button answers 0, the second 1 and the closing cross -1.
    EXPECT_EQ(results, (Results{0, 1, -1}));

    results.clear();
    // Disposing of a pop-up is not an answer, so this one must leave no result.
    present(PopUp::createOkPopUp("Title", "Message", record))->dispose();
    present(PopUp::createOkPopUp("Title", "Message", record));
    // The place is noted while the pop-up is still there. The tap on it after Ok meets a pop-up
    // that has already answered, and it must not add a -1 to the 0.
    const Point close = touchPoint("uiBtClose");
    tap("uiBtOk");
    tapAt(close);
    EXPECT_EQ(results, Results{0});
}

TEST_F(DialogsTest, SpendingIsRefusedOrWavedThroughWhereThereIsNothingToAsk) {
    const struct {
        int amount;
        bool optedOut;
        bool ended;
        const char* refusal;
    } CASES[] = {
        {11, true, false, "Not enough tritium"},
        {10, true, false, nullptr},
        {10, true, true, "The round is over"},
        {0, false, true, nullptr},
    };
    profile.setResource(PlayerResourceType::MTX, 10);
    for (const auto& [amount, optedOut, ended, refusal] : CASES) {
        results.clear();
        profile.setSetting("NO_MTX_POPUP", optedOut);
        StateManager::instance().applyData({{"hasEnded", ended}});
        const Ref<PopUp> popUp = PopUp::createMtxPopUp(MTX::LOTTERY, amount, record);
        ASSERT_EQ(popUp != nullptr, refusal != nullptr) << amount;
        if (popUp) {
            present(popUp);
            EXPECT_EQ(text("uiTxtMenu"), refusal);
            answer(popUp, "uiBtOk");
        }
        EXPECT_EQ(results, refusal ? Results{} : Results{0}) << amount;
    }
}

// Closing the question confirms nothing for any kind. Ticking the box then stores the choice on
// the server, Ok gives the first confirmation, and the next request passes without a question,
// which makes two.
TEST_F(DialogsTest, EveryKindOfSpendingIsConfirmedUntilThePlayerOptsOut) {
    profile.setResource(PlayerResourceType::MTX, 100);
    int confirmed = 0;
    const auto ask = [&](MTX kind) {
        Notices::askPremium(kind, 25, Callback<>::unowned([&] { ++confirmed; }));
        settle();
    };
    for (const EnumRow& kind : enumRows<MTX>()) {
        ask(MTX{kind.value});
        EXPECT_TRUE(contains(text("uiMessage"), "25 tritium")) << kind.name;
        tap("uiBtClose");
        settle();
    }
    EXPECT_EQ(confirmed, 0);

    ask(MTX::LOTTERY);
    tap("uiChk");
    EXPECT_TRUE(server.lastParams("player/clientsettings")["settings"]["NO_MTX_POPUP"].truthy());
    tap("uiBtOk");
    ask(MTX::LOTTERY);
    EXPECT_EQ(confirmed, 2);
}

// Ok on the untouched entry returns the preset text as it is, although it looks like a text key.
// The emptied entry returns an empty text just once, despite the second Enter. Closing returns no
// text at all, which differs from an empty one.
TEST_F(DialogsTest, TheTextEntryAnswersWithItsTextVerbatimOrWithNothing) {
    std::vector<std::optional<std::string>> answers;
    const auto ask = [&] {
        settle();
        open<EnterText>("Rename", "Choose a name.", "SID_OK",
                        EnterText::ResultCallback::unowned(
                            [&](const std::optional<std::string>& answer) { answers.push_back(answer); }));
    };
    ask();
    tap("uiBtOk");
    ask();
    type("uiText", "");
    key(platform::keys::ENTER);
    key(platform::keys::ENTER);
    ask();
    tap("uiBtClose");
    EXPECT_EQ(answers, (std::vector<std::optional<std::string>>{"SID_OK", "", std::nullopt}));
}

// Each row is an era: goods 1 to 12, 13 to 18 and 19 to 24. Within a row group 3 comes first and
// group 1 last, so the third row runs 21, 24, 20, 23, 19, 22 and its fourth button stands for 23.
TEST_F(DialogsTest, TheGoodPickerListsTheErasSoFarByGroupAndReportsTheChoice) {
    fillGoodTable();
    StateManager::instance().setPhase(2);
    const auto picker = open<GoodSelector>();
    picker->registerXEventListener(picker, GoodSelector::SELECT, [&](XEvent& event) { record(event.data.toInt()); });
    const auto rows = element<XList>("uiList").rows<XContainer>();
    ASSERT_EQ(rows.size(), 3);
    EXPECT_EQ(rows[0]->find("uiBtGood12")->data().toInt(), 10);
    EXPECT_EQ(rows[1]->find("uiBtGood1")->data().toInt(), 15);

    tap(rows[2]->find("uiBtGood4"));
    EXPECT_EQ(results, Results{23});
    EXPECT_TRUE(picker->isClosed());
}

// The number in a placeholder picks a value: 00 is the 7 and 01 the 99. _COLONY01 finds no such
// colony and _PLAYER02 no third value, so both stay as they are. Player 7 is called _GUILD00, and
// that name must remain when the guild's name arrives later; holding guild/infos back makes sure
// of the order.
TEST_F(DialogsTest, PlaceholdersAreFilledEverywhereAsTheirNamesArriveButNeverInsideAName) {
    server.answer("player/short", Value::array({{{"id", 7}, {"name", "_GUILD00"}}}));
    server.answer("guild/infos", Value::array({{{"id", 7}, {"name", "Haulers"}}}));
    server.hold("guild/infos");
    XText& target = show<XText>("<text template='tText'/>");
    const auto message = make<VeskText>("_PLAYER00, _PLAYER00 of _GUILD00 at _COLONY01: _VALUE01 _PLAYER02",
                                        std::vector<Value>{7, 99}, &target);
    EXPECT_EQ(target.text(), "…, … of … at _COLONY01: 99 _PLAYER02");
    run(2000);
    EXPECT_TRUE(target.text().starts_with("_GUILD00, _GUILD00 of …"));
    server.release("guild/infos");
    run(100);
    EXPECT_EQ(target.text(), "_GUILD00, _GUILD00 of Haulers at _COLONY01: 99 _PLAYER02");
}

} // namespace
} // namespace quellan::test
