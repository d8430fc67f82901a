#pragma once

#include "game/tutorial/BaseHint.h"

namespace quellan {

// The hints about the account, the shop and finding one's way round.

class HintWelcome : public BaseHint {
public:
    explicit HintWelcome(int prio);
    bool check() override;
};

/// Always holds.
class HintColonyTickInfo : public BaseHint {
public:
    explicit HintColonyTickInfo(int prio);
    bool check() override;
};

/// Less than a day of plus account is left, or none.
class HintSettlerAccountWarning : public BaseHint {
public:
    explicit HintSettlerAccountWarning(int prio);
    bool check() override;
};

class HintFreeLottery : public BaseHint {
public:
    explicit HintFreeLottery(int prio);
    bool check() override;
};

class HintUseMap : public BaseHint {
public:
    explicit HintUseMap(int prio);
    bool check() override;
};

class HintRanking : public BaseHint {
public:
    explicit HintRanking(int prio);
    bool check() override;
};

class HintHelp : public BaseHint {
public:
    explicit HintHelp(int prio);
    bool check() override;
};

class HintConnectRandomLocation : public BaseHint {
public:
    explicit HintConnectRandomLocation(int prio);
    bool check() override;
};

class HintRegister : public BaseHint {
public:
    explicit HintRegister(int prio);
    bool check() override;
};

/// For a guest who plays inside the social network's page.
class HintRegisterFB : public BaseHint {
public:
    explicit HintRegisterFB(int prio);
    bool check() override;
};

class HintFreeSettlerAccount : public BaseHint {
public:
    explicit HintFreeSettlerAccount(int prio);
    bool check() override;
};

/// Offered twice, as the newcomer protection runs out or the points grow.
class HintStarterPackage : public BaseHint {
public:
    explicit HintStarterPackage(int prio);
    bool check() override;
};

} // namespace quellan
