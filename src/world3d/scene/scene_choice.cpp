/*
 * Decides whether the 3D scene is to be built, kept or cleared, and lists the buildings for it.
 * Choose looks at what is on screen: a home goes to ForHome, which compares a signature of the
 * grid; a battle or replay goes to ForKey, which compares a serial or key; with neither, the scene
 * may outlast the gap. Build records the key, the time and the room as it gives the order, and
 * later calls are judged by these, so an order to build has to be carried out.
 */
#include "world3d/scene/scene_choice.hpp"

#include <set>

#include "base/home/ui_main.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "session/player.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"
#include "world3d/city/placement_ghost.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Keeps the town's scene while a panel covers it.
constexpr OnUnlessZero KeepsTown{"-zarnkeephome3d"};

/// Builds the scene anew every so many seconds, for measurements.
constexpr NumberOption RebuildSeconds{"-zarnrebuildevery"};

using Work = SceneOrder::Work;
using Stage::View;

/// How long the home town must stay unchanged before it is rebuilt.
constexpr float kSettleSeconds = 0.6f;
// A home scene without sites is ordered again once this long has passed since the last build, with
// no settling time.
constexpr float kEmptyRetrySeconds = 0.5f;

Handle<BuildGrid> Grid() {
    return UI_Main::instanse ? UI_Main::instanse->_grid : nullptr;
}

bool HomeIsActive() {
    return UI_Main::instanse && UI_Main::instanse->isActive();
}

std::optional<SceneKind> KindOnScreen() {
    // ForHome uses the grid unchecked and ReplayKey the first piece, so both rely on the tests
    // made here.
    if (!Grid() || !Camera::Main()) {
        return std::nullopt;
    }
    const bool hasPieces = !Stage::Buildings().empty();
    if (Stage::IsShowing(View::Battle) && hasPieces) {
        return SceneKind::Battle;
    }
    if (Stage::IsShowing(View::Scout) && hasPieces && ZARN_World3D::ReplayOn()) {
        return SceneKind::Replay;
    }
    // The arena of a room may be an empty field.
    const bool hasTown = !Grid()->buildings.empty() || Stage::room.inWorld;
    if (!Stage::IsShowing(View::Battle) && HomeIsActive() && hasTown) {
        return SceneKind::Home;
    }
    return std::nullopt;
}

/// While no town is on screen, as between two opponents or under a panel that hides the home.
bool OutlastsIdle(const BuiltScene& scene) {
    // The layout editor puts other buildings on the grid than any scene has.
    if (HomeIsActive() || Stage::AnyShowing({View::Scout, View::WarLayout})) {
        return false;
    }
    if (!scene.homeMode) {
        return ZARN_World3D::On();
    }
    return UI_Main::instanse && !Stage::IsShowing(View::Battle) && KeepsTown();
}

bool IsSettled(Handle<Building> building) {
    // A building being placed or carried stays out of both the signature and the scene. Dropping
    // it where it stood can therefore bring back the old signature, and then no rebuild follows.
    return building && building != Building::buildInstanse &&
           building != PlacementGhost::CarriedBuilding();
}

/// The town is not built anew in the middle of a drag, which would send everybody home. A wall is
/// an exception: its row has to be built without it.
bool HoldsOffBuild() {
    const Handle<Building> carried = PlacementGhost::CarriedBuilding();
    return carried && carried->id != Data::BuildingID::wall;
}

std::uint32_t SignatureOf(const Building& building) {
    // A change to anything not summed here causes no rebuild. One level more adds 1009 and one
    // step in x adds 131; the sums are unsigned, so overflow just wraps around.
    const Data::Building& record = building.data();
    const auto term = [](auto value, std::uint32_t weight) {
        return static_cast<std::uint32_t>(value) * weight;
    };
    return term(record.id, 7919) + term(record.level, 1009) + term(building.currentX(), 131) +
           term(building.currentY(), 17) + term(building.columns(), 3) + term(building.rows(), 1) +
           term(record.zarnRot, 7) + term(record.isConstructing, 50021) +
           term(record.zarnTag, 100003);
}

}  // namespace

SceneChoice::SceneChoice() : rebuildEvery(RebuildSeconds()) {}

SceneOrder SceneChoice::Choose(const BuiltScene& scene) {
    const std::optional<SceneKind> kind = KindOnScreen();
    const bool isReplay = kind == SceneKind::Replay;
    // Counts only the step from no replay to a replay, so that two replays with a gap between them
    // get different keys.
    replaySerial += isReplay && !wasReplay ? 1 : 0;
    wasReplay = isReplay;

    if (kind == SceneKind::Home && ZARN_World3D::HomeOn()) {
        return ForHome(scene);
    }
    if (Stage::IsShowing(View::Battle) || !HomeIsActive()) {
        homeWait = false;
    }
    if (kind && kind != SceneKind::Home && ZARN_World3D::On()) {
        return ForKey(*kind, isReplay ? ReplayKey() : Stage::battleSerial(), scene);
    }
    // With the home on screen but its 3D view switched off, OutlastsIdle is false and a built
    // scene is cleared.
    return {.work = !scene.built || OutlastsIdle(scene) ? Work::Leave : Work::Clear};
}

SceneOrder SceneChoice::ForKey(SceneKind kind, int key, const BuiltScene& scene) {
    // A home signature could happen to equal the key, so homeMode is tested as well.
    const bool fits = scene.built && !scene.homeMode && builtFor == key;
    return fits ? SceneOrder{.kind = kind} : Build(kind, key);
}

SceneOrder SceneChoice::ForHome(const BuiltScene& scene) {
    const float now = Time::Unscaled();
    const int signature = HomeSig();
    // Each change starts the wait anew: changes at 10.0 and 10.4 s lead to a build after 11.0 s.
    if (signature != pendSig) {
        pendSig = signature;
        pendT = now;
    }

    const float age = now - lastBuildT;
    const bool isEmpty = !Stage::room.inWorld && !scene.hasSites && age > kEmptyRetrySeconds;
    const bool showsArena = builtInRoom && !Stage::room.inWorld;
    // Has to be worked out before Build overwrites builtInRoom.
    const bool comesHome = scene.built && (!scene.homeMode || showsArena);
    const bool isMissing = isEmpty || !scene.built || comesHome;
    homeWait = isMissing && !HomeDataReady();
    if (homeWait) {
        return {};
    }

    const bool changed = signature != builtFor && now - pendT > kSettleSeconds && !HoldsOffBuild();
    const bool forced = rebuildEvery > 0 && age > rebuildEvery;
    // A missing scene waits for neither the settling time, a drag nor holdsWorld; only
    // HomeDataReady can hold it back.
    if (isMissing || ((changed || forced) && !Stage::room.holdsWorld)) {
        SceneOrder order = Build(SceneKind::Home, signature);
        order.comesHome = comesHome;
        return order;
    }
    return {.kind = SceneKind::Home};
}

SceneOrder SceneChoice::Build(SceneKind kind, int key) {
    builtFor = key;
    builtInRoom = Stage::room.inWorld;
    lastBuildT = Time::Unscaled();
    return {.work = Work::Build, .kind = kind};
}

int SceneChoice::ReplayKey() const {
    // A handle keeps its id, so the key stays when that building falls.
    const auto first = static_cast<std::uint32_t>(Stage::Buildings().front().node.Id());
    // The inversion turns small sums negative, which keeps them apart from battle serials of zero
    // or more: id 5 and serial 1 give ~7924 = -7925.
    return static_cast<int>(~(first + static_cast<std::uint32_t>(replaySerial) * 7919));
}

WorldBuildings SceneChoice::BuildingsOf(SceneKind kind) {
    WorldBuildings list;
    if (kind == SceneKind::Home) {
        for (const Handle<Building>& building : Grid()->buildings) {
            if (IsSettled(building)) {
                list.push_back({.building = building});
            }
        }
        return list;
    }
    for (const Stage::BattlePiece& piece : Stage::Buildings()) {
        // A piece whose node is gone or carries no Building is left out.
        if (const Handle<Building> building = piece.node ? piece.node->Get<Building>() : nullptr) {
            list.push_back({.building = building, .index = piece.index});
        }
    }
    return list;
}

int SceneChoice::HomeSig() {
    std::uint32_t signature = 17;
    for (const Handle<Building>& building : Grid()->buildings) {
        if (IsSettled(building)) {
            // The factor makes the order of the grid count: two buildings with sums a and b give
            // 16337 + 31a + b. An empty grid gives 17.
            signature = signature * 31 + SignatureOf(*building);
        }
    }
    return static_cast<int>(signature);
}

bool SceneChoice::HomeDataReady() {
    if (Stage::room.inWorld || !Player::instanse || Player::instanse->data.buildings.empty()) {
        return true;
    }
    // From here on, each building on the grid except the one being placed must have a record, and
    // there must be at least one. With records 1 and 2, a grid holding 1 is ready; a grid holding
    // 1 and 9, or an empty one, is not.
    std::set<std::int64_t> synced;
    for (const Data::Building& record : Player::instanse->data.buildings) {
        synced.insert(record.databaseID);
    }
    bool anyMatches = false;
    for (const Handle<Building>& building : Grid()->buildings) {
        if (!building || building == Building::buildInstanse) {
            continue;
        }
        if (!synced.contains(building->databaseID)) {
            return false;
        }
        anyMatches = true;
    }
    return anyMatches;
}

}  // namespace Orvessa::Keepwright
