// How the shots of a war fly.
#pragma once

#include <optional>

#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"

namespace Orvessa::Keepwright {

/// Points are in metres of the room, over flat ground.
struct KvShot {
    Vec3 a{0.0f};  ///< where it begins and ends
    Vec3 b{0.0f};
    float t = 0.0f;                  ///< the share of its way that it has flown
    float dur = 1.0f;                ///< seconds
    float arc = 0.0f;                ///< how high it rises above the straight line
    std::optional<CometKind> comet;  ///< none is an arrow
    bool isLong = false;             ///< a ballista's arrow

    Vec3 At(float share) const;
};

/// `unit` is an index of `KV_UNITS`. Nothing for one that does not shoot.
std::optional<KvShot> PlanKvShot(int unit, Vec3 from, Vec3 at);

/// The unit whose shots a building's are like.
int KvUnitOfTower(Data::BuildingID tower);

}  // namespace Orvessa::Keepwright
