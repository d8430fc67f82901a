#pragma once

#include <gtest/gtest.h>

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "harness/Printers.h"
#include "standin/Server.h"

namespace quellan::standin {

//   WATERWORKS --30-- SALT_MINE --20-- HOME --40-- FOOD_FACTORY --60-- OTHER_COLONY
//                                       '--10-- AIR_SITE (not built)
inline constexpr int HOME = 1;
inline constexpr int OTHER_COLONY = 2;
inline constexpr int SALT_MINE = 11;
inline constexpr int FOOD_FACTORY = 12;
inline constexpr int WATERWORKS = 13;
inline constexpr int AIR_SITE = 14;
inline constexpr int SALTS = 1;
inline constexpr int FOOD = 4;
inline constexpr int WATER = 5;

Map smallMap();

/// A client's end of the wire.
struct Visitor {
    int id = 0;
    std::string token;
    int transporterId = 0;
    int connection = 0;
    std::vector<Value> frames;

    /// The data of the frames of one event that have come in since the last look at it.
    std::vector<Value> take(Event event);
};

/// The fixture of the stand-in's own tests: a server on a small map, asked through its wire.
class StandinTest : public testing::Test {
protected:
    explicit StandinTest(const Options& options = {.neighbours = 0});

    /// A guest, logged in on the event channel.
    Visitor& join(int colonyId = HOME);
    /// The whole envelope.
    Value post(Service service, const std::string& path, const Value& params, std::string_view token = {});
    /// The data; a refusal fails the test.
    Value ask(const Visitor& visitor, const std::string& path, const Value& params = Value::object());
    /// The code of the refusal; an answer, or any change of the state, fails the test.
    Error refusal(const Visitor& visitor, const std::string& path, const Value& params = Value::object());
    void send(const Visitor& visitor, Event event, const Value& data);

    void wait(double seconds);
    double balance(const Visitor& visitor, Resource resource = Resource::MONEY);
    void setBalance(const Visitor& visitor, double amount, Resource resource = Resource::MONEY);

    static Value route(int transporterId, int from, int to, int good);
    /// The first record of the list whose `key` is the number.
    static Value find(const Value& list, std::string_view key, int number);

    double clock = 0;
    Server server;
    std::deque<Visitor> visitors;
    Visitor& me = join();
};

} // namespace quellan::standin
