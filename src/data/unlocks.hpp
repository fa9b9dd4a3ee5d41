// From which building levels on each unit and spell kind can be made.
#pragma once

#include <array>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Data {

/// The lowest town-hall and barracks levels for training a kind.
struct ZarnTroopUnlock {
    UnitID id = UnitID::barbarian;
    int townHall = 0;
    int barracks = 0;
};

extern const std::array<ZarnTroopUnlock, 14> ZARN_TROOP_UNLOCK;

/// The kind's row, or null.
const ZarnTroopUnlock* ZarnUnlockRule(UnitID id);

/// Does not look at the town hall: the caller compares that with the kind's `ZarnUnlockRule`.
bool IsUnitUnlocked(UnitID id, int barracksLevel, int darkBarracksLevel);
bool IsSpellUnlocked(SpellID id, int spellFactoryLevel, int darkSpellFactoryLevel);

}  // namespace Orvessa::Keepwright::Data
