/*
 * Finds the enemy that a point on the map most likely means. Squads, living structures and
 * buildings are offered in turn to one `Nearest`, which keeps the lowest score below 6; the
 * handicaps thus set each kind's reach.
 */
#include "realtime/war/command/enemies.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Keeps the nearest of what it is offered, after each kind's handicap in metres.
class Nearest {
public:
    explicit Nearest(MpPoint to) : to_(to) {}

    void Offer(MpPoint at, float handicap, float ring) {
        const float score = Distance(to_, at) + handicap;
        // On equal scores, the one offered first stays.
        if (score < best_) {
            best_ = score;
            target = WarTarget{.at = at, .rad = ring};
        }
    }

    std::optional<WarTarget> target;

private:
    MpPoint to_;
    float best_ = 6.0f;
};

float RingOf(Data::BuildingID building) {
    switch (building) {
        case Data::BuildingID::townhall:
            return 4.2f;
        case Data::BuildingID::wall:
            return 0.9f;
        default:
            return 2.4f;
    }
}

}  // namespace

std::optional<WarTarget> KvEnemyAt(MpPoint point, int team, const WarSquads& squads,
                                   const std::map<int, BfB>& structures,
                                   std::span<const WarEnemyBuilding> buildings) {
    Nearest nearest(point);
    for (const WarOverviewTail::Squad& squad : squads.kvSq) {
        if (squad.team != team) {
            nearest.Offer(squad.at, 0.0f, 3.5f);
        }
    }
    for (const auto& [id, structure] : structures) {
        if (!structure.dead && structure.team != team) {
            // Taking off the radius measures from the edge: with a radius of 3, a point 6 m from
            // the centre scores 5 and counts, while one at 7 m scores 6 and does not.
            nearest.Offer(structure.place, 2.0f - structure.r, structure.r + 1.5f);
        }
    }
    for (const WarEnemyBuilding& building : buildings) {
        // A building 1 m away scores 4 and so beats a squad at 5 m, but loses to one at 3 m.
        nearest.Offer(building.at, 3.0f, RingOf(building.id));
    }
    return nearest.target;
}

}  // namespace Orvessa::Keepwright
