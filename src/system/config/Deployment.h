#pragma once

#include <string>
#include <vector>

#include "support/Value.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The addresses, ids, keys and links of one installation of the game.
///
/// The defaults are built in from assets/deployment.json and point at this machine. A file of the same form replaces
/// the members that it names: the one given by the launch parameter `deployment`, or else a `deployment.json` beside
/// the program. With a file that cannot be used, the first use throws `std::runtime_error`, which ends the launch.
class Deployment : public BaseObject, public Singleton<Deployment> {
public:
    /// Takes the members that the settings name and keeps the rest.
    void apply(const Value& settings);

    /// The social network's application id: the test id against a test master server, else the live one.
    const std::string& socialAppIdFor(const std::string& masterServerUrl) const;

    // Base addresses: a scheme and a host.
    std::string masterUrl;
    std::string accountUrl;
    std::string gameUrl; ///< The game server until one is chosen, and always the one that takes the client's log.
    std::vector<std::string> testMasterUrls;

    std::string applicationId;

    // An analytics service without an address is switched off.
    std::string webAnalyticsUrl; ///< The whole collect address.
    std::string webAnalyticsTrackingId;
    std::string gameAnalyticsUrl;
    std::string gameAnalyticsGameKey;
    std::string gameAnalyticsSecretKey;

    std::string socialAppId;
    std::string socialTestAppId;
    std::string socialGraphUrl;
    std::string socialPageUrl;

    /// The moderators, whose lines stand out in the chat.
    std::vector<int> modPlayerIds;

    std::string votingUrl;
    /// Web addresses under the text keys that translate to them: each one address, or an object of them by language.
    Value links;

protected:
    void setUp() override;

private:
    void applyFile(const std::string& path);
};

inline Deployment& deployment() {
    return Deployment::instance();
}

} // namespace quellan
