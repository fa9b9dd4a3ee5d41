// How players come into a clan.
#pragma once

#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

enum class JoinStatus {
    Joined = 1,
    InAClan = 2,
    TooSoon = 3,
    BelowRequirements = 4,
    NoSuchClan = 5,
    Full = 6,
    Closed = 7,
    Requested = 8,
    RequestedBefore = 9,
};

/// Joins, or asks to join where the clan wants that.
JoinStatus JoinClan(Realm& realm, AccountId account, ClanId id);

/// False when the officer may not, the clan is full or there is no such request.
bool DecideOnApplicant(Realm& realm, AccountId officer, std::int64_t joinRequest, bool accept);

}  // namespace Orvessa::Keepwright::Server
