// A running battle together with its input.
#pragma once

#include <memory>

#include "data/battle_frame.hpp"

namespace Orvessa::Keepwright {
class Battle;
}

namespace Orvessa::Keepwright::Data {

/// Holds a simulation, so it is not a RECORD and cannot travel.
struct BattleData {
    std::shared_ptr<Battle> battle;
    BattleType type = BattleType::normal;
    std::vector<BattleFrame> savedFrames;
    std::vector<BattleFrame> frames;
};

}  // namespace Orvessa::Keepwright::Data
