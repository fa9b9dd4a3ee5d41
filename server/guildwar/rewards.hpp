// Who has taken part in a clan's week, and what that brings.
#pragma once

#include <string_view>

#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

/// The week by which participation and the boss count. It begins on Monday.
int WeekOf(Realm& realm);

/// Silver that a player gets once a week, even if he changes clans. False when he has had it.
bool RewardOnce(Realm& realm, AccountId account, std::string_view what, int silver);

/// A member has fought for his clan. Pays the milestones that are reached by that.
void CountParticipant(Realm& realm, ClanId clan, AccountId member);
/// This week.
int CountParticipants(Realm& realm, ClanId clan);

void AddRewardSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
