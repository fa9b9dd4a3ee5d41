/*
 * Keeps a sparse grid of wet and frosted squares in one map that the calls here share. Water adds
 * squares, Freeze turns wetness into frost and Heat clears both; each finds its squares through
 * Around. Tick lets both values run down and erases the squares that reach zero, which makes room
 * under the limit. As Water clears frost and Freeze clears wetness, a square never holds both.
 */
#include "world3d/react/surface.hpp"

#include <map>

#include "core/random.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float CELL = ZARN_RndSurface::CELL;
// Wetness runs from 0 to 1. A full square can be frozen for about 9 seconds: 1 - 9 / 12 = 0.25.
constexpr float kLeastToFreeze = 0.25f;
constexpr float kLeastToSteam = 0.2f;
constexpr float kDryingSeconds = 12;
constexpr float kThawingSeconds = 6;
constexpr int kMostFrostPlaces = 6;
constexpr int kMostSteamPlaces = 4;

struct Cell {
    Vec3 place;  ///< its middle, at the height of what wetted it first
    float wet = 0;
    float frost = 0;
};

std::map<std::pair<int, int>, Cell> cells;

int IndexOf(float metres) {
    return FloorToInt(metres / CELL);
}

/// The cells whose middles lie within the radius, column by column.
std::vector<Cell*> Around(Vec3 at, float radius, bool create) {
    // The pointers stay good while squares are added, because a map does not move its entries.
    // With x = z = 0.3 and a radius of 0.8, both indices run from -1 to 1; the four corners are
    // 0.85 away and drop out, which leaves five squares.
    std::vector<Cell*> found;
    for (int i = IndexOf(at.x - radius); i <= IndexOf(at.x + radius); ++i) {
        for (int k = IndexOf(at.z - radius); k <= IndexOf(at.z + radius); ++k) {
            const Vec2 middle = (Vec2(i, k) + 0.5f) * CELL;
            // Counted anew for each square, so that one splash cannot pass the limit.
            const bool mayCreate = create && Count(cells) < ZARN_RndSurface::kMaxCells;
            if (Distance(middle, Vec2(at.x, at.z)) <= radius &&
                (mayCreate || cells.contains({i, k}))) {
                const Cell dry{.place = {middle.x, at.y, middle.y}};
                found.push_back(&cells.try_emplace({i, k}, dry).first->second);
            }
        }
    }
    return found;
}

}  // namespace

void ZARN_RndSurface::Water(Vec3 at, float radius, float amount) {
    for (Cell* cell : Around(at, radius, /*create=*/true)) {
        cell->frost = 0;
        cell->wet = std::min(1.0f, cell->wet + amount);
        ++WetWrites;
    }
    PeakCells = std::max(PeakCells, Live());
}

std::vector<Vec3> ZARN_RndSurface::Freeze(Vec3 at, float radius) {
    std::vector<Vec3> places;
    for (Cell* cell : Around(at, radius, /*create=*/false)) {
        if (cell->wet < kLeastToFreeze) {
            continue;
        }
        cell->frost = std::max(cell->frost, cell->wet);
        cell->wet = 0;
        // The first place is always given and later ones by an even chance, but squares left out
        // here are frozen all the same.
        if (Count(places) < kMostFrostPlaces && (places.empty() || Random::Shared().Chance(0.5f))) {
            places.push_back(cell->place);
        }
    }
    ++(places.empty() ? FrostNoWet : FrostOnWet);
    return places;
}

std::vector<Vec3> ZARN_RndSurface::Heat(Vec3 at, float radius) {
    std::vector<Vec3> places;
    for (Cell* cell : Around(at, radius, /*create=*/false)) {
        if (std::max(cell->wet, cell->frost) < kLeastToSteam) {
            continue;
        }
        // The emptied entry still counts in Live until the next Tick.
        cell->wet = 0;
        cell->frost = 0;
        if (Count(places) < kMostSteamPlaces) {
            places.push_back(cell->place);
        }
    }
    SteamOnWet += places.empty() ? 0 : 1;
    return places;
}

float ZARN_RndSurface::WetAt(Vec3 at) {
    const auto found = cells.find({IndexOf(at.x), IndexOf(at.z)});
    return found != cells.end() ? found->second.wet : 0;
}

int ZARN_RndSurface::Live() {
    return Count(cells);
}

void ZARN_RndSurface::Tick(float seconds) {
    for (auto& [key, cell] : cells) {
        cell.wet = std::max(0.0f, cell.wet - seconds / kDryingSeconds);
        cell.frost = std::max(0.0f, cell.frost - seconds / kThawingSeconds);
    }
    std::erase_if(cells,
                  [](const auto& entry) { return entry.second.wet + entry.second.frost <= 0; });
}

void ZARN_RndSurface::Reset() {
    cells.clear();
}

}  // namespace Orvessa::Keepwright
