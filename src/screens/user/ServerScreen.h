#pragma once

#include "screens/PlanetScreen.h"

namespace quellan {

/// The base of the screens that choose a game server and a colony, and put the player there.
class ServerScreen : public PlanetScreen {
public:
    /// Makes an entry of the master server's list the server of all later requests and of the event channel.
    static void selectServer(const Value& server);

protected:
    /// Starts in the colony, with the account that is logged in. Success leads to the load mode. "uiBtOk" is locked
    /// meanwhile.
    void start(int colonyId);
    /// The same as a guest, for whom the server makes an account.
    void startAnon(int colonyId);

    /// Asks the master server for its list; the callback gets the entries.
    void requestServers(const Callback<const Value&>& onServers);
    /// Asks the master server for a stretch of the ranking across all servers.
    void requestMetaRanking(int from, int to, Method<NetRequest&> onAnswer);

    void onStartFailed(NetRequest& request);

private:
    void onStarted(NetRequest& request);
    void onGuestStarted(NetRequest& request);
    void onGuestStartFailed(NetRequest& request);

    Weak<NetRequest> mListRequest;
};

} // namespace quellan
