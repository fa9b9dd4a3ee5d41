// Which learned skill sits in which slot.
#pragma once

#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

ZarnLoadoutView EmptyLoadout();

/// Puts a skill into the first free slot of its kind, if there is one.
void SlotIfRoom(Hero& hero, const Skill& skill);

enum class LoadoutOperation { Set = 1, Clear = 2, Swap = 3, AutoCast = 4 };

struct LoadoutChange {
    std::string kind;  ///< names the list of slots
    LoadoutOperation operation = LoadoutOperation::Set;
    int slot = 0;
    int second = 0;  ///< the other slot of a swap; 1 switches automatic casting on
    std::string skillId;
};

/// Gives the reason of a refusal, or nothing.
std::string ChangeLoadout(Hero& hero, const LoadoutChange& change);

}  // namespace Orvessa::Keepwright::Server
