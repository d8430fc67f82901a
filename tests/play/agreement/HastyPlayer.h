#pragma once

#include <functional>
#include <string>
#include <vector>

#include "enums/GoodType.h"
#include "harness/app/Game.h"
#include "play/agreement/CountingLink.h"
#include "play/survival/Dice.h"
#include "play/survival/Journal.h"

namespace quellan {
class Transporter;
} // namespace quellan

namespace quellan::test {

/// Buys, sells, sends, builds, moves and destroys at random, faster than the line can follow. Half of it goes through
/// the screens, and the rest straight to the models, as if the right screen had been open.
class HastyPlayer {
public:
    HastyPlayer(Game& game, CountingLink& server, Dice& dice, Journal& journal)
        : mGame(game), mServer(server), mDice(dice), mJournal(journal) {}

    void act();
    /// Opens the last screen once more, if it is still there, and names the buttons that only one of the two lets
    /// press.
    std::vector<std::string> findLockedButtons();

private:
    static constexpr int LONGEST_PAUSE_MS = 1500;

    void allow(const std::vector<std::string>& paths);
    void pause();

    // By the screens (HastyPlayerScreens.cpp)
    void openScreen();
    void tapButton();
    void answerQuestion();
    void closeScreens();
    void invest();
    void foundGuild();
    /// False when there is no such thing to tap.
    bool tap(const std::string& path, const std::vector<std::string>& requests = {}, int times = 1);

    // By the models
    void workWithTransporter();
    void moveTransporterPlugin();
    void movePlayerPlugin();
    void recyclePlugin();
    void buyTransporter();
    void replaceTransporter();
    void editRoute();
    void tradeLicences();
    void build();
    void research();
    void connect();
    void callOnPlayer();
    void workInGuild();
    void solveTutorial();
    void changeSettings();
    void chat();

    Transporter* anyTransporter();
    GoodType anyGood();
    int anyNeighbour();
    int anySlot();

    Game& mGame;
    CountingLink& mServer;
    Dice& mDice;
    Journal& mJournal;
    Weak<XDisplayObject> mScreen;
    std::function<XDisplayObject*()> mReopen;
};

} // namespace quellan::test
