// What a clan has been up to, as lines to read.
#pragma once

#include <string>
#include <vector>

#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

void NoteActivity(Realm& realm, ClanId clan, const std::string& line);
/// The latest first.
std::vector<std::string> RecentActivity(Realm& realm, ClanId clan);

void AddActivitySchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
