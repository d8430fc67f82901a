#pragma once

#include <functional>

#include "enums/BuildingType.h"
#include "enums/GoodType.h"
#include "harness/app/Game.h"

namespace quellan {
class Factory;
class Tech;
class Transporter;
} // namespace quellan

namespace quellan::test {

/// Runs the company through the client's models, with nothing but what it earns. Where money or research points
/// are short, it comes back an hour later. What the server refuses, or an era is too short for, throws.
class Entrepreneur {
public:
    explicit Entrepreneur(Game& game) : mGame(game) {}

    /// Researches and buys a transporter of the type, and has it supply the home colony with the good.
    Transporter& openLine(int transporterType, GoodType good);
    void comeBackInAnHour();

private:
    void waitUntil(const std::function<bool()>& condition);
    void saveUp(double price);
    void upgrade(BuildingType type);
    void research(Tech& tech);
    Transporter& buyTransporter(int type);
    void connect(Factory& factory);

    Game& mGame;
};

} // namespace quellan::test
