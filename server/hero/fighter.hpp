// The hero's strength: sect, level, gear and skills added up.
#pragma once

#include "data/hero_state.hpp"
#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

/// To be said of heroes who strike from afar.
inline constexpr std::string_view kReachInRooms = "(ở Tháp, Thủ Ải, Trận Địa, Kharu: cận chiến)";

/// At full health, for a hero who has a sect. Without a weapon the active slots are empty.
Data::Unit UnitOf(const Hero& hero);

/// One number for comparing heroes.
int StrengthOf(const Data::Unit& unit);

/// What the hero has without his gear, at a level of his sect.
ZarnSectLevel OwnStrengthAt(const Hero& hero, int sectLevel);

/// The unit, where its numbers come from, and its health.
void DescribeFighter(const Hero& hero, ZarnState& state);

}  // namespace Orvessa::Keepwright::Server
