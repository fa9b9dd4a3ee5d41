// Strikes of lightning.
#pragma once

#include "core/numbers.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// What a strike leaves behind.
enum class StrikeKind { Light, Cracks };

/// A bolt that stands on a point of the ground and flickers out. It plays on by itself.
void LkBolt(const Seq& fx, Vec3 at, float size);
void LkSmokeScorch(const Seq& fx, Vec3 at, float size);
/// A bolt with its flash; one that cracks the ground also smokes, and marks the scenery.
void LkStrike(const Seq& fx, Vec3 at, float size, StrikeKind kind);

/// The seal that turns on the target's ground, and the light in the caster's hands.
struct ThunderSeal {
    float life = 1;
    Sizes size = 1;
    float spin = 60;  ///< degrees a second
    float glowLife = 0.5f;
    Sizes glow = 0.4f;
    float volume = 0.8f;
};
void CallThunder(Seq& fx, const ThunderSeal& seal);

/// A sword of light that drops onto the target, faster and faster.
struct ThunderSword {
    Span fall;
    float from = 4;  ///< metres above the ground
    float drop = 3;
    float width = 0.6f;
    Color color = kWhite;
};
void DrawFalling(Seq& fx, const ThunderSword& sword);

/// Sparks that crawl over the ground from a point, evenly all around. `length` is in metres.
struct GroundArcs {
    Vec3 at{0};
    int count = 6;
    Roll life = 0.3f;
    Sizes width = 0.06f;
    Roll length = 1;
    float stray = 15;  ///< degrees
};
void CrawlingArcs(const Seq& fx, const GroundArcs& arcs);

/// How strongly something shows over time: it comes, stays and goes.
struct Envelope {
    float from = 0;
    float rise = 0;   ///< seconds
    float until = 0;  ///< when it begins to go
    float fall = 0;   ///< seconds

    float At(float time) const {
        return Clamp01((time - from) / rise) * Clamp01(1 - (time - until) / fall);
    }
};

}  // namespace Orvessa::Keepwright::Skills
