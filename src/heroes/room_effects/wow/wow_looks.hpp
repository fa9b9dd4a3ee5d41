// The sprites of each moment of the charged crescent's staging. `WowLayer` says when they show.
#pragma once

#include "heroes/room_effects/wow/staged_sprites.hpp"

namespace Orvessa::Keepwright::WowLooks {

// ---- The charge

/// It is held.
WowSprite ChargeSeal(Vec3 feet);
/// Somewhere around the feet.
WowSprite RisingMote(Vec3 feet);
WowSprite EnergyMote(Vec3 at, float size, float alpha, Vec2 velocity);

// ---- The release

WowSprite ReleaseFlash(Vec3 at, bool secondLook);
/// Darkens the ground behind that flash.
WowSprite DarkPool(Vec3 at);
WowSprite FootRing(Vec3 feet, bool secondLook, bool close);
WowSprite GroundPool(Vec3 feet, bool secondLook);

// ---- The wave

WowSprite BurningCrack(Vec3 from, const WowReveal& reveal, float degrees);
WowSprite Scorch(Vec3 from, const WowReveal& reveal, float degrees);
WowSprite TravelDust(Vec3 at);

// ---- A target

struct Impact {
    Vec3 body{0};
    Vec3 feet{0};
    bool first = false;  ///< of the cast
    bool close = false;  ///< to the hero, whom it must not hide
};
std::vector<WowSprite> OfImpact(const Impact& impact);

}  // namespace Orvessa::Keepwright::WowLooks
