// Stored battles and their list.
#pragma once

#include "core/date_time.hpp"
#include "data/battle_frame.hpp"
#include "data/building.hpp"
#include "data/kinds.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// A stored battle, for replay.
struct BattleReport {
    std::int64_t attacker = 0;
    std::int64_t defender = 0;
    int totalFrames = 0;
    BattleType type = BattleType::normal;
    std::vector<Building> buildings;  ///< as they stood at the start
    std::vector<BattleFrame> frames;
    std::string zarnElemProfile;
    int zarnMoveLock = 0;  ///< positive: casts root the hero for their release time
};
RECORD(BattleReport, attacker, defender, totalFrames, type, buildings, frames, zarnElemProfile,
       zarnMoveLock);

/// The status of a `BATTLEREPORTS` that nobody asked for: the number of unread reports and a
/// sentence on the latest follow, and no list.
inline constexpr int kNewReport = 2;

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

}  // namespace Orvessa::Keepwright::Data
