// The chat record.
#pragma once

#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// One chat message.
struct CharMessage {
    std::int64_t id = 0;
    std::int64_t accountID = 0;
    std::string name;  ///< Base64
    ChatType type{};   ///< has no name until set, and cannot be written so
    std::int64_t globalID = 0;
    std::int64_t clanID = 0;
    std::string message;  ///< Base64
    std::string color;
    std::string time;  ///< date and time as free text
};
RECORD(CharMessage, id, accountID, name, type, globalID, clanID, message, color, time);

}  // namespace Orvessa::Keepwright::Data
