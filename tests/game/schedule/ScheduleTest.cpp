/*
 * Checks the editor in which a route is put together for one or more transporters and then sent.
 * Editing starts when the server has delivered the transporter's details, stops are added by
 * loading and unloading, and accepting sends the route to each selected transporter. The editor is
 * a single shared object, so the tests look closely at answers that come late, are refused or
 * arrive after the editing has ended.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

#include "game/schedule/ScheduleManager.h"
#include "game/world/entities/Transporter.h"
#include "harness/game/EconomyTest.h"

namespace quellan::test {
namespace {

using Stops = std::vector<ScheduleEntry>;
constexpr GoodType SALTS = GoodType::SALTS;
constexpr GoodType WATER = GoodType::WATER;

struct ScheduleEditing : EconomyTest {
    // Adds transporter 1 and waits for the answer to its details. The editor is active afterwards
    // unless the test has made that request fail.
    void edit(const Value& record = {}) {
        addTransporter(1, record);
        editor.start(1);
        server.settle();
    }

    ScheduleManager& editor = ScheduleManager::instance();
};

TEST_F(ScheduleEditing, BeginsOnlyWhenTheDetailsHaveArrived) {
    server.fail("transporter/details", Errors::NOT_ALLOWED);
    edit();
    EXPECT_FALSE(editor.active());
    // Ending is an error while nothing is being edited.
    EXPECT_THROW(editor.end(), std::logic_error);

    server.answer("transporter/details", {});
    addTransporter(2);
    editor.start(2);
    server.settle();
    EXPECT_TRUE(editor.active());
    // The transporter whose details were refused is not carried over into the new selection.
    ASSERT_EQ(editor.transporters().size(), 1);
    EXPECT_EQ(editor.transporter()->id(), 2);
}

TEST_F(ScheduleEditing, ASecondTapWhileItOpensUndoesNoEdit) {
    addTransporter(1);
    editor.start(1);
    // Set after the first start, so a request from the second one would be slow. The 2500 below
    // outlast this delay, so such an answer would come in after the edit and must not reset it.
    server.setLatency("transporter/details", 2000);
    editor.start(1);
    server.settle();
    ASSERT_TRUE(editor.active());
    editor.load(4, SALTS);
    time.run(2500);
    EXPECT_EQ(editor.schedule(), (Stops{{4, SALTS}}));
}

TEST_F(ScheduleEditing, BeginsForTheTransporterThatWasChosenLast) {
    addTransporter(1);
    addTransporter(2);
    server.setLatency("transporter/details", 1000);
    // The answer for 1 is due at 1000 and that for 2 at 1500. Both have arrived by 2000, and the
    // earlier choice must not take over.
    editor.start(1);
    time.run(500);
    editor.start(2);
    time.run(1500);
    EXPECT_TRUE(editor.active());
    EXPECT_EQ(editor.transporter()->id(), 2);
}

TEST_F(ScheduleEditing, LoadingJoinsTheLastStopAndUnloadingNeverDoes) {
    edit();
    events.watch(editor, ScheduleManager::UPDATE_EVENT, "update");
    events.watch(editor, ScheduleManager::LOAD_EVENT, "load");
    events.watch(editor, ScheduleManager::UNLOAD_EVENT, "unload");
    editor.load(1, SALTS);
    // Unloading names no good: it takes the one on board. It opens a second stop although the
    // location is the same, and the water loaded next joins that stop.
    editor.unload(1);
    editor.load(1, WATER);
    EXPECT_EQ(editor.schedule(), (Stops{{1, SALTS}, {1, WATER, SALTS}}));
    EXPECT_EQ(events.take(), (Texts{"update", "load", "update", "unload", "update", "load"}));

    editor.deleteEntry();
    EXPECT_EQ(editor.currentLoadType(), SALTS);
    editor.deleteAll();
    // Deleting from an empty route is allowed.
    editor.deleteEntry();
    editor.load(3, NO_GOOD);
    EXPECT_EQ(editor.currentLoadType(), ScheduleManager::NOT_LOADING);
    EXPECT_TRUE(editor.isBackToColony());
    EXPECT_EQ(editor.missingContainerAmount(), 0);
}

TEST_F(ScheduleEditing, ReplaysARouteEvenIfItsFirstStopUnloads) {
    // Stop 1 unloads water that is loaded only at stop 3, the end of the loop, so the good to
    // unload cannot be derived from the stops before it. Stop 2 neither loads nor unloads and is
    // dropped.
    edit(json(R"({"loopRoute": {"stops": [{"locationId": 1, "unload": 5, "load": 1}, {"locationId": 2},
                                          {"locationId": 3, "unload": 1, "load": 5}]}})"));
    editor.tell();
    EXPECT_EQ(editor.schedule(), (Stops{{1, SALTS, WATER}, {3, WATER, SALTS}}));
}

TEST_F(ScheduleEditing, CountsTheLicencesThatTheSelectionLacks) {
    edit(json(R"({"goods": [{"goodType": 5, "number": 5}]})"));
    editor.load(1, WATER);
    editor.load(2, WATER);
    editor.addTransporter(addTransporter(2));
    ContainerManager::instance().setTo(WATER, 10);
    // Each transporter needs 20: 40 for both, less the 5 that the first holds and the 10 in stock,
    // leaves 25. With the second one removed it is 20 - 5 - 10 = 5, and with 9 of its own 20 - 9 -
    // 10 = 1.
    EXPECT_EQ(editor.missingContainer(), (std::vector<ContainerOrder>{{WATER, 25}}));
    EXPECT_EQ(editor.missingContainerCosts(), 25 * 2800);

    editor.removeTransporter(*Transporter::find(2));
    editor.buyMissingContainer();
    EXPECT_EQ(server.lastParams("player/buy/container"), json(R"({"list": [{"goodType": 5, "number": 5}]})"));

    editor.transporter()->applyData(json(R"({"goods": [{"goodType": 5, "number": 9}]})"));
    EXPECT_EQ(editor.missingContainer(), (std::vector<ContainerOrder>{{WATER, 1}})) << "its own may come last";
}

TEST_F(ScheduleEditing, AcceptingEndsOnlyWhenEveryTransporterHasTakenTheRoute) {
    edit();
    editor.addTransporter(addTransporter(2));
    editor.addTransporter(addTransporter(3));
    editor.load(4, SALTS);
    editor.unload(9);
    // Transporter 2 is refused and the others accept. The last request is for 3, so a refusal in
    // the middle does not stop the sending.
    server.respondToOthers([](const FakeServer::Request& request) {
        return platform::HttpResponse{.body =
                                          request.params["transporterId"] == 2 ? R"({"error": {"code": 6}})" : "{}"};
    });
    editor.accept();
    server.settle();
    EXPECT_EQ(server.lastParams("route/send"), json(R"({"transporterId": 3, "stops": [
        {"locationId": 4, "load": 1, "unload": null, "loadType": 1, "unloadType": 0, "valid": true},
        {"locationId": 9, "load": null, "unload": 1, "loadType": 0, "unloadType": 1, "valid": true}]})"));
    EXPECT_TRUE(editor.active());
    // Those that took the route have left the selection, so the second accept sends one request
    // more, four in all. The toast for success waits until then.
    EXPECT_EQ(editor.transporter()->id(), 2);

    server.answer("route/send", {});
    editor.accept();
    server.settle();
    EXPECT_EQ(server.count("route/send"), 4);
    EXPECT_FALSE(editor.active());
    EXPECT_EQ(notices.toasts, (Texts{"You are short of funds or licences.", "SID_SI_TRANSPORTER_SEND"}));
}

TEST_F(ScheduleEditing, AnAnswerAfterTheEndStillReachesItsTransporter) {
    edit();
    events.watch(editor, ScheduleManager::END_EVENT, "end");
    server.answer("route/send", {{"name", "Late"}});
    editor.accept();
    // Ends while the request is still under way. The answer is applied to the transporter itself,
    // and the completed sending must not raise a second end event.
    editor.end();
    server.settle();
    EXPECT_EQ(Transporter::find(1)->name(), "Late");
    EXPECT_EQ(events.take(), Texts{"end"});
}

} // namespace
} // namespace quellan::test
