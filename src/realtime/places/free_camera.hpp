// Lets the town's camera leave the town.
#pragma once

#include <tuple>

#include "base/grid/build_grid.hpp"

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

}  // namespace Orvessa::Keepwright
