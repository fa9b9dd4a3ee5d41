// The scene of a room that plays in the town's 3D world.
#pragma once

#include <tuple>

#include "base/grid/build_grid.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The grid gets its margins back in the end.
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

/// The arena's obstacles take the town's place on the home grid, and the 3D world builds itself
/// anew from that. Then the room's root is put into it.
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

    std::optional<FreeCamera> bfGridSave_;  ///< a battlefield lies beside the town
};

}  // namespace Orvessa::Keepwright
