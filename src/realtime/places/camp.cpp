/*
 * Sets up one team's camp: loads the model, swaps the materials of its parts for world materials,
 * brings it to a fixed width, turns it and lays a glowing ring round it. Each new material is
 * chosen by a word in the name of the old one. The caller gets the places of the camp's fires, or
 * none if the model can't be loaded, and then a glowing disc marks the spot instead.
 */
#include "realtime/places/camp.hpp"

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kWidth = 5.0f;  // of the whole camp
// Wider than the camp, so that 0.4 of the ring shows on either side.
constexpr float kRingWidth = 5.8f;
constexpr float kRingHeight = 0.025f;
constexpr float kRingLight = 0.55f;

/// What a part is made of, by a word in the name of its material.
struct Fabric {
    // Sought in a name turned to upper case, so it must be in upper case itself.
    std::string_view word;
    std::string_view texture;
    Color tint = kWhite;
};
// The first row that matches wins: a name with both DRUM and WOOD gets the drum's texture.
constexpr Fabric kFabrics[] = {{"DRUM", "ZARN_MP/MP_CAMP_DRUM"},
                               {"WOOD", "ZARN_W3DKIT/W_PALISADE_basecolor"},
                               {"BRONZE", "", {0.72f, 0.52f, 0.24f}}};
constexpr std::string_view kCloth = "CLOTH";
constexpr Fabric kStone = {"", "ZARN_World3D/w3d_japanese_stone_wall", {0.92f, 0.9f, 0.86f}};

// Cloth is looked for before the table because it alone takes the team's colour. A material named
// "Camp_Wood" matches WOOD and becomes MP_CAMP_WOOD; a name without a known word gets the stone.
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

// Dividing by the parent's scale gives the size in the units of the local scale, so the camp must
// already have its parent. A camp 2.5 wide is doubled, one 10 wide is halved. Without bounds, or
// with a width near zero, the width counts as 1, which avoids a division by zero.
void FitWidth(Handle<Node> camp) {
    constexpr float kPoint = 0.001f;
    const std::optional<Bounds> box = ShownBounds(camp);
    const Vec3 size = box ? box->Size() / camp->Parent()->WorldScale() : Vec3(0.0f);
    const float width = std::max(size.x, size.z);
    camp->SetLocalScale(camp->LocalScale() * (kWidth / (width > kPoint ? width : 1.0f)));
}

// The angles put the fires on the corners of a square, each about 1.48 from the middle along x and
// along z. The points are in the same space as `at`.
std::vector<Vec3> FiresOf(Vec3 at) {
    constexpr float kFromMiddle = 2.1f;
    constexpr float kHeight = 1.25f;  // above the platform
    std::vector<Vec3> fires;
    for (const float angle : {45.0f, 135.0f, 225.0f, 315.0f}) {
        const Vec3 out = YawTurn(-angle) * kRight * kFromMiddle;
        fires.push_back(at + out + kUp * kHeight);
    }
    return fires;
}

}  // namespace

std::vector<Vec3> MpCamp::Camp(Handle<Node> root, int team, Vec3 at) {
    const Color color = kTeamColors.at(team);
    const std::string number = std::to_string(team);
    const Ref<Model> model = ZARN_Res::Load<Model>("ZARN_MP/MP_CAMP");
    if (!model) {
        MpKit::GlowDisc(
            root,
            {.name = "extract" + number, .width = 4.8f, .color = color, .at = at + kUp * 0.03f});
        // No fires, as there is no camp for them to burn on.
        return {};
    }
    const Handle<Node> camp = AddWorldModel(*model, "camp" + number, root);
    // Hidden parts are included, so that they have the right material if they are shown later.
    for (const Handle<Renderer>& part : camp->GetAllInTree<Renderer>(Inactive::Include)) {
        for (Ref<Material>& material : part->materials) {
            material = MaterialFor(material, color);
        }
    }
    FitWidth(camp);
    // The turn is put before the model's own rotation, which is thereby kept. The two camps face
    // opposite ways.
    camp->SetLocalRotation(YawTurn(team == 0 ? 90 : -90) * camp->LocalRotation());
    camp->SetLocalPosition(at);
    MpKit::GlowDisc(root, {.name = "extractRing" + number,
                           .width = kRingWidth,
                           .color = color.Shaded(kRingLight).WithAlpha(kRingLight),
                           .at = at + kUp * kRingHeight});
    return FiresOf(at);
}

}  // namespace Orvessa::Keepwright
