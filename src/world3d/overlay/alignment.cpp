/*
 * Projects the same places through the 3D scene's camera and the 2D main camera, and logs how far
 * apart they land on the screen. During a live battle, each call of Measure adds the living units
 * that have a figure to two tallies and runs a timer down. When the timer is out, Report logs the
 * tallies, together with building offsets and targets worked out at that moment, and empties them.
 * LogMapping works apart from this and logs a mapping's values with one check of the 2D grid. The
 * helpers keep no state, so all that lasts between calls sits in the meter.
 */
#include "world3d/overlay/alignment.hpp"

#include "base/home/ui_main.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/ordered_map.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/time.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/overlay/sim_cells.hpp"
#include "world3d/scene/scene_choice.hpp"
#include "world3d/scene/world_scene.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

// Real seconds, since Measure counts down by unscaled time.
constexpr float kReportSeconds = 2;
// Offsets are scaled to a screen of this height, so that logs from different resolutions can be
// compared.
constexpr float kReferenceHeight = 900;

/// Between a point of the grid in the 3D scene and a point of the 2D world.
float Offset(const WorldScene& scene, Vec2 cells, Vec3 flatPoint) {
    const Vec2 in3D = scene.camera->GetCamera()->WorldToScreen(scene.mapping.Logical3D(cells));
    const Vec2 in2D = Camera::Main()->WorldToScreen(flatPoint);
    // The distance is in pixels of the real screen: 4 pixels on a screen 1800 high are logged as
    // 2.
    return Distance(in3D, in2D) * kReferenceHeight / static_cast<float>(Screen::Height());
}

// Tests two opposite corners of each footprint, which reach the screen by separate routes: through
// the mapping, and through the 2D grid's own conversion.
float LargestCornerOffset(const WorldScene& scene, const WorldBuildings& buildings) {
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    float largest = 0;
    for (const WorldBuilding& entry : buildings) {
        for (const Vec2 corner : {entry.Cells().Min(), entry.Cells().Max()}) {
            largest = std::max(largest, Offset(scene, corner, grid.PointToWorld(corner)));
        }
    }
    return largest;
}

/// In cells, between a building's middle in the simulation and on the grid.
float LargestCentreOffset(const Battle& battle, const WorldBuildings& buildings) {
    float largest = 0;
    for (const WorldBuilding& entry : buildings) {
        // A building of the view may have no counterpart in the simulation's list, and is then
        // left out.
        if (InRange(entry.index, battle._buildings)) {
            const Vec2 simulated = TownCells(battle._buildings[entry.index].worldCenterPosition);
            largest = std::max(largest, Distance(simulated, entry.Cells().Center()));
        }
    }
    return largest;
}

// A missing building counts as hidden, and the null test must come first because the search reads
// its tree. Sprites on a node named "base" don't count, so a building with nothing else visible is
// hidden too.
bool ShowsASprite(Handle<Node> building) {
    constexpr float kLeastAlpha = 0.05f;
    const auto shows = [](const Handle<SpriteRenderer>& sprite) {
        return sprite->IsActive() && sprite->color.a > kLeastAlpha &&
               sprite->GetNode()->Name() != "base";
    };
    return building && std::ranges::any_of(building->GetAllInTree<SpriteRenderer>(), shows);
}

// The unit's target must already be known to be in range, which LogTargets sees to. The text also
// serves as the key for counting, so whatever is put in it splits the groups.
std::string DescribeTarget(const Battle& battle, const Sim::Unit& unit) {
    const Sim::Building& target = battle._buildings[unit.target];
    const int tag = target.building.zarnTag;
    return fmt::format("{}{}#{} hp{} {}{}", Data::ToString(target.building.id),
                       tag != 0 ? fmt::format("/tag{}", tag) : "", unit.target,
                       Number(target.health, "0"),
                       ShowsASprite(Stage::BuildingNodeAt(unit.target)) ? "HIEN" : "AN",
                       unit.moving ? " (dang di)" : " (dung danh)");
}

void LogTargets(const Battle& battle) {
    OrderedMap<std::string, int> attackers;
    for (const Sim::Unit& unit : battle._units) {
        if (unit.IsAlive() && InRange(unit.target, battle._buildings)) {
            // Units with the same description are counted together. Three that stand and one that
            // walks to the same building give two entries, "3x" and "1x".
            ++attackers[DescribeTarget(battle, unit)];
        }
    }
    std::string line;
    for (const auto& [target, count] : attackers) {
        line += fmt::format("{}{}x {}", line.empty() ? "" : " | ", count, target);
    }
    if (!line.empty()) {
        Log::Info("[W3D] TARGET {}", line);
    }
}

}  // namespace

// Takes every eighth cell along both axes to the 2D world by two conversions, and keeps only the
// largest disagreement.
void LogMapping(const WorldMapping& mapping, const BuildGrid& grid) {
    constexpr int kStep = 8;
    float maxCellUnit = 0;
    for (int x = 0; x < Data::gridSize; x += kStep) {
        for (int y = 0; y < Data::gridSize; y += kStep) {
            const Vec2 unit = grid.GetNode()->ToWorld(grid.PointToWorld(Vec2(x, y)));
            maxCellUnit = std::max(maxCellUnit, Distance(unit, Vec2(grid.CellToWorld(x, y))));
        }
    }
    const auto pair = [](Vec3 point) {
        return fmt::format("({},{})", Number(point.x, "F4"), Number(point.y, "F4"));
    };
    Log::Info(
        "[W3D] MAP O={} X={} Y={} | theta {} do | MPC {} m/o | S {} world/m | "
        "lech unit-vs-CellToWorld {} world",
        pair(mapping.O), pair(mapping.X), pair(mapping.Y), Number(mapping.theta * kRadToDeg, "F2"),
        Number(mapping.MPC, "F3"), Number(mapping.S, "F4"), Number(maxCellUnit, "F5"));
}

void AlignmentMeter::Tally::Add(float offset) {
    most = std::max(most, offset);
    sum += offset;
    ++count;
}

void AlignmentMeter::Measure(const WorldScene& scene) {
    const std::shared_ptr<Battle> battle = ZARN_World3D::LiveSim();
    // Offset and Report use the main camera without a test of their own, so this one must stay
    // ahead of them.
    if (!battle || !Camera::Main()) {
        return;
    }
    for (const Stage::BattlePiece& piece : Stage::Units()) {
        // The range test must precede the lookup, because a figure's index may lie outside the
        // simulation's units.
        if (!piece.node || !InRange(piece.index, battle->_units) ||
            !battle->_units[piece.index].IsAlive()) {
            continue;
        }
        const Sim::BattleVector2 position = battle->_units[piece.index].position;
        // Both tallies share the 3D point and differ only in the 2D one, so an offset that grows
        // in the second alone comes from the figure's gliding.
        logical_.Add(Offset(scene, TownCells(position), Stage::SimToWorld(position)));
        shown_.Add(Offset(scene, TownCells(position), piece.node->Position()));
    }

    // The timer starts at 0, so the first measured call reports at once. Unscaled time keeps the
    // pace when the game is slowed down or sped up.
    alignT -= Time::UnscaledDelta();
    if (alignT <= 0) {
        alignT = kReportSeconds;
        Report(scene, *battle);
    }
}

void AlignmentMeter::Report(const WorldScene& scene, const Battle& battle) {
    const WorldBuildings buildings = SceneChoice::BuildingsOf(SceneKind::Battle);
    LogTargets(battle);
    Log::Info(
        "[W3D] ALIGN #{} | unit LOGIC 3D vs 2D: max {} px TB {} px (n {}) | "
        "unit 3D vs 2D DANG HIEN (lam muot): max {} px TB {} px | "
        "goc cong trinh 3D vs 2D max {} px | tam muc tieu server vs client max {} o | "
        "show3D {} overlay {} | zoom {}",
        ++samples, Number(logical_.most, "F3"), Number(logical_.Mean(), "F3"), logical_.count,
        Number(shown_.most, "F2"), Number(shown_.Mean(), "F2"),
        Number(LargestCornerOffset(scene, buildings), "F3"),
        Number(LargestCentreOffset(battle, buildings), "F3"), Format::Bool(scene.Shown()),
        Format::Bool(scene.OverlayOn()), Number(Camera::Main()->orthographicSize, "F2"));
    // Each report covers only what was measured since the one before it.
    logical_ = {};
    shown_ = {};
}

}  // namespace Orvessa::Keepwright
