/*
 * Furnishes an arena in which two teams fight for a chest, and moves the chest as the room's state
 * changes. Furnish builds a camp for each team, the chest and its beam, and gives the scene a
 * function for the height of the ground, so that it rises at the platforms. Draw then reads the
 * objective and puts the chest on the ground or above its carrier. CarrierUnder measures at that
 * same height whether a point of the screen hits a foe's chest. Where a model fails to load,
 * simpler shapes are used.
 */
#include "realtime/scene/chest_field.hpp"

#include <algorithm>
#include <vector>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/math/color.hpp"
#include "engine/render/assets/primitives.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "realtime/tower/tower_floor.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Of the flags and the rings, by team.
constexpr std::array<Color, 2> kTeamColors = {{{0.25f, 0.65f, 1.0f}, {1.0f, 0.32f, 0.22f}}};

constexpr float kWidth = 5.0f;  // of the whole camp
constexpr float kRingWidth = 5.8f;
constexpr float kRingHeight = 0.025f;
constexpr float kRingLight = 0.55f;

/// What a part is made of, by a word in the name of its material.
struct Fabric {
    std::string_view word;
    std::string_view texture;
    Color tint = kWhite;
};
// The first row whose word occurs in the name wins, so the order counts if a name holds two of
// them. The words must be in capitals, because MaterialFor turns the name into capitals before it
// compares.
constexpr Fabric kFabrics[] = {{"DRUM", "ZARN_MP/MP_CAMP_DRUM"},
                               {"WOOD", "ZARN_W3DKIT/W_PALISADE_basecolor"},
                               {"BRONZE", "", {0.72f, 0.52f, 0.24f}}};
constexpr std::string_view kCloth = "CLOTH";
constexpr Fabric kStone = {"", "ZARN_World3D/w3d_japanese_stone_wall", {0.92f, 0.9f, 0.86f}};

// Replaces a part's material by the name of its own. Cloth is tested first, as it alone depends on
// the team. A part without a material, or with a name that holds none of the words, becomes stone.
Ref<Material> MaterialFor(const Ref<Material>& own, Color team) {
    const std::string name = own ? Unicode::ToUpper(own->Name()) : "";
    if (Strings::Contains(name, kCloth)) {
        return WorldMaterial("MP_CAMP_CLOTH", "", team.Shaded(0.85f));
    }
    const auto* fabric = std::ranges::find_if(
        kFabrics, [&](const Fabric& row) { return Strings::Contains(name, row.word); });
    const Fabric& chosen = fabric != std::end(kFabrics) ? *fabric : kStone;
    return WorldMaterial("MP_CAMP_" + std::string(chosen.word), chosen.texture, chosen.tint);
}

// Scales the camp evenly until the longer of its two ground sides measures kWidth in the parent's
// units; a width of 2 makes the scale 2.5 times as large. Without bounds, or with hardly any
// width, it reckons with a width of 1, which keeps the division from giving a huge or infinite
// scale.
void FitWidth(Handle<Node> camp) {
    constexpr float kPoint = 0.001f;
    const std::optional<Bounds> box = ShownBounds(camp);
    const Vec3 size = box ? box->Size() / camp->Parent()->WorldScale() : Vec3(0.0f);
    const float width = std::max(size.x, size.z);
    camp->SetLocalScale(camp->LocalScale() * (kWidth / (width > kPoint ? width : 1.0f)));
}

std::vector<Vec3> FiresOf(Vec3 at) {
    constexpr float kFromMiddle = 2.1f;
    constexpr float kHeight = 1.25f;  // above the platform
    std::vector<Vec3> fires;
    // The fires stand on the diagonals. Each is 2.1 from the middle, which is about 1.48 along
    // either ground axis, and 1.25 above the given point.
    for (const float angle : {45.0f, 135.0f, 225.0f, 315.0f}) {
        const Vec3 out = YawTurn(-angle) * kRight * kFromMiddle;
        fires.push_back(at + out + kUp * kHeight);
    }
    return fires;
}

/// Where a team starts, and takes the chest to: a round platform on the ground, with a ring of
/// light where the chest is taken. Gives the points in which its fires burn; none without its
/// model.
std::vector<Vec3> Camp(Handle<Node> root, int team, Vec3 at) {
    const Color color = kTeamColors.at(team);
    const std::string number = std::to_string(team);
    const Ref<Model> model = ZARN_Res::Load<Model>("ZARN_MP/MP_CAMP");
    if (!model) {
        MpKit::GlowDisc(
            root,
            {.name = "extract" + number, .width = 4.8f, .color = color, .at = at + kUp * 0.03f});
        return {};
    }
    const Handle<Node> camp = AddWorldModel(*model, "camp" + number, root);
    for (const Handle<Renderer>& part : camp->GetAllInTree<Renderer>(Inactive::Include)) {
        // The reference matters: it replaces the material in the renderer's own list, not in a
        // copy. Inactive parts are included, so they have the right look if they are shown later.
        for (Ref<Material>& material : part->materials) {
            material = MaterialFor(material, color);
        }
    }
    // The coarse levels go first, since FitWidth measures the bounds of what is shown.
    HideCoarseLods(camp);
    FitWidth(camp);
    // The turn is put before the model's own rotation, which is kept. The two teams are turned 180
    // degrees apart.
    camp->SetLocalRotation(YawTurn(team == 0 ? 90 : -90) * camp->LocalRotation());
    camp->SetLocalPosition(at);
    MpKit::GlowDisc(root, {.name = "extractRing" + number,
                           .width = kRingWidth,
                           .color = color.Shaded(kRingLight).WithAlpha(kRingLight),
                           .at = at + kUp * kRingHeight});
    return FiresOf(at);
}

constexpr std::string_view kFlags[] = {"ZARN_LIFE/W_FLAG_CHAM", "ZARN_LIFE/W_FLAG_SON"};

constexpr float kLies = 0.3f;     // metres above the ground
constexpr float kCarried = 2.3f;  // above its carrier's feet
constexpr float kTurn = 60.0f;    // degrees a second
constexpr Color kBeamColor{0.55f, 0.36f, 0.08f};

}  // namespace

/// The camps are higher than the ground round them. Beside them it rises, or whoever steps up or
/// down would leap, and the view with him.
float MpChestField::PlatformY(MpPoint point) const {
    constexpr float kRadius = 2.25f;
    constexpr float kHeight = 0.47f;
    constexpr float kSlope = 0.4f;
    // The distance to the edge of the nearer platform, negative for a point on it. The clamp then
    // gives the full 0.47. At 2.45 from the middle, 0.2 beyond the edge, half of the slope is left
    // and the height is 0.235; from 2.65 on it is 0.
    const float away =
        std::min(Distance(lab.HomeOf(0), point), Distance(lab.HomeOf(1), point)) - kRadius;
    return kHeight * (1.0f - Clamp01(away / kSlope));
}

void MpChestField::Furnish() {
    if (MpTowerFloor::IsEntered() || MpBattlefield::BfActive()) {
        return;  // nobody fights for a chest there
    }
    AddCamps();
    AddChest();
    // The scene keeps a function that points back to this layer, so it must not be called after
    // the layer is gone.
    lab.scene.groundY = [this](float x, float z) { return PlatformY({x, z}); };
}

void MpChestField::AddCamps() {
    // Emptied first, or furnishing a second time would leave the old fires burning beside the new
    // ones.
    lab.fires.clear();
    for (const int team : {0, 1}) {
        const MpPoint home = lab.HomeOf(team);
        const std::vector<Vec3> fires = Camp(lab.scene.root, team, {home.x, 0.0f, home.z});
        lab.fires.insert(lab.fires.end(), fires.begin(), fires.end());
        if (!ZARN_MpLab::World) {
            AddDefences(team);
        }
    }
}

/// Two towers at the back, and a flag.
void MpChestField::AddDefences(int team) const {
    const Handle<Node> root = lab.scene.root;
    const float home = ZarnMpCore::SpawnX(team);
    // The back is towards negative x for team 0 and positive x for team 1. With a spawn at x =
    // -10, team 0 has its towers at x = -13.4 and z = -3.6 and 3.6.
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
    // The flag has a model of its own and no second one to try, so a bare pole marks the place
    // without it.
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
    chestGo = MpKit::Kit(
        root,
        {.path = "ZARN_MP/MP_CHEST", .texture = "ZARN_MP/MP_CHEST_basecolor", .height = 0.72f});
    // Each step is tried only if the one before gave nothing, and the last needs no model file.
    // Draw and CarrierUnder take an empty chestGo to mean that this arena has no chest, as after
    // an early return from Furnish.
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

const Ent* MpChestField::Carrier() const {
    const RoomObjective& chest = lab.entities.objective;
    // The state is tested first, because the carrier's id means something only while the chest is
    // carried. Callers must expect null even then, in case the entity is not found.
    return chest.state == MpCodes::CHEST_CARRIED ? lab.entities.Find(chest.carrier) : nullptr;
}

int MpChestField::CarrierUnder(Vec2 screen) const {
    constexpr float kMiddle = 0.35f;  // metres above its foot
    constexpr float kRadius = 0.65f;
    const Ent* carrier = chestGo ? Carrier() : nullptr;
    if (carrier == nullptr || carrier->team == lab.link.myTeam) {
        return MpTargetCode::kNone;
    }
    // The chest is treated as a ball whose middle is 2.65 above the carrier's feet. A second
    // point, 0.65 higher, gives its radius on the screen, so the area that can be hit shrinks as
    // the carrier gets farther away. Only a point closer to the middle than that radius counts,
    // and a middle with negative z is refused.
    const Vec3 middle = lab.scene.ScreenOf(carrier->vis, kCarried + kMiddle);
    const Vec3 edge = lab.scene.ScreenOf(carrier->vis, kCarried + kMiddle + kRadius);
    const bool isOnIt =
        glm::distance(Vec2(middle), screen) < glm::distance(Vec2(middle), Vec2(edge));
    return middle.z >= 0.0f && isOnIt ? carrier->ent : MpTargetCode::kNone;
}

void MpChestField::Draw(float dt) {
    if (!chestGo) {
        return;
    }
    const RoomObjective& chest = lab.entities.objective;
    // The objective's own place is the starting point and remains in use if a carrier is named but
    // not found. Otherwise the chest follows the position at which the carrier is drawn.
    Vec3 at(chest.x, kLies, chest.z);
    if (const Ent* carrier = Carrier()) {
        at = carrier->vis + kUp * kCarried;
    }
    chestGo->SetActive(chest.state != MpCodes::CHEST_GONE);
    chestGo->SetPosition(lab.scene.WP(at));
    // Turning by the time that has passed keeps the speed independent of the frame rate: half a
    // second gives 30 degrees.
    chestGo->SetLocalRotation(YawTurn(kTurn * dt) * chestGo->LocalRotation());
    // The beam is for finding a chest that lies on the ground. It goes out while the chest is
    // carried, when the chest itself moves with its carrier.
    chestBeam->SetActive(chest.state == MpCodes::CHEST_LIES);
    chestBeam->SetPosition(lab.scene.WP({chest.x, 3.0f, chest.z}));
}

}  // namespace Orvessa::Keepwright
