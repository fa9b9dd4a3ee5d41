// The scene of a room that plays in the town's 3D world.
#pragma once

#include <tuple>
#include <vector>

#include "base/building/building.hpp"
#include "base/grid/build_grid.hpp"
#include "data/player.hpp"
#include "net/wire/rooms/joined.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The arena itself: buildings that stand on the home grid meanwhile.
class MpArena {
public:
    std::optional<std::int64_t>
        arenaAcc;              ///< whose town it is; 0 is nobody's, none is no arena yet
    bool scoutWanted = false;  ///< that town has been asked for
    bool arenaPlaced = false;  ///< set by whatever places it
    double arenaPlacedMs = 0.0;

    struct Placed {
        Handle<Building> building;
        Data::Building record;
    };
    std::vector<Placed> placed;

    /// Places what the server has described, or asks for the town that it names. The same arena is
    /// not placed twice.
    void Take(ZARN_MpLab& lab, const RoomArena& arena);
    /// The town that was asked for. False when none was.
    bool OnScout(ZARN_MpLab& lab, const Data::Player& town);
    /// Gives the placed buildings their records back, should a sync have changed them.
    void EnforceArena(ZARN_MpLab& lab);
};

/// While it exists, the camera may leave the town: the grid has wide margins.
class FreeCamera {
public:
    explicit FreeCamera(Handle<BuildGrid> grid) : grid_(grid), margins_(MarginsOf(*grid)) {
        constexpr float kAnywhere = 100000.0f;
        MarginsOf(*grid) = std::tuple(kAnywhere, kAnywhere, kAnywhere, kAnywhere);
    }
    ~FreeCamera() {
        if (grid_) {
            MarginsOf(*grid_) = margins_;
        }
    }
    FreeCamera(const FreeCamera&) = delete;

private:
    static std::tuple<float&, float&, float&, float&> MarginsOf(BuildGrid& grid) {
        return std::tie(grid.left, grid.right, grid.up, grid.down);
    }

    Handle<BuildGrid> grid_;
    std::tuple<float, float, float, float> margins_;
};

/// Builds the arena. Its obstacles take the town's place on the home grid, and the 3D world builds
/// itself anew from that. Then the room's root is put into it.
class MpTownArena : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void PlaceArena(const Data::Player& town) override;
    void Prepare() override;
    void Draw(float dt) override;

    void WorldTick();
    void BuildRoot() const;
    void TakeCamera();

    std::optional<FreeCamera> bfGridSave_;  ///< the edges of the town would hold the view back
};

}  // namespace Orvessa::Keepwright
