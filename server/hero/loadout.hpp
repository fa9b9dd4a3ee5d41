// Which learned skill sits in which slot.
#pragma once

#include "net/wire/hero.hpp"
#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

ZarnLoadoutView EmptyLoadout();

/// Puts a skill into the first free slot of its kind, if there is one.
void SlotIfRoom(Hero& hero, const Skill& skill);

/// Gives the reason of a refusal, or nothing.
std::string ChangeLoadout(Hero& hero, const LoadoutChange& change);

}  // namespace Orvessa::Keepwright::Server
