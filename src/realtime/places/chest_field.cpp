/*
 * Furnishes the arena where two teams fight for a chest, and keeps the chest where the room's
 * state says it is. Furnish needs the scene's root, puts the camps, the chest and its beam under
 * it, and tells the scene how high the ground is. Draw then follows the objective each frame. In
 * the tower and on the battlefield nothing is built, so chestGo stays empty and Draw has nothing
 * to do.
 */
#include "realtime/places/chest_field.hpp"

#include "engine/render/assets/primitives.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/places/camp.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Indexed by team.
constexpr std::string_view kFlags[] = {"ZARN_LIFE/W_FLAG_CHAM", "ZARN_LIFE/W_FLAG_SON"};

constexpr float kLies = 0.3f;     // metres above the ground
constexpr float kCarried = 2.3f;  // above its carrier's feet
constexpr float kTurn = 60.0f;    // degrees a second
constexpr Color kBeamColor{0.55f, 0.36f, 0.08f};

}  // namespace

/// The camps are higher than the ground round them.
float MpChestField::PlatformY(MpPoint point) const {
    // A point at exactly the radius is off the platform.
    const auto isOnIt = [&](int team) {
        return Distance(lab.HomeOf(team), point) < MpCamp::kPlatformRadius;
    };
    // The height is a step, not a slope: one of two values, with nothing between.
    return isOnIt(0) || isOnIt(1) ? MpCamp::kPlatformHeight : 0.0f;
}

void MpChestField::Furnish() {
    if (MpTowerFloor::IsEntered() || MpBattlefield::BfActive()) {
        return;  // nobody fights for a chest there
    }
    AddCamps();
    AddChest();
    // The function holds a pointer to this layer, so it must not be called once the layer is gone.
    lab.scene.groundY = [this](float x, float z) { return PlatformY({x, z}); };
}

void MpChestField::AddCamps() {
    // AddCamps gathers the fires of both teams in one list; without this, furnishing twice would
    // double them.
    lab.fires.clear();
    for (const int team : {0, 1}) {
        const MpPoint home = lab.HomeOf(team);
        const std::vector<Vec3> fires = MpCamp::Camp(lab.scene.root, team, {home.x, 0.0f, home.z});
        lab.fires.insert(lab.fires.end(), fires.begin(), fires.end());
        // Towers and flags are put up only in the open arena, not in the town's world.
        if (!ZARN_MpLab::World) {
            AddDefences(team);
        }
    }
}

/// Two towers at the back, and a flag.
void MpChestField::AddDefences(int team) const {
    const Handle<Node> root = lab.scene.root;
    const float home = ZarnMpCore::SpawnX(team);
    // Team 0 has its back toward negative x, team 1 toward positive x. The towers so stand 3.4
    // behind the spawn point and 3.6 to either side of it.
    const float back = team == 0 ? -3.4f : 3.4f;
    for (const float side : {-3.6f, 3.6f}) {
        MpKit::Kit(root, {.path = "ZARN_W3DKIT/W_TOWER",
                          .texture = "ZARN_W3DKIT/W_TOWER_basecolor",
                          .height = 5.2f,
                          .at = {home + back, 0.0f, side},
                          .yaw = team == 0 ? 90.0f : -90.0f});
    }
    const Handle<Node> flag = MpKit::Kit(root, {.path = "ZARN_LIFE/W_FLAG_A",
                                                .texture = std::string(kFlags[team]),
                                                .height = 3.4f,
                                                .at = {home, 0.0f, 2.7f}});
    // Without the flag's model, a bare pole marks the place.
    if (!flag) {
        MpKit::Prim(root, {.name = "pole" + std::to_string(team),
                           .mesh = Primitives::Cylinder(),
                           .material = WorldMaterial("MP_POLE", "", {0.38f, 0.3f, 0.22f}),
                           .at = {home, 1.6f, 2.4f},
                           .scale = {0.12f, 1.6f, 0.12f}});
    }
}

void MpChestField::AddChest() {
    const Handle<Node> root = lab.scene.root;
    // No place is given, here or for the beam, because Draw sets both each frame. The stages go
    // from the chest's own model to another one and at last to a plain box, and each is tried only
    // if the one before gave nothing.
    chestGo = MpKit::Kit(
        root,
        {.path = "ZARN_MP/MP_CHEST", .texture = "ZARN_MP/MP_CHEST_basecolor", .height = 0.72f});
    if (!chestGo) {
        chestGo = MpKit::Kit(root, {.path = "ZARN_LIFE/W_CHEST", .height = 0.75f});
    }
    if (!chestGo) {
        chestGo =
            MpKit::Prim(root, {.name = "chest",
                               .mesh = Primitives::Cube(),
                               .material = WorldMaterial("MP_CHEST", "", {0.95f, 0.72f, 0.2f}),
                               .scale = {0.7f, 0.5f, 0.5f}});
    }
    chestBeam = MpKit::Prim(root, {.name = "beam",
                                   .mesh = Primitives::Cylinder(),
                                   .material = MpKit::Glow(MpKit::GlowShape::Disc),
                                   .scale = {0.5f, 3.0f, 0.5f}});
    MpKit::VColor(chestBeam, kBeamColor);
}

void MpChestField::Draw(float dt) {
    if (!chestGo) {
        return;
    }
    const RoomObjective& chest = lab.entities.objective;
    // The objective's own place is the default. It also serves when the chest is carried by
    // someone this client doesn't know, for whom Find gives null.
    Vec3 at(chest.x, kLies, chest.z);
    const Ent* carrier = lab.entities.Find(chest.carrier);
    // The height is added to the carrier's, so the chest rises with him when he steps onto a
    // platform.
    if (chest.state == MpCodes::CHEST_CARRIED && carrier != nullptr) {
        at = carrier->vis + kUp * kCarried;
    }
    chestGo->SetActive(chest.state != MpCodes::CHEST_GONE);
    chestGo->SetPosition(lab.scene.WP(at));
    // Scaled by the frame's time, so the speed doesn't depend on the frame rate: a frame of 0.05
    // seconds turns it by 3 degrees, and a full turn takes 6 seconds.
    chestGo->SetLocalRotation(YawTurn(kTurn * dt) * chestGo->LocalRotation());
    // The beam goes out while the chest is carried, though the chest itself still shows.
    chestBeam->SetActive(chest.state == MpCodes::CHEST_LIES);
    // Moved even while hidden, so that it is in the right place in the frame in which it lights
    // up.
    chestBeam->SetPosition(lab.scene.WP({chest.x, 3.0f, chest.z}));
}

}  // namespace Orvessa::Keepwright
