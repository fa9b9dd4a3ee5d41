// A full-size raid as a stored report, and the means to replay and fingerprint it.
#pragma once

#include <cstdint>
#include <memory>

#include "data/battle_report.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Samples {

/// 250 walls and 60 buildings, against 100 mixed troops, every spell that acts and a casting hero,
/// for 2,400 frames. The seed decides where they land and what the hero is told.
Data::BattleReport Raid(std::uint64_t seed);

/// Plays a report whose frames are in order and carry their records.
class Replay {
public:
    explicit Replay(Data::BattleReport report, Sim::Switches switches = {});

    /// Runs one frame; false when the report is over.
    bool Step();
    const Battle& Played() const { return battle_; }

private:
    Data::BattleReport report_;
    std::size_t nextInput_ = 0;
    Battle battle_;
};

/// Of the exact bits of everything that moves, fights or falls.
std::uint32_t StateHash(const Battle& battle);

}  // namespace Orvessa::Keepwright::Samples
