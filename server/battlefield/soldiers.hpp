// The soldiers who march down the lanes, wave after wave, and fight what they meet.
#pragma once

#include "server/battlefield/battleground.hpp"

namespace Orvessa::Keepwright::Server {

/// Soldiers of one team and lane set out together.
class BfWaves {
public:
    void Advance(Battleground& ground, Field& field);
    /// The team's next wave has shield bearers, too.
    void AddElites(int team, int count) { elites_.at(team) += count; }

private:
    void Send(Battleground& ground, Field& field, int team, int lane);

    int waitTicks_ = 0;
    int wave_ = 0;
    std::array<int, 2> elites_{};
};

/// Moves all soldiers of the lanes, and lets them strike.
void MarchSoldiers(Battleground& ground, Field& field);

/// How near somebody is to the foe that stands nearest, by its edge, among those that `mayFight`
/// accepts.
template <class Test>
const RoomTarget* NearestFoe(const std::vector<RoomTarget>& foes, MpPoint place, float sight,
                             Test mayFight) {
    const RoomTarget* nearest = nullptr;
    for (const RoomTarget& foe : foes) {
        const float distance = Distance(place, foe.place) - foe.radius;
        if (distance < sight && mayFight(foe)) {
            nearest = &foe;
            sight = distance;
        }
    }
    return nearest;
}

}  // namespace Orvessa::Keepwright::Server
