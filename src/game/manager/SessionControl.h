#pragma once

namespace quellan {

/// What the event channel needs of the application.
class SessionControl {
public:
    virtual ~SessionControl() = default;

    /// The server has ended the session: end the application. An unregistered player's stored credentials are their
    /// only way back into the game, so they have to stay.
    virtual void endSession() {}
};

} // namespace quellan
