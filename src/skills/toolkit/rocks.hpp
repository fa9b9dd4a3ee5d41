// Stones that a blow throws up.
#pragma once

#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {

/// A brown stone for many actors.
const MeshDef& RockDef();

/// One of them, lit from behind. Tint it to tell it apart: then all are still drawn together.
MA MakeRock(Seq& fx);

/// A thing that is thrown. It flies, tumbles, comes to rest and fades.
struct Rock {
    MA a;
    Vec3 p{0};  ///< where it sets out
    Vec3 v{0};
    Vec3 w{0};  ///< degrees a second
    float sz = 0;
    float life = 1.6f;
};

/// They move by themselves.
void ThrowRocks(Seq& fx, std::vector<Rock> rocks);
/// Throws stones all around. `power` scales both their speed and their size.
void SpawnRocks(Seq& fx, Vec3 at, int count, float power);

}  // namespace Orvessa::Keepwright::Skills
