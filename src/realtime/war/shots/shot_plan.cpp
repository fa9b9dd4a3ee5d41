/*
 * Works out how a shot flies from the unit that fires it. PlanKvShot picks one of three flights
 * and fixes both ends, the duration and the height; KvShot::At then gives the place for a share of
 * the way. KvUnitOfTower gives buildings a unit index, so that their shots can follow the same
 * rules.
 */
#include "realtime/war/shots/shot_plan.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kArcher = 1;
constexpr int kSorcerer = 7;
constexpr int kBallista = 11;

struct Flight {
    float speed = 32.0f;     ///< metres a second
    float shortest = 0.18f;  ///< seconds
    float arc = 0.08f;       ///< of the distance
    float from = 1.4f;       ///< metres above the ground
    float to = 1.0f;
};
constexpr Flight kArrow;
constexpr Flight kOrb{.speed = 18.0f, .shortest = 0.3f};
constexpr Flight kStone{.speed = 14.0f, .shortest = 0.9f, .arc = 0.22f, .from = 2.2f, .to = 0.3f};

std::optional<CometKind> CometOf(int unit) {
    switch (unit) {
        case WarKind::kCatapult:
            return CometKind::Stone;
        case kSorcerer:
            return CometKind::Magic;
        case WarKind::kHealer:
            return CometKind::Healing;
        default:
            return std::nullopt;
    }
}

}  // namespace

Vec3 KvShot::At(float share) const {
    // The sine is 0 at both ends and 1 halfway, so the shot rises highest, by `arc`, at a share of
    // 0.5.
    return Lerp(a, b, std::max(share, 0.0f)) + kUp * (std::sin(kPi * share) * arc);
}

std::optional<KvShot> PlanKvShot(int unit, Vec3 from, Vec3 at) {
    // The range is checked first, because the index is used right after it.
    if (unit < 0 || unit >= Count(KV_UNITS) || !KV_UNITS[unit].ranged) {
        return std::nullopt;
    }
    const std::optional<CometKind> comet = CometOf(unit);
    // No comet means an arrow. Magic and healing share the flight of the orb.
    const Flight& flight = !comet ? kArrow : comet == CometKind::Stone ? kStone : kOrb;
    KvShot shot{.a = from + kUp * flight.from,
                .b = at + kUp * flight.to,
                .comet = comet,
                .isLong = unit == kBallista};
    const float way = glm::distance(shot.a, shot.b);
    // An arrow over 64 metres takes 2 seconds. Over 3.2 metres it would take 0.1, so the shortest
    // time of 0.18 holds.
    shot.dur = std::max(flight.shortest, way / flight.speed);
    // Grows with the distance: 0.08 of 64 metres is 5.12.
    shot.arc = flight.arc * way;
    return shot;
}

int KvUnitOfTower(Data::BuildingID tower) {
    using enum Data::BuildingID;
    switch (tower) {
        case cannon:
        case mortor:
        case bombtower:
            return WarKind::kCatapult;
        case wizardtower:
        case hiddentesla:
        case infernotower:
            return kSorcerer;
        case xbow:
            return kBallista;
        default:
            // Buildings not listed above shoot like archers.
            return kArcher;
    }
}

}  // namespace Orvessa::Keepwright
