/*
 * Applies an arbitrary JSON record to a transporter in a small economy, moves it on by one frame
 * and asks the scout for its best routes. The world is built anew for each input that parses and
 * taken down afterwards, so one record cannot influence the next.
 */
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <optional>
#include <string_view>
#include <vector>

#include "fuzz/Fuzz.h"
#include "game/manager/ScoutManager.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Transporter.h"
#include "harness/game/SampleEconomy.h"

using namespace quellan;

// The seeds hold times in the past, a speed of 1e300, a negative amount of goods and a route from
// a place to itself, so the mutations start close to the extremes.
std::vector<Bytes> quellan::test::fuzzSeeds() {
    constexpr std::string_view RECORDS[] = {
        R"({"typeId":17,"from":1,"to":2,"started":-3,"arrives":9,"speed":4,"state":0.2,"boost":true})",
        R"({"typeId":27,"from":2,"to":1,"started":-1e9,"arrives":-9e8,"speed":1e300,"profits":[5,3,1e99,-1]})",
        R"({"upgrades":[0,2],"inventory":{"slots":[{"item":5}]},"goods":[{"goodType":5,"number":-2e9}]})",
        R"({"from":1,"to":1,"loopRoute":{"stops":[{"locationId":1,"load":1},{"locationId":2,"unload":1}]}})",
    };
    std::vector<Bytes> seeds;
    for (const std::string_view record : RECORDS) {
        seeds.emplace_back(record.begin(), record.end());
    }
    return seeds;
}

/// Whatever the server says of a transporter, it stays at a real place and the scout comes to an end.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::optional<Value> record = Value::parse(asText({data, size}));
    // Leaves before anything is built, so nothing has to be shut down here.
    if (!record) {
        return 0;
    }
    {
        // The inner scope destroys the economy before shutDownObjects runs.
        test::SampleEconomy economy;
        economy.addFactory(1, LocationType::SALT_MINE, 0);
        economy.addFactory(2, LocationType::FOOD_FACTORY, 30, 10);
        economy.addTrack(1, 2).onShow();
        TrackManager::instance().addUserLocation(1);

        Transporter& transporter = economy.addTransporter(100);
        transporter.applyData(*record);
        economy.time.frame();
        transporter.update();
        // The routes are not looked at; what counts is that the call returns.
        ScoutManager::instance().getBestRoutes(transporter);
        // Extreme times or speeds can turn the arithmetic into infinity or NaN, which raises no
        // error by itself.
        if (!transporter.pos().isFinite()) {
            std::abort();
        }
    }
    shutDownObjects();
    return 0;
}
