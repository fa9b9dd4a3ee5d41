// Who has taken part in a clan's week, what that brings, and what the clan has been up to.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

void NoteActivity(Realm& realm, ClanId clan, const std::string& line);
/// The latest first.
std::vector<std::string> RecentActivity(Realm& realm, ClanId clan);

/// The week by which participation and the boss count. It begins on Monday.
int WeekOf(DateTime time);
int ThisWeek(Realm& realm);

/// Silver that a player gets once for a week, even if he changes clans. False when he has had it.
bool RewardOnce(Realm& realm, AccountId account, int week, std::string_view what, int silver);

/// A member has fought for his clan. Pays the milestones that are reached by that.
void CountParticipant(Realm& realm, ClanId clan, AccountId member);
/// How many have taken part this week.
int CountParticipants(Realm& realm, ClanId clan);

void AddActivitySchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
