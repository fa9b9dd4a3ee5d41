// The attacker's input to a battle, frame by frame.
#pragma once

#include "data/hero_command.hpp"
#include "data/record.hpp"
#include "data/spell.hpp"
#include "data/unit.hpp"

namespace Orvessa::Keepwright::Data {

/// One unit put on the field in a battle frame.
struct BattleFrameUnit {
    std::int64_t id = 0;  ///< the unit's `databaseID`
    int x = 0;            ///< town-grid column
    int y = 0;
    std::optional<Unit> unit;  ///< only in stored reports
};
RECORD(BattleFrameUnit, id, x, y, unit);

/// One spell cast in a battle frame.
struct BattleFrameSpell {
    std::int64_t id = 0;  ///< the spell's `databaseID`
    int x = 0;            ///< town-grid column
    int y = 0;
    std::optional<Spell> spell;  ///< only in stored reports
};
RECORD(BattleFrameSpell, id, x, y, spell);

/// The deployments and hero commands of one simulation frame.
struct BattleFrame {
    int frame = 0;  ///< they take effect at the start of this frame
    std::vector<BattleFrameUnit> units;
    std::vector<BattleFrameSpell> spells;
    std::vector<ZarnCmd> cmds;
    int zarnSeq = 0;  ///< counts the frames sent in a battle from 1
};
RECORD(BattleFrame, frame, units, spells, cmds, zarnSeq);

}  // namespace Orvessa::Keepwright::Data
