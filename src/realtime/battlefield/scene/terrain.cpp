/*
 * Works out the height of a battlefield's ground and plans the forest around it. GroundY adds up
 * the fortress plateaus, a mound in the middle, a ripple and the hills beyond the field. Forester
 * counts how many steps each grid cell lies from walkable ground, and that count decides whether a
 * shrub, a low tree, a full tree or nothing grows there; the map's own clumps are added last.
 */
#include "realtime/battlefield/scene/terrain.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/scene/fortress.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne HasHills{"-zarnbfterrain"};

/// Metres, where there are hills.
constexpr NumberOption MoundHeight{"-zarnbfhill", 1.6f};
constexpr NumberOption PlateauHeight{"-zarnbfplateau", 2.6f};

// A fortress's plateau.
constexpr float kPlateauDepth = 30.0f;
constexpr float kPlateauFrom = 21.0f;
constexpr float kPlateauTo = 72.0f;
constexpr float kSlope = 14.0f;

constexpr float kFoothills = 34.0f;  ///< from the field's edge to the full height

/// How far a number lies outside a range.
float Beyond(float value, float low, float high) {
    return std::max({low - value, value - high, 0.0f});
}

// ---- The forest

// In steps from the nearest cell on which one can walk.
constexpr int kFar = 999;
// Cells one step away get shrubs, those at 2 to 4 low trees, at 5 to 8 full trees, at 9 to 18 only
// some trees, and from 19 on nothing. kFar lies in that last band, so it also marks cells to be
// kept bare.
constexpr int kShrubsTo = 1;
constexpr int kLowTreesTo = 4;
constexpr int kThinFrom = 9;
constexpr int kNothingFrom = 19;

bool IsBroad(std::string_view species) {
    return Strings::Contains(species, "FLAME") || Strings::Contains(species, "BANYAN");
}

class Forester {
public:
    // The structures are marked after the steps are measured; the other way round, the measuring
    // would spread over the marks and lower them again.
    Forester(const BfMap& map, const ZarnMpGrid& grid, int most)
        : map_(map), grid_(grid), most_(most), steps_(grid.B.size(), kFar) {
        MeasureSteps();
        KeepOffStructures();
    }

    // May be called once, as the plants are moved out. `most` limits the trees of the grid, and
    // the clumps come on top of it.
    std::vector<MpKit::Plant> Plan() {
        constexpr int kGap = 3;  // cells between two trees
        for (int column = 1; column < grid_.N; column += kGap) {
            for (int row = 1; row < grid_.N; row += kGap) {
                Visit(column, row);
            }
        }
        std::ranges::for_each(map_.bfClumps, [this](const BfClump& clump) { AddClump(clump); });
        return std::move(plants_);
    }

private:
    Vec2 CentreOf(int column, int row) const { return (Vec2(column, row) + 0.5f) * grid_.Cell; }

    // Cells are numbered column by column, column * N + row, with the column along x and the row
    // along z. A cell counts as field only inside the map's length and width, as the grid may
    // reach farther.
    bool IsField(int cell) const {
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
            // The row is checked because the next index may belong to another column: with N = 10,
            // cell 9 is the end of column 0 and cell 10 the start of column 1.
            spread(cell + 1, row + 1 < grid_.N);
            spread(cell - 1, row > 0);
        }
    }

    // Marks a square reaching one metre past the structure's radius. Points outside the grid give
    // no index and are skipped.
    void KeepOffStructures() {
        for (const BfStructure& structure : map_.structures) {
            const float reach = structure.r + 1.0f;
            for (float x = -reach; x <= reach; x += grid_.Cell) {
                for (float z = -reach; z <= reach; z += grid_.Cell) {
                    if (const auto cell = grid_.CellIndex(structure.place + MpPoint{x, z})) {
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
        // The chance is drawn only for thinned cells that pass the other tests, so a change to any
        // of these shifts all later random numbers and with them the rest of the forest.
        if (isWood && Count(plants_) < most_ && (steps < kThinFrom || random_.Chance(0.4f))) {
            AddPlant(centre, steps);
        }
    }

    void AddPlant(Vec2 centre, int steps) {
        constexpr float kJitter = 1.6f;  // cells
        const Vec2 aside(random_.Value() - 0.5f, random_.Value() - 0.5f);
        // A tree moves at most 0.8 of a cell along each axis, so neighbours three cells apart stay
        // at least 1.4 cells apart.
        const Vec2 place = centre + aside * grid_.Cell * kJitter;
        std::string_view species =
            MpKit::kTrees[random_.Range(0, static_cast<int>(std::size(MpKit::kTrees)))];
        float height = MpKit::HeightOfTree(species) * (0.8f + 0.35f * random_.Value());
        if (steps <= kShrubsTo) {
            species = MpKit::kShrubs[random_.Chance(0.5f) ? 0 : 1];
            height = 1.0f;
        } else if (steps <= kLowTreesTo) {
            // The player looks over these at the lane.
            if (IsBroad(species)) {
                // Only the species changes; the height still comes from the one drawn first and is
                // then lowered.
                species = random_.Chance(0.5f) ? "W_TREE_PINE_B" : "W_BAMBOO_A";
            }
            height *= 0.72f;
        }
        plants_.push_back({.species = species,
                           .at = {place.x, 0.0f, place.y},
                           .height = height,
                           .yaw = static_cast<float>(random_.Range(0, 360))});
    }

    /// A tree with a shrub before it.
    void AddClump(const BfClump& clump) {
        const int trees = static_cast<int>(std::size(MpKit::kTrees));
        const Vec2 size = Vec2(clump.width, clump.depth) * grid_.Cell;
        const Vec2 centre = Vec2(clump.x, clump.z) * grid_.Cell + size / 2.0f;
        // The second remainder keeps the index from being negative: with 5 kinds, -3 % 5 is -3,
        // and (-3 + 5) % 5 is 2.
        const int kind = ((clump.z + 7 * clump.x) % trees + trees) % trees;
        plants_.push_back({.species = MpKit::kTrees[kind],
                           .at = {centre.x, 0.0f, centre.y},
                           .height = 4.4f + 0.4f * static_cast<float>(std::abs(clump.x) % 3),
                           .yaw = 37.0f * static_cast<float>(clump.x)});
        plants_.push_back({.species = MpKit::kShrubs[std::abs(clump.z) % 2],
                           .at = {centre.x + 0.35f * size.x, 0.0f, centre.y - 0.3f * size.y},
                           .height = 1.0f,
                           .yaw = 53.0f * static_cast<float>(clump.z)});
    }

    // The map and the grid are only referred to, so they must outlive the Forester. fortress_ is
    // made from map_ and has to stay declared after it.
    const BfMap& map_;
    const ZarnMpGrid& grid_;
    const int most_;
    const BfFortressPlan fortress_{map_.bfL};
    std::vector<int> steps_;
    std::vector<MpKit::Plant> plants_;
    // The fixed seed makes the same map, grid and limit give the same forest each time.
    Random random_{2210};
};

}  // namespace

bool BfTerrain::BfTerrainOn() {
    return HasHills();
}

BfTerrain BfTerrain::Of(const BfMap& map) {
    const BfTerrain terrain{
        .length = map.bfL, .width = map.bfW, .hHill = MoundHeight(), .hPlat = PlateauHeight()};
    Log::Info("[BF] DIA HINH BAT: cao nguyen {} m, doi {} m", terrain.hPlat, terrain.hHill);
    return terrain;
}

// Measures how far a place lies from the nearer of the two plateaus, which are rectangles at the
// field's ends, and lowers the ground smoothly over 14 m. At x = 30 and z = 79 it is 7 m away,
// halfway down, so a plateau of 2.6 m has 1.3 m left.
float BfTerrain::PlateauAt(float x, float z) const {
    const float aside = Beyond(z, kPlateauFrom, kPlateauTo);
    const float nearEnd = Beyond(x, 0.0f, kPlateauDepth);
    const float farEnd = Beyond(x, length - kPlateauDepth, length);
    const float away = glm::length(Vec2(std::min(nearEnd, farEnd), aside));
    return (1.0f - SmoothStep(0, 1, away / kSlope)) * hPlat;
}

/// Low hills toward the camera, which looks over them, and ridges on the other sides.
float BfTerrain::BeyondAt(float x, float z) const {
    // Zero inside the field and rising from zero at its edge, so the hills leave no step there.
    const float away = glm::length(Vec2(Beyond(x, 0, length), Beyond(z, 0, width)));
    if (away <= 0.0f) {
        return 0.0f;
    }
    const float rise = SmoothStep(0, 1, away / kFoothills);
    const float lumps = PerlinNoise(0.03f * x + 2, 0.03f * z + 8);
    if (z < 0.0f) {
        return rise * (4.0f * lumps + 3.0f);
    }
    // Folding the noise turns its middle value into a crest: 0.5 gives 1, while 0 and 1 give 0. At
    // full rise the ridges stand between 10 and 36 m high.
    const float ridge = 1.0f - std::abs(2.0f * PerlinNoise(0.018f * x + 9, 0.018f * z + 4) - 1.0f);
    return rise * ((0.4f * lumps + 0.6f) * ridge * 26.0f + 10.0f);
}

float BfTerrain::GroundY(float x, float z) const {
    const Vec2 toMound = Vec2(x, z) - Vec2(length, width) / 2.0f;
    // The mound is a bell that spreads 18 m along x and 22 m along z, as 648 = 2 * 18 * 18 and 968
    // = 2 * 22 * 22. At 18 m from the centre along x, about 0.61 of its height is left.
    const float mound =
        std::exp(-toMound.x * toMound.x / 648 - toMound.y * toMound.y / 968) * hHill;
    const float ripple = (PerlinNoise(0.045f * x + 3.7f, 0.045f * z + 1.3f) - 0.5f) * 0.7f;
    return PlateauAt(x, z) + mound + ripple + BeyondAt(x, z);
}

// Each call makes its own Forester, since Plan empties it.
std::vector<MpKit::Plant> PlanBfForest(const BfMap& map, const ZarnMpGrid& grid, int most) {
    return Forester(map, grid, most).Plan();
}

}  // namespace Orvessa::Keepwright
