// The sprites of each moment of the charged crescent's staging. `WowLayer` says when they show.
// Their order counts from the hero's quad.
#pragma once

#include "effects/flat/staged_sprites.hpp"

namespace Orvessa::Keepwright::WowLooks {

// ---- The charge

/// The layer holds it, and lets it grow with the charge.
StagedLook ChargeSeal(Vec3 feet);
/// Somewhere around the feet.
StagedLook RisingMote(Vec3 feet);
StagedLook EnergyMote(Vec3 at, float size, float alpha, Vec2 velocity);

// ---- The release

StagedLook ReleaseFlash(Vec3 at, bool secondLook);
/// Darkens the ground behind that flash.
StagedLook DarkPool(Vec3 at);
StagedLook FootRing(Vec3 feet, bool secondLook, bool close);
StagedLook GroundPool(Vec3 feet, bool secondLook);

// ---- The wave

StagedLook BurningCrack(Vec3 from, const SpriteReveal& reveal, float degrees);
StagedLook Scorch(Vec3 from, const SpriteReveal& reveal, float degrees);
StagedLook TravelDust(Vec3 at);

// ---- A target

struct Impact {
    Vec3 body{0};
    Vec3 feet{0};
    bool first = false;  ///< of the cast
    bool close = false;  ///< to the hero, whom it must not hide
};
std::vector<StagedLook> OfImpact(const Impact& impact);

}  // namespace Orvessa::Keepwright::WowLooks
