#pragma once

#include <utility>

#include "screens/user/ChoiceRow.h"
#include "support/Bounds.h"

namespace quellan {

/// The row of a game server: its name, its players and how far its round has come.
class ServerContainer : public ChoiceRow {
public:
    ServerContainer(XLibrary* context, Value server)
        : ChoiceRow(context, templateLayout("tServerContainer")), mServer(std::move(server)) {}

    /// The player has never played there.
    static bool isNew(const Value& server) { return server["lastTimeActive"].toNumber() == 0; }

    const Value& serverData() const { return mServer; }
    bool newServer() const { return isNew(mServer); }
    int phase() const { return readEra(mServer["era"]); }
    bool online() const { return mServer["online"].truthy(); }

    /// A server that is offline is never selected.
    void setSelected(bool selected) override { ChoiceRow::setSelected(selected && online()); }

protected:
    void setUp() override;

private:
    /// False once the round takes no new players.
    bool showRound();

    Value mServer;
};

} // namespace quellan
