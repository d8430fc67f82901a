#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The social-network client: the player's login there, and requests to its graph API. Empty texts stand for none.
class TinyFB : public XEventDispatcher {
public:
    /// Receives the data or the error; the other one is absent.
    using GraphCallback = Callback<const Value&, const Value&>;

    static constexpr int DEFAULT_PICTURE_SIZE = 64;

    static TinyFB& instance();

    virtual void init(std::string applicationId, const Callback<>& onDone = {});
    /// Always calls back, possibly at once. The player is logged in when there is a `token` then.
    virtual void login(const Callback<>& onDone = {}) { onDone(); }

    const std::string& getApplicationID() const { return mApplicationId; }
    const std::string& token() const { return mToken; }
    void setToken(std::string token) { mToken = std::move(token); }
    const std::string& userID() const { return mUserId; }
    void setUserID(std::string id) { mUserId = std::move(id); }
    const std::string& userName() const { return mUserName; }
    void setUserName(std::string name) { mUserName = std::move(name); }
    /// What a login asks for.
    const std::vector<std::string>& permissions() const { return mPermissions; }
    void addPermission(std::string permission) { mPermissions.push_back(std::move(permission)); }

    /// A graph request, with the token when one is held.
    void api(std::string_view path, const GraphCallback& onDone, Value params = {}, std::string method = "GET",
             Value requestParams = {});
    std::string getPicUrl(std::string_view userId, int size = DEFAULT_PICTURE_SIZE) const;
    /// A user's public name; empty when the request fails.
    void loadName(std::string_view userId, const Callback<const std::string&>& onDone);

private:
    std::string mApplicationId;
    std::string mToken;
    std::string mUserId;
    std::string mUserName;
    std::vector<std::string> mPermissions;
};

} // namespace quellan
