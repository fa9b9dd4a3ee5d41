// The sprites of each moment of the charged crescent's staging. `WowLayer` says when they show.
// Their order counts from the hero's quad.
#pragma once

#include "effects/flat/fx_pool.hpp"
#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright {

/// The pictures of the charged crescent's staging, painted from formulas.
namespace WowArt {

// Each is made on first use, and is one world unit wide.
const Ref<Sprite>& Seal();
const Ref<Sprite>& Ring();
const Ref<Sprite>& Pool();
/// An eighth as high as it is wide, and fading towards its right end.
const Ref<Sprite>& Crack();
const Ref<Sprite>& Dot();
const Ref<Sprite>& Chip();

/// Makes them all now, rather than in the frame of the release.
void WowBuild();

}  // namespace WowArt

namespace WowLooks {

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

}  // namespace WowLooks

}  // namespace Orvessa::Keepwright
