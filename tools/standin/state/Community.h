#pragma once

// What players have with each other: guilds, news and chats.

#include <set>
#include <string>
#include <vector>

#include "standin/state/Stored.h"
#include "standin/wire/Codes.h"
#include "support/Value.h"

namespace quellan::standin {

/// Its members are the players who name it.
struct Guild {
    int id = 0;
    std::string name;
    std::string description;
    std::string motto;
    Value emblem;
    int level = 1;
    /// Player ids.
    std::set<int> donors;
    std::set<int> applicants;
    std::set<int> invited;

    QUELLAN_STORED(id, name, description, motto, emblem, level, donors, applicants, invited)
};

struct Message {
    News kind = News::MAIL;
    int from = 0;
    std::string text;
    Value vars = Value::array();
    int id = 0;
    double sentAt = 0;

    QUELLAN_STORED(kind, from, text, vars, id, sentAt)
};

struct ChatLine {
    int playerId = 0;
    std::string text;
    /// What the line links to; null for plain text.
    Value link = nullptr;
    double sentAt = 0;

    QUELLAN_STORED(playerId, text, link, sentAt)
};

struct Chat {
    std::vector<ChatLine> history;
    /// Of a private chat: who is asked in at each login, and who has missed a line.
    std::set<int> invited;
    std::set<int> behind;

    QUELLAN_STORED(history, invited, behind)
};

} // namespace quellan::standin
