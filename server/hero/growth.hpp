// Joining a sect, changing route, and the levels of hero and sect.
// A rule that a request calls gives the message of its answer.
#pragma once

#include "data/hero_state.hpp"
#include "server/hero/hero.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// `choice` is a sect's id, that id with "|" and a route's, or "ROUTE:" and the route to change to.
std::string ChooseSect(Hero& hero, std::string_view choice);

/// Each level brings martial-study points and its skills. At the hall's cap the bar only fills.
void GainXp(Hero& hero, int xp);
/// How much more would count for the hero: none of it at the last level.
int RoomForXp(const Hero& hero);

/// What the hero has gained since, for whoever does not see it: "nhân vật lên cấp 3", "lĩnh hội
/// Phá Giới Trảm".
std::vector<std::string> GrowthSince(const Hero& before);

std::string RaiseSect(Hero& hero);

void DescribeGrowth(const Hero& hero, const Town& town, ZarnState& state);

}  // namespace Orvessa::Keepwright::Server
