#pragma once

#include <string>

#include "support/Hook.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// A platform's game-centre service. The desktop has none, so nobody is signed in unless one is hooked in.
class GameCentre {
public:
    virtual ~GameCentre() = default;

    virtual bool authenticated() const { return false; }
    virtual std::string playerId() const { return {}; }
    virtual std::string playerName() const { return {}; }
};

/// The local player as the game centre knows them.
class PlayerManager : public BaseObject, public Singleton<PlayerManager> {
public:
    bool authenticated() const { return Hook<GameCentre>::get().authenticated(); }
    std::string id() const { return Hook<GameCentre>::get().playerId(); }
    std::string name() const { return Hook<GameCentre>::get().playerName(); }
};

} // namespace quellan
