// The session's own side of the answers: reading them off the wire.
#pragma once

#include <string_view>

#include "net/wire/packet.hpp"

namespace Orvessa::Keepwright {

class Player;

namespace Answers {

/// The status of a request that went through.
inline constexpr int kSuccess = 1;

/// Each reads the answers of its header, and leaves the packet alone for any other id.
void ReadTownAnswer(RequestsID id, Packet& packet, Player& session);
void ReadBattleAnswer(RequestsID id, Packet& packet, Player& session);
void ReadClanAnswer(RequestsID id, Packet& packet);

/// Sets the rules under which the next battle will be simulated. The context is for the log.
void AdoptBattleRules(std::string_view elementProfile, std::string_view context,
                      bool moveLock = true);

}  // namespace Answers
}  // namespace Orvessa::Keepwright
