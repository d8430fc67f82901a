#pragma once

#include <map>
#include <optional>
#include <string>

#include "harness/UIDriver.h"
#include "play/survival/Dice.h"
#include "play/survival/Journal.h"

namespace quellan::test {

/// Works the client at random. Most of its taps are aimed at what can be touched just then, and rather at what it has
/// seldom tried, which leads it deep into the screens. It never waits for anything.
class Monkey {
public:
    /// How often each control has been tried. It outlasts a run of the client.
    using Memory = std::map<std::string, int>;

    Monkey(UIDriver& driver, Dice& dice, Journal& journal, Memory& memory, bool usesFingers)
        : mDriver(driver), mDice(dice), mJournal(journal), mMemory(memory), mUsesFingers(usesFingers) {}

    void act();
    /// Taps something that may lead back to the map.
    void headForTheMap();
    /// The map is shown, and no screen keeps the player from the overlay.
    static bool isFreeOnTheMap();

private:
    struct Control {
        XDisplayObject* element;
        std::string name;
        double weight;
        Point point{};
    };
    using Filter = bool (*)(XDisplayObject&);

    std::optional<Control> choose(Filter wanted);
    Point anywhere();
    void press(Point point);
    void slideTo(Point point);
    void release(Point point);
    void tap(Point point);
    void drag(Point from, Point to);
    void pause();

    void tapControl();
    void tapTwice();
    void tapAnywhere();
    void tapEntity();
    void hold();
    void hover();
    void dragAnywhere();
    void dragAndDrop();
    void pinch();
    void turnWheel();
    void fillInput();
    void pressKey();
    void resize();
    void minimise();
    void loseContext();
    void jumpInTime();

    UIDriver& mDriver;
    Dice& mDice;
    Journal& mJournal;
    Memory& mMemory;
    bool mUsesFingers;
};

} // namespace quellan::test
