// What the great sabre knocks off a target, by what the target is made of.
#pragma once

#include "data/kinds.hpp"
#include "engine/particles/particle_system.hpp"

namespace Orvessa::Keepwright {

ENUMERATION(MxMat, FleshCloth, Wood, Stone, Metal);

MxMat MatOf(Data::BuildingID kind);

struct MxDebris {
    /// Born at a point of the room. `flat` is the swing's direction along the ground.
    void Throw(MxMat material, Vec3 at, Vec3 swing, Vec3 flat) const;

    Handle<ParticleSystem> chips;
    Handle<ParticleSystem> puffs;
    Handle<ParticleSystem> sparks;
};

}  // namespace Orvessa::Keepwright
