// What shows how far a building's fire has come: flames, smoke and scorched ground.
#pragma once

#include <deque>

#include "engine/scene/node.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {

/// The flames stop, and are destroyed that much later.
void LetFlamesDie(BurnState& state, float seconds);
/// Lights the flames of the state's stage, or the embers of its ash.
void ShowStage(BurnState& state, const BurningBuilding& building);

/// Burnt patches on the ground of the 3D town.
class ScorchMarks {
public:
    /// The oldest goes when there are too many. `radius` is in metres.
    void Add(Handle<Node> root, Vec3 point, float radius);

    int Listed() const { return Count(scorches); }
    int Alive() const;

private:
    std::deque<Handle<Node>> scorches;  ///< oldest first
};

}  // namespace Orvessa::Keepwright
