// A battle: the town to attack, the attacker's input frame by frame, and the stored report.
#pragma once

#include <memory>

#include "core/date_time.hpp"
#include "data/army.hpp"
#include "data/building.hpp"
#include "data/kinds.hpp"
#include "data/player.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright {
class Battle;
}

namespace Orvessa::Keepwright::Data {

/// Values of `ZarnCmd::type`; the simulation refuses any other.
namespace ZarnCmdType {
/// Cast skill `slot` at `b`, at (`gx`, `gy`) or along (`dx`, `dy`), as its target mode asks.
inline constexpr int kCast = 1;
/// Walk along (`dx`, `dy`); a zero vector stops.
inline constexpr int kSteer = 2;
/// `slot` 1 is manual control, anything else automatic.
inline constexpr int kControlMode = 3;
/// `b` 1 switches automatic casting of `slot` on, anything else off.
inline constexpr int kAutoCast = 4;
/// Walk to (`gx`, `gy`) under manual control.
inline constexpr int kWalkTo = 5;
/// Attack building `b` `slot` times (at most 3; 0 or less keeps attacking).
inline constexpr int kAttack = 6;
/// `slot` 1 stuns, 2 roots and 3 slows for `b` frames; 4 drains the resource; 5 cuts the health.
inline constexpr int kDeveloperStatus = 9;
}  // namespace ZarnCmdType

/// One hero command; `ZarnCmdType` says what its fields mean.
struct ZarnCmd {
    int type = 0;
    int slot = 0;  ///< skill slot, mode or count
    int b = -1;    ///< building or unit index, or a switch
    int gx = 0;    ///< ground point in battle coordinates, hundredths of a cell
    int gy = 0;
    int dx = 0;  ///< unit direction, in thousandths
    int dy = 0;
    int seq = 0;         ///< counts the commands of a battle from 1
    bool srvOk = false;  ///< the server approved this cast; never travels
};
RECORD(ZarnCmd, type, slot, b, gx, gy, dx, dy, seq);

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

/// A stored battle, for replay.
struct BattleReport {
    std::int64_t attacker = 0;
    std::int64_t defender = 0;
    int totalFrames = 0;
    BattleType type = BattleType::normal;
    std::vector<Building> buildings;  ///< as they stood at the start
    std::vector<BattleFrame> frames;
    std::string zarnElemProfile;
    /// The rules by which it was fought: from 1, casts root the hero for their release time; from
    /// 2, `Sim::Switches::mendedFallsAndHeals` holds too.
    int zarnMoveLock = 0;
};
RECORD(BattleReport, attacker, defender, totalFrames, type, buildings, frames, zarnElemProfile,
       zarnMoveLock);

/// One entry of the list of battle reports.
struct BattleReportItem {
    std::int64_t id = 0;
    std::int64_t attacker = 0;
    std::int64_t defender = 0;
    std::string username;  ///< the other player's name, Base64
    DateTime time;
    int stars = 0;
    int trophies = 0;
    int gold = 0;
    int elixir = 0;
    int dark = 0;
    bool seen = false;
    bool hasReply = false;  ///< a replay exists
};
RECORD(BattleReportItem, id, attacker, defender, username, time, stars, trophies, gold, elixir,
       dark, seen, hasReply);

/// The town to attack.
struct OpponentData {
    std::int64_t id = 0;         ///< the defender, or minus the number of a stage
    std::optional<Player> data;  ///< null in the copy that the client sends
    std::optional<std::vector<Building>> buildings;
    std::string zarnElemProfile;  ///< element profile that the server chose
};
RECORD(OpponentData, id, data, buildings, zarnElemProfile);

/// The server's loot figures for one resource building of the defender.
struct BattleStartBuildingData {
    BuildingID id = BuildingID::townhall;
    std::int64_t databaseID = 0;
    int lootGoldStorage = 0;
    int lootElixirStorage = 0;
    int lootDarkStorage = 0;
};
RECORD(BattleStartBuildingData, id, databaseID, lootGoldStorage, lootElixirStorage,
       lootDarkStorage);

/// A running battle together with its input. Holds a simulation, so it is not a RECORD and cannot
/// travel.
struct BattleData {
    std::shared_ptr<Battle> battle;
    BattleType type = BattleType::normal;
    std::vector<BattleFrame> savedFrames;
    std::vector<BattleFrame> frames;
};

}  // namespace Orvessa::Keepwright::Data
