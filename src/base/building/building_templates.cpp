/*
 * Turns the building index into one template for each entry of a known kind, under a common
 * holder. Each gets three branches: a centre for range rings, a plot for ground markers and an art
 * node for the stages. AddLevels and AddMarkers fill one BuildingLook, which moves into the
 * component once it is complete. Sizes here are for one cell or for `artCells`;
 * BuildingLook::Arrange later scales them to the real footprint.
 */
#include "base/building/building_templates.hpp"

#include <nlohmann/json.hpp>

#include "base/town_sprites.hpp"
#include "base/upgrade/progression.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

constexpr int kFacingCount = 8;
constexpr Color kRangeTint = Color::Hex(0xfff6dc);
constexpr Color kBlindRangeTint = Color::Hex(0xe8503c);

struct Weapon {
    BuildingID kind;
    std::string_view projectile;
    float muzzleHeight;  ///< above the middle of the footprint, in world units
};

// A kind without a row gets neither facings nor shots. An empty projectile still gives facings, so
// the building can turn but names no shot.
constexpr Weapon kWeapons[] = {
    {BuildingID::cannon, "bolt", 0.55f},      {BuildingID::archertower, "arrow", 1.5f},
    {BuildingID::mortor, "stone", 0.8f},      {BuildingID::airdefense, "bolt", 0.9f},
    {BuildingID::wizardtower, "fire", 1.5f},  {BuildingID::hiddentesla, "fire", 0.9f},
    {BuildingID::bombtower, "stone", 1.3f},   {BuildingID::xbow, "bolt", 0.7f},
    {BuildingID::infernotower, "fire", 1.3f}, {BuildingID::airsweeper, "", 0.7f},
    {BuildingID::guard, "arrow", 0.8f},
};

/// Muzzles all round the defence, so that shots leave on the side of their target.
std::vector<Handle<Node>> AddFacings(Handle<Node> stage, const Weapon& weapon) {
    // Muzzles lie on a flattened ellipse, raised by the weapon's height. For a cannon, the first
    // is at (0.45, 0.55) and the third at (0, 0.22 + 0.55 = 0.77).
    constexpr Vec2 kReach{0.45f, 0.22f};
    std::vector<Handle<Node>> facings;
    for (int i = 0; i < kFacingCount; ++i) {
        const float turn = 2 * kPi * static_cast<float>(i) / kFacingCount;
        const Vec2 outward(std::cos(turn), std::sin(turn));
        const Handle<Node> facing = Node::Create(fmt::format("Facing{}", i), stage);
        // The muzzle must be created before the direction: BuildingLook takes child 0 as the
        // muzzle and child 1 as the direction.
        Node::Create("Muzzle", facing)
            ->SetLocalPosition(Vec3(outward * kReach, 0.0f) + kUp * weapon.muzzleHeight);
        // Neither flattened nor raised, so the measured angles come in even steps of 45 degrees:
        // the first facing points right and gives 45, the second 90. The facing nodes carry no
        // picture, so switching them changes only the muzzle in use.
        Node::Create("Direction", facing)->SetLocalPosition({outward, 0.0f});
        facings.push_back(facing);
    }
    return facings;
}

/// The look that a run of levels shares.
Building::Level AddStage(Handle<Node> art, BuildingID kind, int stage) {
    const std::string path = fmt::format("Buildings/{}_{}", Data::ToString(kind), stage);
    Building::Level level{.elements = Node::Create(fmt::format("Stage{}", stage), art)};
    const Handle<Node> body = AddPicture(level.elements, "Body", {.path = path});
    if (kind == BuildingID::wall) {
        // The body doubles as the centre piece, so ShowWall hides it as soon as the wall joins a
        // neighbour.
        level.wall = {.center = body,
                      .back = AddPicture(level.elements, "Back", {.path = path + "_back"}),
                      .left = AddPicture(level.elements, "Left", {.path = path + "_left"})};
    }
    if (const auto* weapon = std::ranges::find(kWeapons, kind, &Weapon::kind);
        weapon != std::end(kWeapons)) {
        level.projectile = weapon->projectile;
        level._angles = AddFacings(level.elements, *weapon);
    }
    return level;
}

/// The last stage has one entry, which stands for every level from there on.
void AddLevels(BuildingLook& look, BuildingID kind, const std::vector<int>& firstLevels) {
    for (int stage = 0; stage < Count(firstLevels); ++stage) {
        Building::Level level = AddStage(look.art, kind, stage + 1);
        // For first levels 1, 4 and 7, the stages cover 1 to 3, 4 to 6 and just 7; ShowLevel falls
        // back to that last entry for 8 and above. The numbers must rise, since a stage with no
        // entry would have nodes that ShowLevel never hides.
        const int end =
            InRange(stage + 1, firstLevels) ? firstLevels[stage + 1] : firstLevels[stage] + 1;
        for (level.level = firstLevels[stage]; level.level < end; ++level.level) {
            // Each entry is a copy that holds the same node handles, so the levels of a stage
            // share one set of nodes.
            look._levels.push_back(level);
        }
    }
}

/// A circle of one cell's radius on the ground, which the building scales to its range.
Handle<Node> AddRing(Handle<Node> centre, std::string name, const CellLayout& layout, Color tint) {
    // A diamond cell is as wide as its diagonal, which is the square root of 2 times its side. A
    // circle with a radius of one side is 2 sides across, hence 2 / sqrt(2) = sqrt(2) cell widths.
    const Handle<Node> ring = Node::Create(std::move(name), centre);
    AddPicture(ring, "~ZARN_Ring",
               {.path = "Town/range",
                .size = layout.cellSize * std::numbers::sqrt2_v<float>,
                .order = TownSorting::kRangeRings,
                .color = tint});
    return ring;
}

/// The markers' names begin with "~ZARN", which a skin leaves alone when it hides the building's
/// art.
void AddMarkers(BuildingLook& look, BuildingID kind, const CellLayout& layout) {
    // Both reach beyond the footprint, or the building's yard would hide them.
    constexpr float kBaseSpread = 1.14f;
    constexpr float kSelectionSpread = 1.25f;
    look._baseArea = AddPicture(
        look.plot, "base",
        {.path = "Town/base", .size = layout.cellSize * kBaseSpread, .order = TownSorting::kBase});
    // Hidden here because Prepare does not hide it, and while it is active RefreshArt treats the
    // building as lifted.
    look._baseArea->GetNode()->SetActive(false);
    look._selectEffects = AddPicture(look.plot, "~ZARN_Select",
                                     {.path = "Town/select",
                                      .size = layout.cellSize * kSelectionSpread,
                                      .order = TownSorting::kSelection});
    look._constructionEffects =
        AddPicture(look.art, "~ZARN_Construction",
                   {.path = fmt::format("Buildings/construction_{}", look.artCells)});
    // Mines get a boost marker and other kinds get rings; the handles left empty are skipped when
    // shown or hidden. The rings hang from the centre, whose scale Arrange keeps at 1, so the
    // footprint does not stretch them.
    if (!IsMine(kind)) {
        look._rangeEffects = AddRing(look._center, "Range", layout, kRangeTint);
        look._blindRangeEffects = AddRing(look._center, "BlindRange", layout, kBlindRangeTint);
    } else {
        look._boostEffects = AddPicture(
            look.art, "~ZARN_Boost", {.path = "Town/boost", .at = {0, 0.6f}, .size = Vec2(2.4f)});
    }
}

Handle<Building> AddTemplate(Handle<Node> holder, BuildingID kind, const nlohmann::json& entry,
                             const CellLayout& layout) {
    const Handle<Node> node = Node::Create(std::string(Data::ToString(kind)), holder);
    BuildingLook look;
    look._center = Node::Create("Center", node);
    look.plot = Node::Create("Plot", node);
    look.art = Node::Create("Art", node);
    // Needed before AddMarkers, which picks the construction picture by it. Both keys are
    // required: `at` throws if one is absent.
    look.artCells = entry.at("footprint");
    AddLevels(look, kind, entry.at("firstLevels").get<std::vector<int>>());
    AddMarkers(look, kind, layout);
    return node->Add<Building>(kind, std::move(look));
}

}  // namespace

std::vector<Handle<Building>> BuildBuildingTemplates(Handle<Node> holder,
                                                     const CellLayout& layout) {
    std::vector<Handle<Building>> templates;
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>("Buildings/index");
    // Without the index there are no templates, and the caller gets an empty list. Text that is
    // not valid JSON throws instead.
    if (!file) {
        return templates;
    }
    const nlohmann::json index = nlohmann::json::parse(file->text);
    // The library keeps object keys sorted, so the templates come in order of name, not in the
    // order of the file. Names that match no kind are skipped.
    for (const auto& [name, entry] : index.items()) {
        if (const std::optional<BuildingID> kind = Data::ParseEnum<BuildingID>(name)) {
            templates.push_back(AddTemplate(holder, *kind, entry, layout));
        }
    }
    return templates;
}

}  // namespace Orvessa::Keepwright
