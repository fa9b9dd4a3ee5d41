// Raising skills at the martial hall, and the manuals of the scripture library.
// A rule that a request calls gives the message of its answer.
#pragma once

#include "data/hero_state.hpp"
#include "net/wire/hero.hpp"
#include "server/hero/hero.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

std::string RaiseSkill(Hero& hero, std::string_view skillId);

/// A manual teaches its skill early, or raises a learned one by a level.
std::string StudyManual(Hero& hero, std::int64_t itemId);
/// Why the hero cannot study this manual now.
std::vector<std::string> StudyBlockers(const Hero& hero, const Town& town, const OwnedItem& manual);
/// "Luyện lên cấp 9 · 45.000 Vàng.", for a manual of a skill that the hero knows.
std::string DescribeStudy(const Hero& hero, const OwnedItem& manual);

std::string BuyManual(Hero& hero, std::string_view key);
/// In gold, what the library asks of whoever has yet to learn the skill.
int LeastPriceOfManual(Realm& realm, const Skill& skill);

/// The skills of the route, the loadout and the library's offers.
void DescribeTraining(const Hero& hero, const Town& town, ZarnState& state);

// ---- Which learned skill sits in which slot

ZarnLoadoutView EmptyLoadout();

/// Puts a skill into the first free slot of its kind, if there is one.
void SlotIfRoom(Hero& hero, const Skill& skill);

/// Gives the reason of a refusal, or nothing.
std::string ChangeLoadout(Hero& hero, const LoadoutChange& change);

}  // namespace Orvessa::Keepwright::Server
