// The 3D model that follows the drag while a building is placed or moved.
#pragma once

#include <optional>

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// It is seen through what stands before it, and red on a spot that is not allowed. Once put down
/// it stays until the city is built again; a moved one for some seconds at most.
class PlacementGhost {
public:
    /// Once a frame.
    void PreviewTick(City& city);
    /// The city that it stood in is gone.
    void Forget();

    /// The selected building while it is held away from its place, where the ghost stands in for
    /// it. Empty for one that is only pressed.
    static Handle<Building> CarriedBuilding();

private:
    /// What a ghost is made from.
    struct Key {
        Data::BuildingID id{};
        int level = 1;
        int rotation = 0;
        Int2 cell{0};
        bool moving = false;

        bool operator==(const Key&) const = default;
    };

    /// A new building that the player has confirmed and the city does not have yet.
    struct Confirmed {
        Handle<Building> building;
        Handle<Node> ghost;
    };

    void Follow(City& city, Handle<Building> building, bool moving);
    void HideMovedModel(const City& city);
    void Remake(City& city);
    Handle<Node> MakeGhost(City& city, Handle<Building> building) const;
    /// Lets the ghost of a new building stand where it was confirmed.
    void LeaveConfirmed();
    /// Drops those that the city has by now, that were refused, or that are taken up again.
    void TendConfirmed(City& city);
    void Settle(City& city);
    bool WasPutDown() const;
    void DropGhost();

    Handle<Node> ghost;
    std::optional<Key> ghostKey;
    bool ghostBad = false;
    Handle<Building> ghostB;
    Handle<Node> movedGo;          ///< the model that the ghost stands in for
    CellRect movedFoot;            ///< where that stands
    std::optional<float> settleT;  ///< when the lingering ends, in unscaled time
    std::vector<Confirmed> confirmed_;
};

}  // namespace Orvessa::Keepwright
