/*
 * Lets the 3D world answer to hits, and remembers where the ground is wet or frosted. `HeroHit`
 * turns a hit in the 2D view into a `WorldImpact`, and `Impact` passes that to the scenery through
 * `WorldHooks`. `ZARN_RndSurface` keeps a sparse grid of cells: `Water` creates them, `Freeze` and
 * `Heat` change those that exist, and `Tick` dries them and drops the spent ones. Both halves are
 * static state, which `ResetAll` clears of scenery and cells.
 */
#include "world3d/world_react.hpp"

#include <map>

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "data/elements.hpp"
#include "services/hooks.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "world3d/hooks.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float CELL = ZARN_RndSurface::CELL;
constexpr float kLeastToFreeze = 0.25f;
constexpr float kLeastToSteam = 0.2f;
constexpr float kDryingSeconds = 12;
constexpr float kThawingSeconds = 6;
constexpr int kMostFrostPlaces = 6;
constexpr int kMostSteamPlaces = 4;

// A cell is never wet and frosted at once: `Water` clears the frost, and `Freeze` moves the
// wetness into it.
struct Cell {
    Vec3 place;  ///< its middle, at the height of what wetted it first
    float wet = 0;
    float frost = 0;
};

// Keyed by column and row. `Around` hands out pointers into it, which rely on a map leaving its
// entries in place while others are added; they last until `Tick` or `Reset` erases the cell.
std::map<std::pair<int, int>, Cell> cells;

int IndexOf(float metres) {
    // Rounds down rather than toward zero, otherwise the cells on both sides of the origin would
    // share index 0.
    return FloorToInt(metres / CELL);
}

/// The cells whose middles lie within the radius, column by column.
std::vector<Cell*> Around(Vec3 at, float radius, bool create) {
    std::vector<Cell*> found;
    for (int i = IndexOf(at.x - radius); i <= IndexOf(at.x + radius); ++i) {
        for (int k = IndexOf(at.z - radius); k <= IndexOf(at.z + radius); ++k) {
            const Vec2 middle = (Vec2(i, k) + 0.5f) * CELL;
            // Checked anew for each cell, so a large splash stops adding at the limit but still
            // reaches the cells that exist.
            const bool mayCreate = create && Count(cells) < ZARN_RndSurface::kMaxCells;
            if (Distance(middle, Vec2(at.x, at.z)) <= radius &&
                (mayCreate || cells.contains({i, k}))) {
                const Cell dry{.place = {middle.x, at.y, middle.y}};
                // An existing cell is returned untouched, with its first `place` and its wetness.
                found.push_back(&cells.try_emplace({i, k}, dry).first->second);
            }
        }
    }
    return found;
}

using El = WorldImpact::El;

constexpr int kImpactsLogged = 30;
constexpr float kSignatureStopSeconds = 0.07f;
constexpr float kLeastStride = 0.01f;

// Metres. Water spreads farther than the other elements.
constexpr float kSkillRadius = 0.8f;
constexpr float kWaterSkillRadius = 1.4f;
constexpr float kWaterAttackRadius = 0.6f;

// Indexed by the value of the enumeration, so the order must match `El`. The same holds for
// `kForceNames` and `Force`.
constexpr std::array kElementNames{"HOA", "BANG", "THUY", "DOC", "KIM", "THO", "LOI"};
constexpr std::array kForceNames{"LIGHT", "MEDIUM", "HEAVY", "SIGNATURE"};

constexpr std::pair<std::string_view, El> kSectElements[] = {
    {"ND", El::DOC},   {"DM", El::DOC}, {"TY", El::BANG},
    {"TYD", El::BANG}, {"CL", El::LOI}, {"NM", El::THUY},
};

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
        // Cells that are too dry keep their little wetness. Cells already frosted have none, so
        // freezing them again counts as no wet ground.
        if (cell->wet < kLeastToFreeze) {
            continue;
        }
        cell->frost = std::max(cell->frost, cell->wet);
        cell->wet = 0;
        // The first cell that freezes is always reported and later ones by a coin toss, so
        // `places` is empty only if nothing froze. The limit of six concerns the report: all cells
        // that are wet enough freeze.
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
        cell->wet = 0;
        cell->frost = 0;
        // Only four places are reported, but every cell past the threshold is cleared.
        if (Count(places) < kMostSteamPlaces) {
            places.push_back(cell->place);
        }
    }
    SteamOnWet += places.empty() ? 0 : 1;
    return places;
}

float ZARN_RndSurface::WetAt(Vec3 at) {
    // Looks up the one cell that contains the point, whatever its height, and does not search by
    // middles as `Around` does.
    const auto found = cells.find({IndexOf(at.x), IndexOf(at.z)});
    return found != cells.end() ? found->second.wet : 0;
}

int ZARN_RndSurface::Live() {
    return Count(cells);
}

void ZARN_RndSurface::Tick(float seconds) {
    for (auto& [key, cell] : cells) {
        // Full wetness lasts 12 seconds and full frost 6: after 3 seconds, 1 becomes 0.75 and 0.5.
        cell.wet = std::max(0.0f, cell.wet - seconds / kDryingSeconds);
        cell.frost = std::max(0.0f, cell.frost - seconds / kThawingSeconds);
    }
    std::erase_if(cells,
                  [](const auto& entry) { return entry.second.wet + entry.second.frost <= 0; });
}

void ZARN_RndSurface::Reset() {
    // The counters, such as `PeakCells`, run on.
    cells.clear();
}

bool ZARN_WorldReact::On() {
    return Flag() && ZARN_World3D::Shown() && !Stage::room.isWar;
}

void ZARN_WorldReact::Impact(const WorldImpact& impact) {
    if (!On()) {
        return;
    }
    ++Impacts;
    const WorldHooks::SceneryCounts scenery = WorldHooks::strikeScenery(impact);
    if (impact.force == Force::SIGNATURE) {
        WorldHooks::hitStop(kSignatureStopSeconds);
    }
    if (Impacts <= kImpactsLogged) {
        Log::Info("[WR] impact {} {} src {} | vat the {} decal {}",
                  kElementNames.at(static_cast<std::size_t>(impact.element)),
                  kForceNames.at(static_cast<std::size_t>(impact.force)), impact.source,
                  scenery.objects, scenery.decals);
    }
}

void ZARN_WorldReact::HeroHit(Vec3 target, Vec3 hero, bool skill, float splash) {
    const std::optional<Vec3> at = On() ? ZARN_World3D::To3D(target) : std::nullopt;
    if (!at) {
        return;
    }
    // Runs level from the hero to the target. If the hero cannot be mapped, the target stands in,
    // the stride is zero and `kForward` is used.
    const Vec3 stride = ProjectOnPlane(*at - ZARN_World3D::To3D(hero).value_or(*at), kUp);
    WorldImpact impact{.element = HeroElement(),
                       .position = *at,
                       .direction = Length(stride) > kLeastStride ? Normalized(stride) : kForward,
                       .source = skill ? "skill" : "attack"};

    const bool isWater = impact.element == El::THUY;
    if (skill) {
        impact.force = isWater ? Force::HEAVY : Force::MEDIUM;
        // The splash can only widen the radius: at 0.4 metres per cell, a splash of 3 gives 1.2,
        // which beats 0.8 but not water's 1.4.
        impact.radius =
            std::max(isWater ? kWaterSkillRadius : kSkillRadius, ZARN_World3D::Mpc() * splash);
    } else if (isWater) {
        impact.radius = kWaterAttackRadius;
    }
    Impact(impact);
}

El ZARN_WorldReact::HeroElement() {
    const std::shared_ptr<const ZarnState> state = ZARN_SliceClient::state;
    const Sim::Unit* replayed = Stage::IsReplay() ? Stage::HeroUnit() : nullptr;
    const std::string own = state ? state->heroElementName : "";
    // In a replay the name comes from the replayed hero's unit. Without that or a state it is
    // empty, which `ElementOf` accepts.
    return ElementOf(ServicesHooks::heroSectCode(),
                     replayed ? Data::ZARN_ELEM_NAME.at(replayed->unit.zarnElement) : own);
}

// A listed sect wins over the name, and is the only way to `BANG` or `LOI`. An empty or unknown
// name ends as `KIM`.
El ZARN_WorldReact::ElementOf(std::string_view sectCode, std::string_view elementName) {
    for (const auto& [code, element] : kSectElements) {
        if (code == sectCode) {
            return element;
        }
    }
    if (elementName.starts_with("H")) {
        return El::HOA;
    }
    if (elementName.starts_with("Th")) {
        // Two names begin with "Th", so the vowel has to tell them apart.
        return Strings::Contains(elementName, "ủ") ? El::THUY : El::THO;
    }
    return elementName.starts_with("M") ? El::DOC : El::KIM;
}

void ZARN_WorldReact::ResetAll() {
    WorldHooks::resetScenery();
    ZARN_RndSurface::Reset();
}

}  // namespace Orvessa::Keepwright
