/*
 * Plans the plants round a battlefield without placing any. It first measures how many steps each
 * cell lies from the walkable field, then marks the ground round structures as too far. The plan
 * goes over a coarse raster and lets the steps decide between shrub, low tree, tall tree and
 * nothing, and at last adds the clumps that the map itself names. All chance comes from one
 * generator with a fixed seed, so the order of the draws is part of the result.
 */
#include "realtime/battlefield/scene/forest.hpp"

#include "core/random.hpp"
#include "core/strings.hpp"
#include "realtime/battlefield/scene/fortress.hpp"
#include "realtime/scene/tree_species.hpp"

namespace Orvessa::Keepwright {
namespace {

// In steps from the nearest cell on which one can walk.
constexpr int kFar = 999;
// Blocked cells at 1 step get shrubs, at 2 to 4 low trees, and at 5 to 8 tall ones. From 9 to 18
// only some get a tree, and from 19 none.
constexpr int kShrubsTo = 1;
constexpr int kLowTreesTo = 4;
constexpr int kThinFrom = 9;
constexpr int kNothingFrom = 19;

bool IsBroad(std::string_view species) {
    return Strings::Contains(species, "FLAME") || Strings::Contains(species, "BANYAN");
}

class Forester {
public:
    Forester(const BfMap& map, const ZarnMpGrid& grid, int most)
        : map_(map), grid_(grid), most_(most), steps_(grid.B.size(), kFar) {
        // The order matters: steps spread from the field would lower the marks round the
        // structures again.
        MeasureSteps();
        KeepOffStructures();
    }

    // Moves the plants out, so it is good for one call.
    std::vector<MpKit::Plant> Plan() {
        constexpr int kGap = 3;  // cells between two trees
        for (int column = 1; column < grid_.N; column += kGap) {
            for (int row = 1; row < grid_.N; row += kGap) {
                Visit(column, row);
            }
        }
        // The limit holds for the wood alone; the clumps of the map are planted whatever the
        // count.
        std::ranges::for_each(map_.bfClumps, [this](const BfClump& clump) { AddClump(clump); });
        return std::move(plants_);
    }

private:
    Vec2 CentreOf(int column, int row) const { return (Vec2(column, row) + 0.5f) * grid_.Cell; }

    bool IsField(int cell) const {
        // Cells are stored column by column, so the quotient by N is the column along x and the
        // remainder the row along z.
        const Vec2 corner = Vec2(cell / grid_.N, cell % grid_.N) * grid_.Cell;
        return corner.x < map_.bfL && corner.y < map_.bfW && !grid_.B[cell];
    }

    /// From each cell to the nearest of the field.
    void MeasureSteps() {
        std::vector<int> reached;
        for (int cell = 0; cell < Count(steps_); ++cell) {
            if (IsField(cell)) {
                steps_[cell] = 0;
                reached.push_back(cell);
            }
        }
        // A breadth-first search from all field cells at once. The list grows while it is read,
        // which is why it goes by index, and each cell is first reached by its shortest way.
        for (std::size_t next = 0; next < reached.size(); ++next) {
            const int cell = reached[next];
            const int row = cell % grid_.N;
            const auto spread = [&](int to, bool isInside) {
                if (isInside && steps_[to] > steps_[cell] + 1) {
                    steps_[to] = steps_[cell] + 1;
                    reached.push_back(to);
                }
            };
            spread(cell + grid_.N, cell + grid_.N < Count(steps_));
            spread(cell - grid_.N, cell >= grid_.N);
            // Within a column only: without the check on the row, the last cell would spread into
            // the start of the next column.
            spread(cell + 1, row + 1 < grid_.N);
            spread(cell - 1, row > 0);
        }
    }

    void KeepOffStructures() {
        for (const BfStructure& structure : map_.structures) {
            const float reach = structure.r + 1.0f;
            for (float x = -reach; x <= reach; x += grid_.Cell) {
                for (float z = -reach; z <= reach; z += grid_.Cell) {
                    if (const auto cell = grid_.CellIndex(structure.place + MpPoint{x, z})) {
                        // kFar lies above kNothingFrom, so Visit plants nothing there. The area is
                        // a square that reaches one metre past the structure's radius.
                        steps_[*cell] = kFar;
                    }
                }
            }
        }
    }

    void Visit(int column, int row) {
        constexpr float kBeyond = 6.0f;  // metres past the field's edge
        const int cell = column * grid_.N + row;
        const Vec2 centre = CentreOf(column, row);
        const int steps = steps_[cell];
        const bool isWood = grid_.B[cell] && steps < kNothingFrom &&
                            centre.x <= map_.bfL + kBeyond && centre.y <= map_.bfW + kBeyond &&
                            !fortress_.BfNearWall(centre.x, centre.y);
        // Chance is asked last and only from 9 steps on. Asking it earlier would use up more draws
        // and change every plant that follows.
        if (isWood && Count(plants_) < most_ && (steps < kThinFrom || random_.Chance(0.4f))) {
            AddPlant(centre, steps);
        }
    }

    void AddPlant(Vec2 centre, int steps) {
        constexpr float kJitter = 1.6f;  // cells
        const Vec2 aside(random_.Value() - 0.5f, random_.Value() - 0.5f);
        // At most 0.8 cells to each side. Trees are tried 3 cells apart, so neighbours in a row or
        // column stay at least 1.4 cells apart.
        const Vec2 place = centre + aside * grid_.Cell * kJitter;
        std::string_view species = kTrees[random_.Range(0, static_cast<int>(std::size(kTrees)))];
        float height = HeightOfTree(species) * (0.8f + 0.35f * random_.Value());
        if (steps <= kShrubsTo) {
            species = kShrubs[random_.Chance(0.5f) ? 0 : 1];
            height = 1.0f;
        } else if (steps <= kLowTreesTo) {
            // The player looks over these at the lane.
            if (IsBroad(species)) {
                species = random_.Chance(0.5f) ? "W_TREE_PINE_B" : "W_BAMBOO_A";
            }
            // Together with the spread of 0.8 to 1.15 above, a low tree has about 0.58 to 0.83 of
            // its species' height. A broad tree that was exchanged passes its height on to the
            // pine or bamboo.
            height *= 0.72f;
        }
        plants_.push_back({.species = species,
                           .at = {place.x, 0.0f, place.y},
                           .height = height,
                           .yaw = static_cast<float>(random_.Range(0, 360))});
    }

    /// A tree with a shrub before it.
    void AddClump(const BfClump& clump) {
        const int trees = static_cast<int>(std::size(kTrees));
        const Vec2 size = Vec2(clump.width, clump.depth) * grid_.Cell;
        const Vec2 centre = Vec2(clump.x, clump.z) * grid_.Cell + size / 2.0f;
        // The remainder of a negative number is negative, so the count is added once more to give
        // a valid index: with 5 trees, -3 becomes 2.
        const int kind = ((clump.z + 7 * clump.x) % trees + trees) % trees;
        // Everything about a clump follows from its cell and uses no chance: heights are 4.4, 4.8
        // or 5.2.
        plants_.push_back({.species = kTrees[kind],
                           .at = {centre.x, 0.0f, centre.y},
                           .height = 4.4f + 0.4f * static_cast<float>(std::abs(clump.x) % 3),
                           .yaw = 37.0f * static_cast<float>(clump.x)});
        plants_.push_back({.species = kShrubs[std::abs(clump.z) % 2],
                           .at = {centre.x + 0.35f * size.x, 0.0f, centre.y - 0.3f * size.y},
                           .height = 1.0f,
                           .yaw = 53.0f * static_cast<float>(clump.z)});
    }

    const BfMap& map_;
    const ZarnMpGrid& grid_;
    const int most_;
    // Uses map_, which therefore has to be declared above it.
    const BfFortressPlan fortress_{map_.bfL};
    std::vector<int> steps_;
    std::vector<MpKit::Plant> plants_;
    Random random_{2210};
};

}  // namespace

std::vector<MpKit::Plant> PlanBfForest(const BfMap& map, const ZarnMpGrid& grid, int most) {
    return Forester(map, grid, most).Plan();
}

}  // namespace Orvessa::Keepwright
