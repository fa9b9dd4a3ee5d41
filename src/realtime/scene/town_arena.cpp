/*
 * Turns the town's grid and 3D world into a room's arena, and keeps the camera on the fight.
 * MpArena::Take either builds a town from the obstacles it is told or asks for one by scouting,
 * whose answer comes to OnScout. Both hand the town to the layers through PlaceArena, which fills
 * the grid and starts a wait. Prepare ends that wait with WorldTick, which makes the root, lets
 * the layers furnish and takes over the camera. The state they share, such as arenaPlaced and
 * worldReady, is kept in lab.
 */
#include "realtime/scene/town_arena.hpp"

#include <fmt/format.h>

#include "base/camera/camera_controller.hpp"
#include "battle/field/field_templates.hpp"
#include "core/log.hpp"
#include "home/weather/weather.hpp"
#include "net/sender.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "stage/room.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Half the height that the camera shows, in cells.
constexpr float kUsualZoom = 4.2f;
constexpr float kBattlefieldZoom = 4.8f;
// Has no default of its own, so that TakeCamera can fall back on one of the two zooms above.
constexpr NumberOption Zoom{"-zarnmpzoom"};

/// The buttons cover the lower right, where many fights would lie if the hero stood in the middle.
/// He stands so far to the left of it, in halves of the height.
constexpr float kClearOfButtons = 0.46f;
/// And a little below it, for those who come from above to lie clear of the panel at the top. A
/// battlefield shows more.
constexpr float kClearOfPanel = 0.16f;

/// A battlefield lies beside the town, this many cells away on both axes.
constexpr float kBattlefieldAt = 260.0f;

/// The 3D world takes so long to notice what stands on the grid.
constexpr double kNoticesMs = 1500.0;

// Obstacles count down from here, -1000, then -1001, as the list grows. Each so has its own id
// within the arena.
constexpr std::int64_t kFirstObstacleId = -1000;

/// The town of nobody, with the obstacles for buildings.
Data::Player TownOf(const std::vector<RoomObstacle>& obstacles) {
    Data::Player town;
    for (const RoomObstacle& obstacle : obstacles) {
        town.buildings.push_back({.id = Data::BuildingID::obstacle,
                                  .level = 1,
                                  .databaseID = kFirstObstacleId - std::ssize(town.buildings),
                                  .x = obstacle.x,
                                  .y = obstacle.y,
                                  .columns = obstacle.columns,
                                  .rows = obstacle.rows});
    }
    return town;
}

}  // namespace

void MpTownArena::PlaceArena(const Data::Player& town) {
    const Handle<UI_Main> home = UI_Main::instanse;
    // Leaving here keeps arenaPlaced as it was, so a first arena that finds no grid does not start
    // the wait in Prepare.
    if (!ZARN_MpLab::World || !home || !home->_grid) {
        return;
    }
    home->_grid->Clear();
    lab.arena.placed.clear();
    for (const Data::Building& record : town.buildings) {
        // A building without a prefab is left out, and is missing from the count in the log too.
        if (const BuildingPrefab prefab = home->GetBuildingPrefab(record.id)) {
            const Handle<Building> building = PlaceForeignBuilding(prefab, record);
            building->scout = true;
            lab.arena.placed.push_back({.building = building, .record = record});
        }
    }
    home->_grid->RefreshBuildings();
    lab.arena.arenaPlaced = true;
    // Together with the new time this makes Prepare build the world once more, also when an
    // earlier arena was ready.
    lab.worldReady = false;
    lab.arena.arenaPlacedMs = ZARN_MpLab::Now();
    const int count = Count(lab.arena.placed);
    lab.log.L(fmt::format("ARENA_PLACED,{},buildings={}", F(lab.arena.arenaPlacedMs), count));
    Log::Info("[MP] dat ai ({} cong trinh) -> World3D dung lai", count);
}

// WorldTick sets worldReady, so it runs once for each placing, and at the earliest 1500 ms after
// it. If the 3D world is not shown by then, or the city has no root, a later call tries again.
void MpTownArena::Prepare() {
    const bool isDue = ZARN_MpLab::World && lab.arena.arenaPlaced && !lab.worldReady && lab.grid &&
                       ZARN_MpLab::Now() - lab.arena.arenaPlacedMs >= kNoticesMs;
    if (isDue && ZARN_World3D::Shown() && ZARN_W3DCity::Root()) {
        WorldTick();
    }
    // Set after the tick above, so that a world made ready in this call is already taken into
    // account.
    Stage::room.arenaPending = ZARN_MpLab::World && !ZARN_MpLab::ArenaReady();
}

void MpTownArena::WorldTick() {
    BuildRoot();
    // The root must exist before the layers furnish, and the layer is set on the whole tree
    // afterwards, so that it reaches what they have added.
    lab.EachLayer([](MpLayer& layer) { layer.Furnish(); });
    lab.scene.root->SetLayerOfTree(ZARN_W3DCity::Layer);
    lab.scene.cam = Camera::Main();
    TakeCamera();
    lab.worldReady = true;
    lab.worldReadyMs = ZARN_MpLab::Now();
    const std::string scale = fmt::format("{:.3f}", ZARN_W3DCity::MPC());
    lab.log.L("WORLD_READY," + F(lab.worldReadyMs) + ",mpc=" + scale);
    Log::Info("[MP] the gioi that san sang (MPC {})", scale);
}

void MpTownArena::BuildRoot() const {
    lab.scene.root = Node::Create("~MpWorldRoot", ZARN_W3DCity::Root());
    // Turns metres of the room into units of the 3D world: with cells of 2 m in the room and 3
    // units in the world, the scale is 1.5. The grid must be there, which Prepare has checked.
    lab.scene.root->SetLocalScale(ZARN_W3DCity::MPC() / lab.grid->Cell);
    if (MpBattlefield::BfActive()) {
        // The position is in the parent's space, which the root's own scale does not touch, so
        // cells are multiplied by MPC alone.
        lab.scene.root->SetLocalPosition(Vec3(1, 0, 1) * kBattlefieldAt * ZARN_W3DCity::MPC());
        if (worldWeather.Raining) {
            ZARN_Weather::Force(WeatherKind::CLEAR);  // or it would be heard here, and fall there
        }
    }
}

void MpTownArena::TakeCamera() {
    const Handle<CameraController> camera = CameraController::instanse;
    // Made at the first call and kept at later ones, when the grid may already have been changed
    // for a room.
    if (!bfGridSave_) {
        bfGridSave_.emplace(UI_Main::instanse->_grid);
    }
    if (camera) {
        // The zoom is noted only while none is stored; a second arena would otherwise store the
        // room's zoom as that of the home.
        lab.homeZoom = lab.homeZoom > 0.0f ? lab.homeZoom : camera->ZarnZoom();
        camera->ZarnSetZoom(Zoom.Or(MpBattlefield::BfActive() ? kBattlefieldZoom : kUsualZoom));
    }
}

void MpTownArena::Draw(float /*dt*/) {
    const std::optional<Vec3> middle = lab.Find<MpBattlefield>()->ViewPoint();
    const Handle<CameraController> camera = CameraController::instanse;
    if (ZARN_MpLab::World && middle && camera) {
        const float zoom = camera->ZarnZoom();
        // The camera aims to the right of the hero and above him, which moves him left and down on
        // the screen. At a zoom of 4.2 that is 0.46 * 4.2 = 1.93 and 0.16 * 4.2 = 0.67. In a war
        // he stays in the middle.
        const Vec2 beside = Stage::room.isWar           ? Vec2(0.0f)
                            : MpBattlefield::BfActive() ? Vec2(kClearOfButtons, 0.0f)
                                                        : Vec2(kClearOfButtons, kClearOfPanel);
        camera->FocusCamera(lab.scene.P2(*middle) + Vec3(beside * zoom, 0.0f), zoom);
    }
    if (camera && Stage::room.arenaPending) {
        camera->Arrive();  // while nobody sees the way there
    }
}

// ---- The arena

void MpArena::Take(ZARN_MpLab& lab, const RoomArena& arena) {
    // Obstacles count only with account 0; with another account the town is fetched, even if
    // obstacles came along.
    const bool tellsAll = arena.obstacles && arena.account == 0;
    // The same arena told again, once it is placed, is only logged; its buildings are not put down
    // twice.
    if (!arenaPlaced || arenaAcc != arena.account) {
        arenaAcc = arena.account;
        if (tellsAll) {
            const Data::Player town = TownOf(*arena.obstacles);
            lab.EachLayer([&](MpLayer& layer) { layer.PlaceArena(town); });
        } else {
            scoutWanted = true;
            SendRequest(RequestsID::SCOUT, arena.account, 1);
        }
    }
    lab.log.L(
        fmt::format("ARENA,{},acc={},N={}", F(ZARN_MpLab::Now()), arena.account, arena.grid.N));
}

bool MpArena::OnScout(ZARN_MpLab& lab, const Data::Player& town) {
    // The exchange clears the wish as it reads it, so one request takes one answer. Outside the
    // town's world it is not reached, and the wish stays. The result tells the caller whether the
    // town was used as the arena.
    if (!ZARN_MpLab::World || !std::exchange(scoutWanted, false)) {
        return false;
    }
    lab.EachLayer([&](MpLayer& layer) { layer.PlaceArena(town); });
    return true;
}

// Compares the placed buildings with the records kept from PlaceArena. A different id or
// databaseID brings the whole record back; a change in another field alone, such as the level, is
// not noticed. Empty handles are passed over, and nothing is logged when all agree.
void MpArena::EnforceArena(ZARN_MpLab& lab) {
    int corrected = 0;
    for (const Placed& pair : placed) {
        if (pair.building && (pair.building->data().databaseID != pair.record.databaseID ||
                              pair.building->id != pair.record.id)) {
            pair.building->data() = pair.record;
            pair.building->id = pair.record.id;
            ++corrected;
        }
    }
    if (corrected > 0) {
        lab.log.L(fmt::format("ARENA_FIX,{},{}", F(ZARN_MpLab::Now()), corrected));
        Log::Info("[MP] giu dung loai cong trinh ai: {}", corrected);
    }
}

}  // namespace Orvessa::Keepwright
