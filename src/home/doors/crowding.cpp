/*
 * Slows walkers who come up to others, shifts those who are blocked too long, and counts pairs who
 * overlap near a point. Yield takes the lowest pace that PaceBehind gives for anyone else about,
 * and keeps the blocked time by walker number between calls. It adds a whole step of time per
 * call, so it belongs once in each walker's step.
 */
#include "home/doors/crowding.hpp"

#include "core/format.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsAbout(const Civ& civ) {
    return !civ.hidden && !civ.deadT;
}

bool IsMoving(const Civ& civ) {
    return LengthSquared(civ.pos - civ.lastPos) > 1e-7f;
}

/// The pace that someone heading so can keep behind another.
float PaceBehind(const Civ& civ, Vec2 heading, const Civ& other) {
    constexpr float kNear = 0.55f;
    constexpr float kTouching = 0.3f;
    constexpr float kAhead = 0.35f;  // cosines
    constexpr float kStraightAhead = 0.8f;
    const float distance = Distance(civ.pos, other.pos);
    // Beyond 0.55 nobody matters, and almost on one spot there is no direction to divide out.
    if (distance > kNear || distance < 0.0001f) {
        return 1;
    }
    // The higher number gives way, unless the other stands right before it.
    const float ahead = Dot(heading, (other.pos - civ.pos) / distance);
    // For someone at a cosine of 0.5, the higher number slows and the lower walks on, so they do
    // not block each other.
    if (ahead < kAhead || (other.id >= civ.id && ahead <= kStraightAhead)) {
        return 1;
    }
    // At 0.5 apart the pace is 0.8, at 0.35 it is 0.2.
    return Clamp01((distance - kTouching) * 4);
}

}  // namespace

float Crowding::Yield(const Crowd& crowd, Civ& civ) {
    constexpr float kPatience = 1.2f;
    const Vec2 heading = civ.Arrived() ? Vec2(0.0f) : Normalized(civ.path[civ.pi] - civ.pos);
    // Someone without a way to go returns here, with their standstill time unchanged.
    if (heading == Vec2(0.0f)) {
        return 1;
    }
    float pace = 1;
    for (const Civ& other : crowd.civs) {
        if (other.id != civ.id && IsAbout(other)) {
            pace = std::min(pace, PaceBehind(civ, heading, other));
        }
    }
    float& stood = stuck[civ.id];
    stood = pace < 0.05f ? stood + crowd.step : 0;
    YieldFrames += pace < 1;
    if (stood > kPatience) {
        civ.pos += Vec2(heading.y, -heading.x) * (0.5f * crowd.step);
        ++YieldUnstick;
        // Some forward pace goes with the sideways shift, so the walker gets round the other
        // instead of only sliding aside.
        return 0.35f;
    }
    return pace;
}

void Crowding::CountPile(const Crowd& crowd, Vec2 point,
                         const std::function<std::string(int walker)>& planOf) {
    constexpr float kAround = 2.5f;
    constexpr float kTouching = 0.3f;
    constexpr int kBetweenLines = 25;
    std::vector<const Civ*> near;
    for (const Civ& civ : crowd.civs) {
        if (IsAbout(civ) && Distance(civ.pos, point) <= kAround) {
            near.push_back(&civ);
        }
    }
    for (std::size_t i = 0; i < near.size(); ++i) {
        for (std::size_t j = i + 1; j < near.size(); ++j) {
            const Civ& a = *near[i];
            const Civ& b = *near[j];
            if ((IsMoving(a) || IsMoving(b)) && Distance(a.pos, b.pos) < kTouching &&
                PileFrames++ % kBetweenLines == 0) {
                Log::Info("[AW] CHEN #{} {} voi #{} {} tai ({},{})", a.id, planOf(a.id), b.id,
                          planOf(b.id), Format::Number(a.pos.x, "0.0"),
                          Format::Number(a.pos.y, "0.0"));
            }
        }
    }
}

}  // namespace Orvessa::Keepwright
