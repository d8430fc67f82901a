#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "game/profile/ProfileManager.h"
#include "harness/EventCounter.h"
#include "harness/EventLog.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/Printers.h"
#include "harness/Warnings.h"
#include "platform/storage/FolderStore.h"
#include "platform/storage/MemoryStore.h"
#include "support/Text.h"
#include "system/browsergame/LocalRecord.h"
#include "system/browsergame/Storage.h"
#include "system/network/ServerManager.h"
#include "system/social/TinyFB.h"
#include "system/sound/SoundManager.h"
#include "system/utils/Globals.h"

namespace quellan::test {
namespace {

struct AccountTest : testing::Test {
    AccountTest() { restart(); }

    /// Ends the client and starts another on the same device.
    void restart() {
        shutDownObjects();
        Storage::instance().use(store, secrets);
        ServerManager::instance().setUserServerURL("http://accounts");
    }

    static ProfileManager& player() { return ProfileManager::instance(); }
    std::string stored() const { return store->read("Korvane").value_or(""); }

    /// Runs an operation to its end, and gives the code that its callback saw.
    int finish() {
        code = NetRequest::NOT_ENDED;
        server.settle();
        return code;
    }

    std::shared_ptr<platform::LocalStore> store = std::make_shared<platform::MemoryStore>();
    std::shared_ptr<platform::SecretStore> secrets = std::make_shared<platform::SecretStore>();
    FakeServer server;
    int code = 0;
    RequestCallback done = RequestCallback::unowned([this](NetRequest& request) { code = request.errorCode(); });
    const Value account = {{"name", "Ada"},        {"_id", 9},     {"token", "s3ssion"},
                           {"isRegistered", true}, {"fbId", "f1"}, {"fbToken", "s0cial"}};
};

TEST_F(AccountTest, StartsWithDefaultsAndKeepsItsKey) {
    EXPECT_EQ(player().userName(), "SID_NOT_REGISTERED");
    EXPECT_EQ(player().serverListIndex(), 1);
    EXPECT_TRUE(player().savePassword());
    EXPECT_EQ(player().getLocalSetting(LocalSettings::DOF, true), false);
    EXPECT_DOUBLE_EQ(SoundManager::instance().getSoundVolume("music"), 0.7);
    const std::string key = player().key();
    player().init();

    restart();
    EXPECT_EQ(key.size(), 36U);
    EXPECT_EQ(player().key(), key);
    EXPECT_EQ(player().getNumSessions(), 1);
}

TEST_F(AccountTest, KeepsWhatItDoesNotKnowAndMovesTokensOut) {
    store->write("Korvane", R"({"other":{"a":1},"Tavro V0.01":{"odd":[2],"token":"0ld","local":{"SOUND_VOLUME":20}}})");
    EXPECT_TRUE(player().getLocalSetting(LocalSettings::MOBILE_GYRO).isAbsent());
    EXPECT_DOUBLE_EQ(SoundManager::instance().getSoundVolume("default"), 0.2);
    EXPECT_EQ(player().token(), "0ld");

    player().writeLocalData();
    const Value written = Value::parse(stored()).value();
    EXPECT_EQ(written["other"]["a"], 1);
    EXPECT_EQ(written["Tavro V0.01"]["odd"][0], 2);
    EXPECT_FALSE(contains(stored(), "0ld"));
}

TEST_F(AccountTest, SetsAnUnreadableRecordAside) {
    const ExpectWarning warning("unreadable");
    store->write("Korvane", R"({"Tavro V0.01":{"userID":)");
    player().writeLocalData();
    EXPECT_EQ(store->read("Korvane.damaged-1"), R"({"Tavro V0.01":{"userID":)");
    EXPECT_TRUE(contains(stored(), player().key()));
}

TEST_F(AccountTest, RunsOnDefaultsWithoutAStore) {
    const ExpectWarning warning("could not be saved");
    store = std::make_shared<platform::FolderStore>("/dev/null/nowhere");
    restart();
    player().writeLocalData();
    EXPECT_TRUE(player().firstStart());
    EXPECT_EQ(player().getLocalSetting(LocalSettings::SOUND_VOLUME), 70);
}

TEST_F(AccountTest, ASecretThatFindsNoPlaceIsReportedOnce) {
    struct FullStore : platform::SecretStore {
        bool writeHasFailed() const override { return true; }
    };
    const ExpectWarning warning("could not be saved");
    secrets = std::make_shared<FullStore>();
    restart();
    FakeClock clock;
    const EventCounter reports(LocalRecord::instance(), LocalRecord::WRITE_FAILED);
    for (int second = 0; second < 5; ++second) {
        clock.frame(1100);
    }
    EXPECT_EQ(reports.count(), 1);
}

TEST_F(AccountTest, TheFirstReferralHoldsForGood) {
    Globals::instance().setValue("partnerId", "first");
    player().writeLocalData();

    restart();
    Globals::instance().setValue("partnerId", "second");
    Globals::instance().setValue("referrer", "late");
    Globals::instance().setValue("u", "17");
    player().createUser();
    Value params = server.lastParams("user/create");
    params.erase("password");
    EXPECT_EQ(params.toJson(),
              R"({"referrer":null,"partnerId":"first","affiliateId":null,"transactionId":null,"refId":17})");
}

TEST_F(AccountTest, CreatesAnAnonymousAccount) {
    EXPECT_EQ(anonymousPassword(0), "000000");
    EXPECT_EQ(anonymousPassword(0.9999996), "1000000");

    player().setToken("guest");
    player().writeLocalData();
    server.answer("user/create", account);
    player().createUser(done);
    EXPECT_EQ(finish(), 0);
    EXPECT_EQ(player().password(), server.lastParams("user/create")["password"].toText());
    EXPECT_EQ(player().loginUserName(), "Ada");
    EXPECT_EQ(ServerManager::instance().token(), "s3ssion");
    EXPECT_FALSE(player().registered() || player().isLoggedIn());

    restart();
    EXPECT_EQ(player().token(), "guest") << "the new token is saved with the record only";
}

TEST_F(AccountTest, LoginSendsTheDigestAndSavesWhatItsCallbackStores) {
    server.answer("user/login", account);
    player().login("ada@example.org", "abc", RequestCallback::unowned([] {
                       player().setServerListIndex(2);
                       player().setPassword("plain-pw");
                   }));
    server.settle();
    EXPECT_EQ(server.requests()[0].http.url, "http://accounts/api/user/login");
    EXPECT_EQ(server.requests()[0].http.body,
              R"({"emailOrName":"ada@example.org","password":"900150983cd24fb0d6963f7d28e17f72","useAccount":true})");
    EXPECT_TRUE(player().isLoggedIn());
    EXPECT_EQ(ServerManager::instance().token(), "s3ssion");

    restart();
    EXPECT_EQ(player().loginUserName() + " " + player().userName(), "ada@example.org Ada");
    EXPECT_EQ(player().token() + " " + player().password(), "s3ssion plain-pw");
    EXPECT_EQ(player().accountId(), 9);
    EXPECT_EQ(player().serverListIndex(), 2);
    EXPECT_TRUE(player().registered());
    EXPECT_FALSE(contains(stored(), "s3ssion") || contains(stored(), "plain-pw"));
}

TEST_F(AccountTest, AFailedOrEmptyAnswerStoresNothing) {
    player().setToken("kept");
    player().setPassword("kept");
    const Value before = player().data();
    const std::function<void()> operations[] = {
        [&] { player().createUser(done); },
        [&] { player().login("a", "b", done); },
        [&] { player().registerUser("a", "b", "c", done); },
        [&] { player().loginWithFacebook("t", done); },
        [&] { player().registerWithFacebook("t", done); },
        [&] { player().loginWithGamecenter(done); },
        [&] { player().registerWithGamecenter(done); },
    };
    const std::pair<const char*, int> answers[] = {{R"({"error":{"code":4}})", 4}, {R"({"data":null})", 404}};
    for (const auto& answer : answers) {
        server.respondToOthers(
            [&](const FakeServer::Request&) { return platform::HttpResponse{.body = answer.first}; });
        for (const auto& operation : operations) {
            operation();
            EXPECT_EQ(finish(), answer.second) << server.paths().back();
            EXPECT_EQ(player().data(), before) << server.paths().back();
            EXPECT_EQ(player().token() + player().password(), "keptkept");
        }
    }
}

TEST_F(AccountTest, RegistrationLeavesTheRequestTokenAlone) {
    ServerManager::instance().setToken("running");
    server.answer("user/register", account);
    player().registerUser("Eve", "eve@example.org", "abc", done);
    EXPECT_EQ(finish(), 0);
    EXPECT_EQ(
        server.lastParams("user/register").toJson(),
        R"({"email":"eve@example.org","password":"900150983cd24fb0d6963f7d28e17f72","username":"Eve","game":"vesk"})");
    EXPECT_EQ(player().token() + " " + ServerManager::instance().token(), "s3ssion running");
    EXPECT_EQ(player().userName() + " " + player().loginUserName() + " " + player().password(),
              "Eve eve@example.org abc");
    EXPECT_TRUE(player().registered());
}

TEST_F(AccountTest, SocialAndGameCentreLoginsReplaceThePassword) {
    for (const char* path : {"user/facebook/login", "user/facebook/register", "user/gamecenter/login"}) {
        server.answer(path, account);
    }
    player().setPassword("old");
    player().setUserLoginName("old");
    player().loginWithFacebook("t", done);
    EXPECT_EQ(finish(), 0);
    EXPECT_EQ(player().password() + player().facebookID() + player().facebookToken(), "f1s0cial");
    EXPECT_FALSE(player().hasLoginUserName());
    EXPECT_FALSE(contains(stored(), "s0cial"));

    player().loginWithGamecenter(done);
    EXPECT_EQ(finish(), 0);
    EXPECT_TRUE(player().gameCenter());
    EXPECT_EQ(player().facebookID() + player().facebookToken(), "");

    TinyFB::instance().setUserName("Social Ada");
    player().registerWithFacebook("t", done);
    EXPECT_EQ(finish(), 0);
    EXPECT_EQ(player().data()["userName"], "Social Ada");
    EXPECT_EQ(TinyFB::instance().token(), "s0cial");
}

TEST_F(AccountTest, SettingsReportOnlyRealChanges) {
    EventLog log;
    log.watch(player(), ProfileManager::SETTING_CHANGED_EVENT, "client");
    log.watch(player(), ProfileManager::LOCAL_SETTING_CHANGED_EVENT, "local");
    player().setSetting(ProfileSettings::NO_MTX_POPUP, 0);
    player().setLocalSetting(LocalSettings::SOUND_VOLUME, "70");
    EXPECT_EQ(log.take(), Texts{});

    player().setSetting(ProfileSettings::HIDE_TED, false);
    player().setSetting(ProfileSettings::IGNORE_LIST, {{"4", 4}});
    player().setLocalSetting(LocalSettings::DOF, true);
    EXPECT_EQ(log.take(), (Texts{R"(client "HIDE_TED")", R"(client "IGNORE_LIST")", R"(local "DOF")"}));

    player().saveSettings();
    const Value sent = server.lastParams("player/clientsettings")["settings"];
    EXPECT_EQ(sent["IGNORE_LIST"][4], 4);
    EXPECT_EQ(sent["SHOW_WELCOME"], true);
}

} // namespace
} // namespace quellan::test
