/*
 * Keeps how burnt, wet, frosted, poisoned, dusty and cracked an object is. WrApplyElement moves
 * these levels when a blow lands and restarts the clock tHit; Fade then wears them down with time,
 * turning frost into wet through Melt, and tells when a drop should fall. CrackAtLeast sets the
 * level below which cracks do not heal.
 */
#include "skills/scenery/wr_levels.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kFrostHolds = 2.5f;   // seconds
constexpr float kMarksHold = 6.0f;    // scorch and cracks, after the last blow
constexpr float kMarksFade = 0.035f;  // a second

// A level already above `most` would be pulled down to it. Callers whose limit can lie below the
// current level therefore pass the larger of the two.
void Raise(float& level, float by, float most) {
    level = std::min(most, level + by);
}

void Lower(float& level, float by, float least = 0) {
    level = std::max(least, level - by);
}

}  // namespace

void WrLevels::WrApplyElement(WorldImpact::El element, float weight, SceneryKind kind) {
    using enum WorldImpact::El;
    tHit = 0;
    switch (element) {
        case HOA:
            Lower(frost, 0.6f * weight);
            Lower(wet, 0.4f * weight);
            // Judges the wetness left after the line above: 0.5 at weight 1 has dropped to 0.1, so
            // the scorch gets the full 0.2 rather than 0.08.
            Raise(scorch, 0.2f * weight * (wet > 0.2f ? 0.4f : 1),
                  std::max(scorch, kind == SceneryKind::Stone ? 0.45f : 0.7f));
            break;
        case BANG:
            frostHold = kFrostHolds;
            Lower(scorch, 0.05f * weight);
            Raise(frost, 0.16f * weight, 0.45f);
            break;
        case THUY:
            Raise(wet, 0.4f * weight, 1);
            break;
        case DOC:
            Raise(poison, 0.24f * weight, 0.7f);
            break;
        case KIM:
            Raise(crack, 0.25f * weight, 1);
            break;
        case THO:
            // Earth cracks little, but it closes no crack either.
            Raise(crack, 0.06f * weight, std::max(crack, 0.35f));
            Raise(dust, 0.38f * weight, 0.85f);
            break;
        case LOI:
            Raise(scorch, 0.12f * weight, std::max(scorch, 0.6f));
            Raise(crack, 0.08f * weight, 1);
            break;
    }
}

void WrLevels::CrackAtLeast(float level) {
    // Also the floor for Fade, so cracks from damage stay while those from blows close down to it.
    crackHp = level;
    crack = std::max(crack, level);
}

bool WrLevels::Melt(float seconds) {
    constexpr float kMelts = 0.12f;  // a second
    constexpr float kDrops = 25;     // from a full frost
    if (frostHold > 0) {
        frostHold -= seconds;
        return false;
    }
    const float before = frost;
    Lower(frost, kMelts * seconds);
    // Nine tenths of the frost that melted turns into wet.
    Raise(wet, 0.9f * (before - frost), 1);
    // True when frost passes a step of 0.04: from 0.41 to 0.399 the floor goes from 10 to 9, so a
    // drop falls.
    return std::floor(kDrops * before) != std::floor(kDrops * frost);
}

bool WrLevels::Fade(float seconds) {
    const bool drips = frost > 0 && Melt(seconds);
    Lower(wet, 0.07f * seconds);
    Lower(dust, 0.06f * seconds);
    Lower(poison, 0.03f * seconds);
    if (tHit > kMarksHold) {
        Lower(scorch, kMarksFade * seconds);
        Lower(crack, kMarksFade * seconds, crackHp);
    }
    tHit += seconds;
    return drips;
}

}  // namespace Orvessa::Keepwright::Skills
