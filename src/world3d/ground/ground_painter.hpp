// Works out how much of each ground layer lies on each spot.
#pragma once

#include <bitset>

#include "world3d/ground/ground_layout.hpp"

namespace Orvessa::Keepwright {

/// The weights, 0 to 1, of the layers that lie on the grass, which is everywhere.
struct GroundTexel {
    float bare = 0;  ///< round footprints and along walls
    float road = 0;
    float ruts = 0;
    float mud = 0;
    float stone = 0;  ///< at gates and round the town hall
    float shade = 0;  ///< darkens the ground close to a building

    bool operator==(const GroundTexel&) const = default;
};

/// A square of texels over the town and the land round it. Rows run along the grid's y.
class GroundMap {
public:
    static constexpr int kSide = 512;
    static constexpr float C0 = -14;  ///< the first cell that it covers, on both axes,
    static constexpr float CN = 74;   ///< and the end
    static constexpr float kCells = CN - C0;

    using Rows = std::bitset<kSide>;
    /// The rows that can differ between the grounds of two layouts.
    static Rows ChangedRows(const GroundLayout& before, const GroundLayout& after);

    /// Paints those rows on worker threads, and leaves the others.
    void Paint(const GroundLayout& layout, const Rows& rows = Rows().set());

    const GroundTexel& At(int column, int row) const { return texels_.at(row * kSide + column); }
    float LargestDifference(const GroundMap& other) const;

private:
    std::vector<GroundTexel> texels_ = std::vector<GroundTexel>(kSide * kSide);
};

}  // namespace Orvessa::Keepwright
