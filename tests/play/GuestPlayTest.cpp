// A guest's only key is one stored token. Whatever befalls one run of the client, the next finds the same player.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <ostream>
#include <string>
#include <utility>
#include <vector>

#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "harness/ChildProcess.h"
#include "harness/KeyringTest.h"
#include "harness/Printers.h"
#include "harness/UITest.h"
#include "harness/Warnings.h"
#include "harness/app/QuietGuide.h"
#include "harness/app/StandinLink.h"
#include "harness/app/Visit.h"
#include "platform/Files.h"
#include "platform/storage/KeyringSecretStore.h"
#include "platform/window/Keys.h"
#include "screens/PopUp.h"
#include "screens/user/Login.h"
#include "support/Text.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

// A refused write never reaches MemoryStore, so what was stored under the name before stays.
struct Disk : platform::MemoryStore {
    bool write(const std::string& name, const std::string& text) override {
        return !full && MemoryStore::write(name, text);
    }

    bool full = false;
};

/// A device on which a guest has begun to play.
class GuestsDevice {
public:
    // Plays one run up to the new guest and closes it, so a mishap begins with the client stopped
    // and someone to resume.
    explicit GuestsDevice(std::shared_ptr<platform::SecretStore> secrets = std::make_shared<platform::SecretStore>())
        : storage{disk, std::move(secrets)} {
        start().startAsGuest();
        visit->waitFor([] { return ProfileManager::instance().id() != 0; }, "the new guest");
        playerId = server.playerId();
        quit();
    }

    // Clears the server's history, so later counts concern this run alone. Failures set with
    // server.fail outlast it, so they can be set before the start. The reference returned holds
    // until the next start or quit.
    Visit& start(const LaunchParameters& parameters = {}) {
        quit();
        server.clearHistory();
        visit.emplace(storage, ClientOptions{.parameters = parameters});
        mQuietGuide.emplace();
        return *visit;
    }

    void quit() {
        // The guide was made after the visit, so it goes first, as it does in destruction.
        mQuietGuide.reset();
        visit.reset();
    }

    /// What a kill at this moment would leave.
    DeviceStorage snapshot() const {
        // Both stores are copied, so what the client writes afterwards stays out. The secrets
        // become a plain SecretStore, which suits only the default one.
        return {std::make_shared<Disk>(*disk), std::make_shared<platform::SecretStore>(*storage.secrets)};
    }

    void awaitMessage(const std::string& text) {
        visit->waitFor([&] { return UIDriver::showsText(text); }, text, 60'000);
        visit->settle();
        EXPECT_TRUE(layoutIsSound(*visit, XScreen::openScreen<PopUp>()));
    }

    void answer(const std::string& button) {
        visit->tap(button);
        visit->run(500);
    }

    /// A guest comes to it by closing the offer of another try.
    void startAtLoginScreen() {
        server.fail("user/login", Errors::SERVICE_NOT_FOUND);
        start();
        awaitMessage(Loca::translate("SID_GUEST_SERVER_UNREACHABLE"));
        // Lifted while the message is open, so that logins from here on are answered normally.
        server.forget("user/login");
        answer("uiBtClose");
    }

    void tapDespiteWarning(const std::string& button) {
        visit->tap(button);
        awaitMessage(Loca::translate("SID_GUEST_LOSS_MESSAGE"));
        answer("uiBtA");
    }

    void chooseServerAndColony() {
        visit->waitForElement("uiTxtServerName");
        visit->tapWhenShown("uiBtOk");
        // Both screens name their button uiBtOk, so this wait keeps the second tap off the server
        // list.
        visit->waitForElement("uiBtColony");
        visit->tap("uiBtOk");
        visit->run(500);
    }

    // Stops at the server list, so the caller decides whether the account is played or left. The
    // name must already be known to the server.
    void logInAs(const std::string& name) {
        visit->type("uiName", name);
        visit->type("uiPassword", StandinLink::PASSWORD);
        tapDespiteWarning("uiBtOk");
        visit->waitForElement("uiTxtServerName");
    }

    /// Muting the sound writes the record.
    void mute() {
        visit->tapWhenShown("uiBtToggleSysMenu");
        visit->tapWhenShown("uiBtSound");
    }

    /// Plays on to the map, by way of the server list if that is shown, and gives the player who arrives there.
    int arrivingPlayer() {
        visit->waitFor([] { return World::existing() || UIDriver::shown("uiTxtServerName"); }, "a session", 60'000);
        if (!World::existing()) {
            visit->key(platform::keys::ENTER);
        }
        visit->awaitMap();
        return server.playerId();
    }

    // The disk must exist before the constructor hands it to the storage, and the visit comes
    // later so that it is destroyed before what it runs on.
    StandinLink server{{.neighbours = 0}};
    std::shared_ptr<Disk> disk = std::make_shared<Disk>();
    DeviceStorage storage;
    std::optional<Visit> visit;
    /// Whom the device has to resume.
    int playerId = 0;

private:
    std::optional<QuietGuide> mQuietGuide;
};

// When play returns, the client may be running or not, but playerId must name the player whom the
// next start has to find.
struct Mishap {
    std::string name;
    std::function<void(GuestsDevice&)> play;

    // Becomes part of the test's name, so names must be unique and hold only letters, digits and
    // underscores.
    friend void PrintTo(const Mishap& mishap, std::ostream* out) { *out << mishap.name; }
};

// The message's OK tries again and must arrive as the same guest. The capture is by value, because
// textKey refers to a string that is gone when the test runs.
Mishap loginFails(int code, const std::string& textKey) {
    return {fmt::format("TheLoginFailsWithError{}", code), [=](GuestsDevice& device) {
                device.server.fail("user/login", Errors{code});
                device.start().waitForElement("uiBtPlay");
                // The text is filled in with at least 1: code 0 gives 1, while 8 and 500 stay as
                // they are.
                device.awaitMessage(Loca::translate(textKey, {std::max(code, 1)}));
                device.server.forget("user/login");
                device.answer("uiBtOk");
                EXPECT_EQ(device.arrivingPlayer(), device.playerId);
            }};
}

constexpr int LINK_REQUEST = 4;

/// The requests are the check, the account's creation and registration, the link, and the login.
Mishap killedInRegistration(int request, bool serverActs) {
    return {fmt::format("Killed{}Request{}OfTheRegistration", serverActs ? "After" : "Before", request),
            [=](GuestsDevice& device) {
                Visit& visit = device.start();
                visit.awaitMap();
                visit.tapWhenShown("uiBtAvatar");
                visit.waitForElement("uiBtColorPicker");
                visit.type("uiInputUserName", "Augusta");
                visit.type("uiInputEmail", "augusta@example.org");
                visit.type("uiInputPassword", "engine1843");
                device.server.clearHistory();
                // Held while the tap plays out, because the exchange could otherwise run past the
                // request at which this mishap wants to stop.
                device.server.holdAll();
                visit.tap("uiBtRegisterAvatar");
                device.server.releaseAll();
                const auto sent = [&] {
                    return std::ranges::count_if(device.server.paths(),
                                                 [](const std::string& path) { return path.starts_with("user/"); });
                };
                visit.waitFor([&] { return sent() == request; }, "the request");
                // Taken before the extra frame below. That frame lets the server act on the
                // request, while the device is left as if the answer had never come.
                const DeviceStorage left = device.snapshot();
                if (serverActs) {
                    visit.frame();
                }
                device.storage = left;

                // The bool counts as 1. Killed before request 4, the sum is 4 and the player still
                // a guest; killed after it, or before request 5, it is 5 and the account is
                // linked.
                const bool linked = request + serverActs > LINK_REQUEST;
                device.start();
                EXPECT_EQ(device.arrivingPlayer(), device.playerId);
                EXPECT_EQ(ProfileManager::instance().registered(), linked);
            }};
}

std::vector<Mishap> mishaps() {
    std::vector<Mishap> all = {
        loginFails(0, "SID_GUEST_SERVER_ERROR"),
        loginFails(8, "SID_GUEST_SERVER_ERROR"),
        loginFails(500, "SID_GUEST_SERVER_ERROR"),
        loginFails(12, "SID_ERROR_VERSION_TOO_OLD"),
        loginFails(33, "SID_ERROR_USER_BANNED"),
        {"EachWarningIsDeclined",
         [](GuestsDevice& device) {
             device.startAtLoginScreen();
             // Wipes the failed login of the start, so the empty list below proves that no button
             // sent a request before being confirmed.
             device.server.clearHistory();
             for (const char* button : {"uiBtPlay", "uiBtOk", "uiBtFacebook"}) {
                 device.visit->tap(button);
                 device.awaitMessage(Loca::translate("SID_GUEST_LOSS_MESSAGE"));
                 device.answer("uiBtB");
             }
             EXPECT_TRUE(XScreen::isScreenOpen<Login>());
             EXPECT_EQ(device.server.paths(), std::vector<std::string>{});
         }},
        {"ANewGameIsRefused",
         [](GuestsDevice& device) {
             // Never lifted, so it still stands at the test's last start. The count shows that the
             // request was sent and refused.
             device.server.fail("user/start/anon", Errors::LOCATION_INACTIVE);
             device.startAtLoginScreen();
             device.tapDespiteWarning("uiBtPlay");
             device.chooseServerAndColony();
             EXPECT_EQ(device.server.count("user/start/anon"), 1);
         }},
        {"ThePlayerPicksAnotherServerTurnsBackAndMutesTheSound",
         [](GuestsDevice& device) {
             const Value elsewhere{{"name", "Elsewhere"},
                                   {"url", "http://elsewhere.test"},
                                   {"online", true},
                                   {"started", -1},
                                   {"lastTimeActive", 0}};
             device.server.answer("servers", Value::array({elsewhere}));
             device.startAtLoginScreen();
             device.tapDespiteWarning("uiBtPlay");
             device.visit->waitForElement("uiTxtServerName");
             device.visit->tapWhenShown("uiBtOk");
             device.visit->waitForElement("uiBtColony");
             device.visit->tapWhenShown("uiBtClose");
             // Saves the record after the player turned back. Had the other server slipped in, the
             // next start would read it; the volume of 0 proves that the record was written.
             device.mute();
             device.start();
             EXPECT_NE(ProfileManager::instance().lastServerData()["name"], "Elsewhere");
             EXPECT_EQ(ProfileManager::instance().getLocalSetting(LocalSettings::SOUND_VOLUME), 0);
         }},
        {"ThePlayerLogsInToAnAccountAndOutAgain",
         [](GuestsDevice& device) {
             device.server.addPlayer("Adele");
             device.startAtLoginScreen();
             device.logInAs("Adele");
             // Logs Adele out before she enters a game, so playerId is unchanged and the guest is
             // expected back.
             device.visit->tapWhenShown("uiBtClose");
         }},
        {"ALaunchTokenLeadsIntoAnotherGame",
         [](GuestsDevice& device) {
             const int adele = device.server.addPlayer("Adele");
             device.startAtLoginScreen();
             device.logInAs("Adele");
             // The argument is evaluated before start ends the run that holds the token. Adele
             // plays this run only; playerId stays the guest's.
             device.start({{"token", ProfileManager::instance().token()}});
             EXPECT_EQ(device.arrivingPlayer(), adele);
         }},
        {"ALaunchTokenIsRejected",
         [](GuestsDevice& device) {
             device.start({{"token", "forged"}});
             EXPECT_EQ(device.arrivingPlayer(), device.playerId);
         }},
        {"TheKeyringWithholdsTheToken",
         [](GuestsDevice& device) {
             // Empties the store itself and leaves the pointer alone. The token is put back before
             // OK, so the retry finds it.
             const platform::SecretStore unlocked = std::exchange(*device.storage.secrets, {});
             device.start().waitForElement("uiBtPlay");
             device.awaitMessage(Loca::translate("SID_GUEST_KEY_UNREADABLE"));
             *device.storage.secrets = unlocked;
             device.answer("uiBtOk");
             EXPECT_EQ(device.arrivingPlayer(), device.playerId);
         }},
        {"TheDiskIsFull",
         [](GuestsDevice& device) {
             const ExpectWarning warning("could not be saved");
             device.disk->full = true;
             device.start().awaitMap();
             device.awaitMessage(Loca::translate("SID_RECORD_NOT_SAVED"));
             device.answer("uiBtOk");
             // Tries another save on the full disk. The count of 1 and the absence of a second
             // pop-up show that repeated failures are reported once.
             device.mute();
             device.visit->run(1000);
             EXPECT_FALSE(XScreen::isScreenOpen<PopUp>());
             EXPECT_EQ(warning.count(), 1);
             device.disk->full = false;
         }},

        // In these the guest is rightly replaced.
        {"ThePlayerChoosesANewGame",
         [](GuestsDevice& device) {
             device.startAtLoginScreen();
             device.tapDespiteWarning("uiBtPlay");
             device.chooseServerAndColony();
             // exchange returns the guest's id and stores the new one, so this both checks that
             // the player changed and sets whom to resume.
             EXPECT_NE(std::exchange(device.playerId, device.server.playerId()), device.server.playerId());
         }},
        {"ThePlayerChoosesAnAccount",
         [](GuestsDevice& device) {
             device.playerId = device.server.addPlayer("Adele");
             device.startAtLoginScreen();
             device.logInAs("Adele");
             // Plays on to the map, for an account left at the server list would not replace the
             // guest.
             device.arrivingPlayer();
         }},
        {"TheServerRefusesTheTokenAndANewGameNeedsNoWarning",
         [](GuestsDevice& device) {
             // This refusal, unlike those of loginFails, ends the use of the stored token, so no
             // warning has to be answered.
             device.server.fail("user/login", Errors::UNAUTHORIZED);
             device.start().startAsGuest();
             device.visit->run(500);
             device.server.forget("user/login");
             EXPECT_NE(std::exchange(device.playerId, device.server.playerId()), device.server.playerId());
         }},
        {"ThePlayerLogsOffAndANewGameNeedsNoWarning",
         [](GuestsDevice& device) {
             device.start().awaitMap();
             for (const char* button : {"uiBtToggleSysMenu", "uiBtLogoutButton", "uiBtA"}) {
                 device.visit->tapWhenShown(button);
             }
             device.start().startAsGuest();
             device.visit->run(500);
             EXPECT_NE(std::exchange(device.playerId, device.server.playerId()), device.server.playerId());
         }},
    };
    for (int request = 1; request <= 5; ++request) {
        all.push_back(killedInRegistration(request, false));
    }
    // Here the server has linked the account but the device has not heard of it, which none of the
    // kills above produces.
    all.push_back(killedInRegistration(LINK_REQUEST, true));
    return all;
}

using GuestPlay = testing::TestWithParam<Mishap>;

TEST_P(GuestPlay, TheNextStartFindsThePlayer) {
    GuestsDevice device;
    GetParam().play(device);
    device.start();
    EXPECT_EQ(device.arrivingPlayer(), device.playerId);
}

// Gives names such as After/GuestPlay.TheNextStartFindsThePlayer/TheDiskIsFull.
INSTANTIATE_TEST_SUITE_P(After, GuestPlay, testing::ValuesIn(mishaps()), testing::PrintToStringParamName());

using GuestsKeyring = KeyringTest;

TEST_F(GuestsKeyring, TheLoginWaitsForASlowOne) {
    withKeyring([] {
        GuestsDevice device(std::make_shared<platform::KeyringSecretStore>("secrets"));
        device.storage.secrets.reset();
        // Were the token in the folder too, the client could read it there and would not have to
        // wait for the keyring.
        ASSERT_TRUE(platform::FolderStore("secrets").names().empty()) << "only the keyring has the token";

        // Paused before the new store is made, so that its reading hangs.
        pauseKeyring();
        device.storage.secrets = std::make_shared<platform::KeyringSecretStore>("secrets");
        device.start().waitFor([] { return UIDriver::showsText(Loca::translate("SID_WAITING_FOR_KEYRING")); });
        device.visit->run(8000);
        EXPECT_FALSE(XScreen::isScreenOpen<Login>());
        device.awaitMessage(Loca::translate("SID_GUEST_KEY_UNREADABLE"));
        // Pressed while the keyring still hangs, so the second attempt has to wait as well and
        // succeeds once it resumes.
        device.answer("uiBtOk");
        resumeKeyring();
        ASSERT_TRUE(eventually([&] { return !device.storage.secrets->isReading(); }));
        EXPECT_EQ(device.arrivingPlayer(), device.playerId);
    });
}

TEST_F(GuestsKeyring, ALockedOneIsAskedAgain) {
    withKeyring([] {
        GuestsDevice device(std::make_shared<platform::KeyringSecretStore>("secrets"));
        device.storage.secrets.reset();
        // Looks the store up at each call, so it follows the replacement below. It must not be
        // called between the reset and that replacement, when the pointer is null.
        const auto hasBeenRead = [&] { return !device.storage.secrets->isReading(); };

        lockKeyring();
        device.storage.secrets = std::make_shared<platform::KeyringSecretStore>("secrets");
        ASSERT_TRUE(eventually(hasBeenRead));
        device.start().waitForElement("uiBtPlay");
        device.awaitMessage(Loca::translate("SID_GUEST_KEY_UNREADABLE"));
        unlockKeyring();
        device.visit->tap("uiBtOk");
        ASSERT_TRUE(eventually(hasBeenRead));
        EXPECT_EQ(device.arrivingPlayer(), device.playerId);
    });
}

TEST(GuestsFolder, ASecondClientSaysThatOneIsRunningAndEnds) {
    const TempFolder home;
    // Both clients share one home, which is what they compete for; neither session bus nor window
    // nor account server is needed.
    const ChildProcess::Surroundings surroundings{home.path(),
                                                  {{"XDG_DATA_HOME", home.path()},
                                                   {"DBUS_SESSION_BUS_ADDRESS", "disabled:"},
                                                   {"SDL_VIDEODRIVER", "offscreen"},
                                                   {"SDL_AUDIODRIVER", "dummy"}}};
    const std::vector<std::string> command{platform::executableFolder() + "/quellan", "--lang=en-US",
                                           "--accountUrl=http://127.0.0.1:1"};
    ChildProcess one(command, surroundings);
    ChildProcess other(command, surroundings);
    ASSERT_TRUE(KeyringTest::eventually([&] { return !one.running() || !other.running(); }));
    // Which of the two gives way depends on timing. Should both have ended, this picks the first
    // and the last check fails, because exactly one has to be still running.
    ChildProcess& second = one.running() ? other : one;
    EXPECT_EQ(second.wait(), 1);
    EXPECT_TRUE(contains(second.output(), "already running")) << second.output();
    EXPECT_NE(one.running(), other.running());
}

} // namespace
} // namespace quellan::test
