#pragma once

#include <string_view>

#include "harness/app/Game.h"

namespace quellan::test {

/// Somebody who starts the game for the first time, and does as the guide says.
class Newcomer : public Game {
public:
    explicit Newcomer(GameOptions options);

    /// From the login screen into the first colony, and through the guide's lessons until the first transporter drives.
    void playFirstMinutes();

protected:
    /// One move. The landmark is an element by which the player knows that it is time for it.
    virtual void tapUpon(XDisplayObject& landmark, Point point);
    /// Lets the answers arrive, and the camera and the screens come to rest.
    void rest();

private:
    void pushButton(std::string_view path);
    void followGuide();
};

} // namespace quellan::test
