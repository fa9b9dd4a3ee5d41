/*
 * Writes developer reports about the 3D view to the log, from four tools that share no state with
 * one another. SiteDiagnosis waits for a delay and then describes a few city sites once.
 * MemoryCensus counts named objects at a build and compares them with the last build of the same
 * kind, home or battle. LogMapping prints a mapping with a check of the 2D grid, while
 * AlignmentMeter gathers screen offsets between the 3D and 2D views and reports them at intervals.
 * The code reads the scene and the simulation and changes neither.
 */
#include "world3d/overlay/diagnostics.hpp"

#include "base/home/ui_main.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/time.hpp"
#include "services/quality/frame_statistics.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/overlay/world_overlay.hpp"
#include "world3d/scene/scene_choice.hpp"
#include "world3d/scene/world_scene.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;
using Format::Vector;

constexpr int kSitesDescribed = 6;
// Tested before a name is added, so the list can run past it by one name.
constexpr std::size_t kLongestNames = 119;
constexpr std::size_t kLongestGrowth = 900;

std::string DescribeCamera() {
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    // A missing camera is worth a log entry here, so it gives a text and no failure.
    if (!camera) {
        return "null";
    }
    return fmt::format("{} cull {} on {}", Vector(camera->GetNode()->Position(), "F1"),
                       camera->layers, Format::Bool(camera->Enabled()));
}

// The site's node must exist, which Tick checks. Inactive renderers are fetched as well, so that
// the log can set the number shown against the total.
void DescribeSite(const std::string& tag, const Site& site) {
    const auto renderers = site.go->GetAllInTree<Renderer>(Inactive::Include);
    Bounds merged{};
    Bounds last{};
    int shown = 0;
    std::string names;
    for (const Handle<Renderer>& renderer : renderers) {
        if (!renderer->IsActive()) {
            continue;
        }
        last = renderer->WorldBounds();
        // The first active renderer's box replaces the empty one. Merging into the empty box would
        // stretch the result to the origin.
        merged = shown++ == 0 ? last : merged;
        merged.Encapsulate(last);
        // With 118 characters so far, a name of 20 and its comma still go in and make 139; after
        // that nothing more is added.
        names += names.size() <= kLongestNames ? renderer->GetNode()->Name() + "," : "";
    }

    // Only the first child is looked at, and a site without children logs "-" for its scale and
    // position.
    const Handle<Node> inner = site.go->ChildCount() > 0 ? site.go->Child(0) : nullptr;
    Log::Info("[W3D] {} khoi {} bounds tam {} co {} | inner scale {} pos {} | {}", tag,
              site.go->Name(), Vector(merged.center, "F1"), Vector(merged.Size(), "F2"),
              inner ? Vector(inner->LocalScale(), "F3") : "-",
              inner ? Vector(inner->LocalPosition(), "F1") : "-", names);
    // The centre logged here is that of the last active renderer, while the entry above has the
    // centre of all of them merged. With none active, both come from an empty box.
    Log::Info(
        "[W3D] {} chan doan site {} active={} renderer {}/{} layer {} tam hinh {} cam3 {} "
        "foot (x:{}, y:{}, width:{}, height:{}) decor={} alive={}",
        tag, site.go->Name(), Format::Bool(site.go->ActiveInHierarchy()), shown, renderers.size(),
        site.go->Layer(), Vector(last.center, "F1"), DescribeCamera(), site.foot.xMin,
        site.foot.yMin, site.foot.width, site.foot.height, Format::Bool(site.decor),
        Format::Bool(site.Alive()));
}

// Unnamed assets would otherwise all fall under one key. The description splits them, so unnamed
// meshes of 24 vertices are counted together as "(khong ten 24v)".
std::string NameOr(const Asset& asset, const std::string& description) {
    return asset.Name().empty() ? fmt::format("(khong ten {})", description) : asset.Name();
}

constexpr float kReportSeconds = 2;
constexpr float kReferenceHeight = 900;

/// Between a point of the grid in the 3D scene and a point of the 2D world.
float Offset(const WorldScene& scene, Vec2 cells, Vec3 flatPoint) {
    // The 3D point lies on the ground, at height 0, because Logical3D is called without a height.
    const Vec2 in3D = scene.camera->GetCamera()->WorldToScreen(scene.mapping.Logical3D(cells));
    const Vec2 in2D = Camera::Main()->WorldToScreen(flatPoint);
    // Turns real pixels into those of the reference height: 6 pixels on a screen 1080 high become
    // 5.
    return Distance(in3D, in2D) * kReferenceHeight / static_cast<float>(Screen::Height());
}

float LargestCornerOffset(const WorldScene& scene, const WorldBuildings& buildings) {
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    float largest = 0;
    for (const WorldBuilding& entry : buildings) {
        // Min and Max are opposite corners, so an error in either the position or the size of a
        // footprint shows up.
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
        // The index comes from the view's list, so it is tested before it is used on the
        // simulation's.
        if (InRange(entry.index, battle._buildings)) {
            const Vec2 simulated = TownCells(battle._buildings[entry.index].worldCenterPosition);
            largest = std::max(largest, Distance(simulated, entry.Cells().Center()));
        }
    }
    return largest;
}

// Tells whether the 2D view still draws a building. A sprite faded to an alpha of 0.05 or less
// counts as hidden, as does one on a node named "base".
bool ShowsASprite(Handle<Node> building) {
    constexpr float kLeastAlpha = 0.05f;
    const auto shows = [](const Handle<SpriteRenderer>& sprite) {
        return sprite->IsActive() && sprite->color.a > kLeastAlpha &&
               sprite->GetNode()->Name() != "base";
    };
    return building && std::ranges::any_of(building->GetAllInTree<SpriteRenderer>(), shows);
}

// Indexes the buildings without a test, so the caller must have checked the unit's target.
std::string DescribeTarget(const Battle& battle, const Sim::Unit& unit) {
    const Sim::Building& target = battle._buildings[unit.target];
    const int tag = target.building.zarnTag;
    return fmt::format("{}{}#{} hp{} {}{}", Data::ToString(target.building.id),
                       tag != 0 ? fmt::format("/tag{}", tag) : "", unit.target,
                       Number(target.health, "0"),
                       ShowsASprite(Stage::BuildingNodeAt(unit.target)) ? "HIEN" : "AN",
                       unit.moving ? " (dang di)" : " (dung danh)");
}

// Groups living attackers by the text of their target. The health is part of that text but rounded
// for the log, so units on one target stay together within a report.
void LogTargets(const Battle& battle) {
    OrderedMap<std::string, int> attackers;
    for (const Sim::Unit& unit : battle._units) {
        if (unit.IsAlive() && InRange(unit.target, battle._buildings)) {
            ++attackers[DescribeTarget(battle, unit)];
        }
    }
    std::string line;
    for (const auto& [target, count] : attackers) {
        line += fmt::format("{}{}x {}", line.empty() ? "" : " | ", count, target);
    }
    // Nothing is logged while no living unit has a valid target.
    if (!line.empty()) {
        Log::Info("[W3D] TARGET {}", line);
    }
}

}  // namespace

void SiteDiagnosis::Tick() {
    if (done_ || !ZARN_World3D::ReplayDiag()) {
        return;
    }
    // The first tick with the switch on fixes the due time, and later ticks keep it. With a delay
    // of 3, a first tick at second 10 gives 13, and the report comes on the first tick after that.
    due_ = due_.value_or(Time::Unscaled() + delay_);
    if (Time::Unscaled() <= *due_) {
        return;
    }
    // Set before the sites are read, so a city without sites also uses up the one report.
    done_ = true;
    const std::vector<Site>& sites = ZARN_W3DCity::Sites();
    for (int i = 0; i < std::min(Count(sites), kSitesDescribed); ++i) {
        // A site without a node is skipped but still counts towards the six.
        if (sites[i].go) {
            DescribeSite(tag_, sites[i]);
        }
    }
}

// The prefixes O, M and G keep a node, a material and a mesh of the same name from being added
// together.
MemoryCensus::Counts MemoryCensus::CountByName() {
    Counts counts;
    std::size_t nodes = 0;
    for (const Handle<Node>& root : Node::Roots()) {
        // Only root nodes are counted by name. Their descendants enter just the total, so growth
        // deep in a tree shows there and not in the list of names.
        ++counts["O:" + root->Name()];
        nodes += root->Tree().size();
    }
    Log::Info("[MEM] so vat trong canh {}", nodes);
    for (const Ref<Material>& material : Asset::All<Material>()) {
        ++counts["M:" + NameOr(*material, material->GetShader()->Name())];
    }
    for (const Ref<Mesh>& mesh : Asset::All<Mesh>()) {
        ++counts["G:" + NameOr(*mesh, fmt::format("{}v", mesh->VertexCount()))];
    }
    return counts;
}

// Home and battle builds are compared each with their own kind, since a change from one to the
// other would drown real growth in expected differences.
void MemoryCensus::Take(bool home) {
    const char* kind = home ? "nha" : "tran";
    const MemoryUse memory = MemoryUse::Now();
    Log::Info("[MEM] dung #{} {} | texture {} RT {} material {} mesh {} | cap {} MB giu {} MB",
              ++memBuilds, kind, Asset::All<Texture>().size(), Asset::All<RenderTexture>().size(),
              Asset::All<Material>().size(), Asset::All<Mesh>().size(), ToInt(memory.allocated),
              ToInt(memory.reserved));

    const Counts counts = CountByName();
    // Stores the new counts and takes out the old ones in one step, so the next build of this kind
    // compares with this one even when the function returns early.
    const std::optional<Counts> before = std::exchange(home ? memPrevHome : memPrevBattle, counts);
    // The first build of a kind has nothing to be compared with.
    if (!before) {
        return;
    }
    std::string growth;
    for (const auto& [key, count] : counts) {
        // Lists increases only: 5 before and 8 now give "+3", while names that shrank or vanished
        // are passed over.
        if (const int more = count - before->ValueOr(key); more > 0) {
            growth += fmt::format("{} +{}  ", key, more);
        }
    }
    if (!growth.empty()) {
        Log::Info("[MEM] tang so voi lan dung {} truoc: {}", kind,
                  growth.substr(0, kLongestGrowth));
    }
}

// Samples one cell in every eight along each axis, 64 times fewer conversions than the whole grid,
// and logs the worst disagreement between the two ways to place a cell.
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
    // The mapping keeps theta in radians, and the log shows degrees.
    Log::Info(
        "[W3D] MAP O={} X={} Y={} | theta {} do | MPC {} m/o | S {} world/m | "
        "lech unit-vs-CellToWorld {} world",
        pair(mapping.O), pair(mapping.X), pair(mapping.Y), Number(mapping.theta * kRadToDeg, "F2"),
        Number(mapping.MPC, "F3"), Number(mapping.S, "F4"), Number(maxCellUnit, "F5"));
}

// Offsets are distances and so not negative, which is why the maximum can start from 0.
void AlignmentMeter::Tally::Add(float offset) {
    most = std::max(most, offset);
    sum += offset;
    ++count;
}

void AlignmentMeter::Measure(const WorldScene& scene) {
    const std::shared_ptr<Battle> battle = ZARN_World3D::LiveSim();
    // Without a live battle or a main camera the timer stands still as well, and the tallies keep
    // what they have.
    if (!battle || !Camera::Main()) {
        return;
    }
    for (const Stage::BattlePiece& piece : Stage::Units()) {
        if (!piece.node || !InRange(piece.index, battle->_units) ||
            !battle->_units[piece.index].IsAlive()) {
            continue;
        }
        const Sim::BattleVector2 position = battle->_units[piece.index].position;
        // The first tally takes the 2D position straight from the simulation, the second the
        // position of the figure on the screen. The gap between the two is the figure's lag.
        logical_.Add(Offset(scene, TownCells(position), Stage::SimToWorld(position)));
        shown_.Add(Offset(scene, TownCells(position), piece.node->Position()));
    }

    alignT -= Time::UnscaledDelta();
    if (alignT <= 0) {
        // Starts a full interval afresh and drops the overshoot, so reports come at least two
        // seconds apart.
        alignT = kReportSeconds;
        Report(scene, *battle);
    }
}

// Needs the main camera, which Measure has tested. Building offsets are worked out only here, once
// per report, while unit offsets have been gathered on every call.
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
    // Emptied after logging, so that one bad moment doesn't stay in the maximum of every later
    // report.
    logical_ = {};
    shown_ = {};
}

}  // namespace Orvessa::Keepwright
