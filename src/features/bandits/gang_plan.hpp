// Where a gang walks in before the village, and where the hero waits for it. In cells.
#pragma once

#include <vector>

#include "data/bandit_state.hpp"
#include "data/village.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

struct BanditWay {
    Vec2 start{0.0f};
    Vec2 target{0.0f};
};

struct GangPlan {
    Vec2 guardCenter{0.0f};  ///< the middle of the village
    Vec2 heroGuard{0.0f};    ///< just outside of it, on the gang's side
    std::vector<BanditWay> ways;
};

/// Whatever the server names that is no side counts as the east.
Data::TownSide SideOf(const ZarnBanditStatus& status);

/// The same for every showing of one raid. A great gang sends only its first few.
GangPlan PlanGang(const Data::VillageExtent& village, const ZarnBanditStatus& status);

}  // namespace Orvessa::Keepwright
