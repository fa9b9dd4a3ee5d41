// Dust, splinters, smoke and cracks where a war strikes the ground or a building.
#pragma once

#include "realtime/war/effects/war_emitter.hpp"

namespace Orvessa::Keepwright {

/// Blows and arrows share a budget of 40 a second; what befalls buildings is always shown, and
/// counts too. Nothing happens without a parent. Sizes are metres.
class ZARN_KvImpactFx {
public:
    static void MeleeHit(const WarSpot& spot, bool heavy);
    static void ArrowHit(const WarSpot& spot);
    static void Crack(const WarSpot& spot, float sizeM, float life);
    static void BuildingHit(const WarSpot& spot, float sizeM);
    static void BuildingCollapse(const WarSpot& spot, float sizeM);

    /// Smoke over a damaged building, until the caller removes its node.
    static Handle<ParticleSystem> DamageSmoke(const WarSpot& spot, float sizeM);
};

}  // namespace Orvessa::Keepwright
