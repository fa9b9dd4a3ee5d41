/*
 * Turns a site into a node under the city's root, with the model in a "body" child and the props
 * beside it. Dress chooses the model, builds the body, adds an annex where one is due, fits the
 * body to the foot, and only then decorates and tints. The annex hangs on the body and so is
 * scaled with it, while the props hang on the root and keep their own size. Tinting comes last so
 * that it covers all of them. The result is an empty handle when there is no model to show.
 */
#include "world3d/city/dressing.hpp"

#include <fmt/format.h>

#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/render/assets/primitives.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

// ---- The baskets, barrels and crop beds around a building

using PropSet = std::vector<std::string>;

// Reached at level 8, as each level above the first adds one prop.
constexpr int kMostProps = 7;

const PropSet kConstructionProps = {"P_CRATE", "P_ROCKS", "P_CRATE"};
const PropSet kCommonProps = {"P_BASKET", "P_BARRELS", "P_BASKET"};
const std::map<std::string, PropSet> kPropsByType = {
    {"GRANARY", {"P_BASKET", "P_BASKET", "P_BARRELS", "P_BASKET"}},
    {"BLACKSMITH", {"P_BUCKET", "P_BARRELS", "P_CRATE"}},
    {"GOLD_MINE", {"P_ROCKS", "P_ROCKS", "P_CRATE"}},
    {"HALL", {"P_BASKET", "P_BARRELS", "P_BARRELS"}},
    {"WATCHTOWER", {"P_CRATE"}},
    {"WAREHOUSE", {"P_CRATE", "P_BARRELS", "P_CRATE", "P_BARRELS"}},
    {"FARM", {"P_BASKET", "P_BUCKET"}},
};

float PropHeight(std::string_view asset) {
    if (asset == "P_ROCKS") {
        return 0.45f;
    }
    return asset == "P_BARRELS" ? 0.7f : 0.5f;
}

/// To the right hand of someone who comes out of the door.
Vec2 FlankOf(const Site& site) {
    const Vec2 out = OutDir(site.doorSide);
    return {out.y, -out.x};
}

/// Each ring of four has one prop on either side of the door, and one against either end wall.
Vec2 PropPlace(const Site& site, int index) {
    // Indices 0 and 1 stand in front, right and left of the door, and 2 and 3 at the end walls. On
    // the second ring the front pair moves out from 0.62 to 0.84 of the half width, and the end
    // pair moves back from 0.4 to -0.1 of the half depth, so the rings don't overlap at one point.
    // Index 5, for one, is in front on the left at 0.84.
    const Vec2 out = OutDir(site.doorSide);
    const Vec2 flank = FlankOf(site) * (index % 2 == 0 ? 1.0f : -1.0f);
    const Vec2 half = site.foot.Area().Size() / 2.0f;
    const int lap = index / 4;
    const auto ring = static_cast<float>(lap);
    if (index % 4 < 2) {
        return site.foot.Center() + out * (half + 0.25f) + flank * half * (0.62f + 0.22f * ring);
    }
    return site.foot.Center() + flank * (half + 0.3f) + out * half * (0.4f - 0.5f * ring);
}

// Goes round the set again when `count` exceeds its size, so the set must not be empty unless the
// count is zero. An asset that yields no module leaves its place bare.
void Pile(const City& city, Handle<Node> holder, const Site& site, const PropSet& set, int count) {
    for (int i = 0; i < count; ++i) {
        const std::string& asset = set[i % set.size()];
        if (const Handle<Node> prop = KitLibrary::Module(asset, holder)) {
            const Bounds box = LocalBounds(prop);
            // The lower bound keeps a flat or empty model from being blown up without limit.
            const float scale = PropHeight(asset) / std::max(box.Size().y, 0.05f);
            // Lifts the prop by its scaled underside so that it rests on the ground: a lowest
            // point of -0.2 at scale 2 raises it by 0.4. The turn comes from the foot and the
            // index, so a rebuilt site looks the same; xMin 4 and index 1 give 197 degrees.
            prop->SetLocalPose(city.PointOf(PropPlace(site, i)) - kUp * (scale * box.Min().y),
                               YawTurn((31 * site.foot.xMin + 73 * i) % 360), Vec3(scale));
        }
    }
}

/// Three rows of seven plants, each of two crossed blades.
Ref<Mesh> CropMesh(const City& city, Random random) {
    // Darkens the foot of each blade, while the white at the tip leaves the material's colour as
    // it is.
    constexpr Color kRootShade{0.75f, 0.72f, 0.60f};
    MeshData crop;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 7; ++column) {
            const Vec3 foot = city.PointOf({column * 0.25f - 0.75f, row * 0.4f - 0.4f});
            const float height = random.Range(0.32f, 0.44f);
            for (const float angle : {0.0f, 90.0f}) {
                AddBlade(crop, foot, YawTurn(angle + 30 * random.Value()) * kRight * 0.11f, height);
                // One colour for each of a blade's four corners, in the order root, root, tip,
                // tip; the list has to keep step with the vertices.
                crop.colors.insert(crop.colors.end(), {kRootShade, kRootShade, kWhite, kWhite});
            }
        }
    }
    crop.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(crop), "crop");
}

// The two materials are made on the first call and shared by all beds after that. The same seed
// gives the same plants.
void AddCropBed(const City& city, Handle<Node> holder, Vec2 center, int seed) {
    static const Ref<Material> _soilMat =
        WorldMaterial("W3D_SOIL", "ZARN_World3D/w3d_aerial_mud_1", {0.62f, 0.50f, 0.38f});
    static const Ref<Material> _cropMat =
        FoliageMaterial("W3D_CROP", "ZARN_W3DKIT/VEG/GRASS_DETAIL", {1.15f, 0.92f, 0.45f}, 0.35f);

    const Handle<Node> bed = AddWorldNode("crop_bed", holder);
    bed->SetLocalPosition(city.PointOf(center));
    AddWorldMesh("soil", bed, Primitives::Quad(), _soilMat)
        ->SetLocalPose(kUp * 0.012f, Euler(90, 0, 0), {1.8f * city.MPC, 1.3f * city.MPC, 1});
    AddWorldMesh("crop", bed, CropMesh(city, Random(seed)), _cropMat);
}

/// Beside and behind the farm, where there is room.
void CropBeds(const City& city, Handle<Node> holder, const Site& site, int beds) {
    // A bed is 1.8 cells wide along x whichever way the farm faces, so its middle and a point 0.8
    // to either side are tested.
    constexpr Vec2 kHalfBed{0.8f, 0};
    const Vec2 out = OutDir(site.doorSide);
    const Vec2 center = site.foot.Center();
    const Vec2 reach = site.foot.Area().Size() / 2.0f + 1.3f;
    const Vec2 aside = FlankOf(site) * reach.x;
    const auto isFree = [&](Vec2 point) { return !city.grid.IsBlocked(CellAt(point)); };

    int placed = 0;
    // In order of preference: the right flank, the left, behind, and behind to the right. A
    // blocked spot is passed over, so fewer beds than asked for may be laid.
    for (const Vec2 spot :
         {center + aside, center - aside, center - out * reach.y, center + aside - out * 2.2f}) {
        if (placed < beds && isFree(spot) && isFree(spot + kHalfBed) && isFree(spot - kHalfBed)) {
            // Adding `placed` makes the beds of one farm differ from each other.
            AddCropBed(city, holder, spot, site.foot.xMin * 97 + site.foot.yMin * 13 + placed);
            ++placed;
        }
    }
}

/// More with each level, by the site's type. `holder` stands at the city's origin.
void Decorate(const City& city, Handle<Node> holder, const Site& site, int level) {
    // A building site shows the same materials at every level, and no crops or props of its type.
    if (site.building) {
        Pile(city, holder, site, kConstructionProps, Count(kConstructionProps));
        return;
    }
    if (site.type == "FARM") {
        // Level 1 gives one bed, 3 two, 5 three and 7 four, which is as many as there are spots.
        CropBeds(city, holder, site, (level - 1) / 2 + 1);
    }
    const auto own = kPropsByType.find(site.type);
    Pile(city, holder, site, own != kPropsByType.end() ? own->second : kCommonProps,
         Clamp(level - 1, 0, kMostProps));
}

using Map = AssetTable::Map;

// ---- The model itself

constexpr Color kConstructionTint{0.72f, 0.66f, 0.56f};
constexpr float kFrameHeight = 0.32f;  ///< of a building under construction, against a finished one
constexpr int kAnnexLevel = 6;

// With `fromModules` set, Dress assembles the body with HouseKit from the site's tier and doesn't
// load `name`.
struct ModelChoice {
    std::string name;
    bool fromModules = false;
};

// A hall goes by its tier and falls back to stage 8 when a higher one has no kit. Other types go
// by their level. Only halls, houses and warehouses can be assembled from modules; for the rest a
// missing source makes Dress give up.
ModelChoice ChooseModel(const Map& row, const Site& site) {
    if (row.type == "HALL") {
        std::string name = fmt::format("{}_L{}", row.asset, site.tier);
        if (site.tier > 8 && !KitLibrary::HasKit(name)) {
            name = fmt::format("{}_L8", row.asset);
        }
        return {name, !KitLibrary::Src(name, false)};
    }
    const std::string name = KitLibrary::StagedAsset(row.asset, site.level);
    if (row.type == "HOUSE") {
        return {name, row.asset == AssetTable::kKitHouse || !KitLibrary::HasKit(name)};
    }
    return {name, row.type == "WAREHOUSE" && !KitLibrary::Src(name, false)};
}

// A name such as W_FORGE_L4 already shows its growth and gets no annex, while W_FORGE_L1 still
// counts as unstaged.
bool WantsAnnex(const Map& row, const ModelChoice& model, int level) {
    const bool staged =
        Strings::Contains(model.name, "_L") && model.name != fmt::format("{}_L1", row.asset);
    return level >= kAnnexLevel && !model.fromModules && !staged && row.type != "WATCHTOWER" &&
           row.type != "HALL";
}

/// A smaller copy beside it, so that a building without higher stages still grows.
void AddAnnex(Handle<Node> body, const std::string& name, int level) {
    // Measured before the annex is added, or the annex would count towards the width it is placed
    // by.
    const Bounds box = LocalBounds(body);
    const float scale = level < 8 ? 0.42f : 0.55f;
    const Handle<Node> annex = KitLibrary::Module(name, body);
    annex->SetLocalScale(scale);
    // At scale 0.42 its origin lies 0.59 of the body's width from the middle, a little outside the
    // wall at 0.5, so a model centred on its origin cuts into the wall and leaves no gap.
    annex->SetLocalPosition({box.center.x + box.Size().x * (0.5f + 0.22f * scale), 0,
                             box.center.z + 0.6f * box.extents.z});
}

/// As high as the finished building, round what stands of it.
void AddScaffold(Handle<Node> root, const Bounds& finished) {
    constexpr Vec3 kRoom{1.06f, 1, 1.06f};
    const Handle<Node> scaffold = KitLibrary::Module("P_SCAFFOLD", root);
    if (scaffold) {
        const Vec3 foot = finished.center - kUp * finished.extents.y;
        const Vec3 size = finished.Size() * kRoom;
        // Each axis is scaled on its own, so the scaffold stretches to the building's proportions.
        scaffold->SetLocalPose(foot, Quat(), size / LocalBounds(scaffold).Size());
    }
}

void FitBody(Handle<Node> body, FitPlan fit, const Site& site, std::string_view name) {
    if (site.asset == "W_TRAIQUAN" && AmbientLifeOn()) {
        fit.fill *= 1.2f;
    }
    if (name == "W_ARCHER_L6") {
        fit.maxHeight *= 1.25f;
    }
    KitLibrary::Fit(body, fit);
    if (site.building) {
        // Has to be read after the fit and before the squash below, or the scaffold would be only
        // as high as the frame. The parent holds nothing but the body at this point, as props come
        // later.
        const Bounds finished = LocalBounds(body->Parent());
        body->SetLocalScale(body->LocalScale() * Vec3(1, kFrameHeight, 1));
        AddScaffold(body->Parent(), finished);
    }
}

}  // namespace

// The fill rises from 0.86 of the row's own to the whole of it as growth goes from 0 to 1, so a
// row at 1.25 starts from 1.075. Each door side adds a quarter turn.
FitPlan SiteFit(const City& city, const Map& row, const Site& site, int level) {
    const float growth = AssetTable::LevelT(level);
    return {.foot = site.foot,
            .metresPerCell = city.MPC,
            .fill = row.fill * Lerp(0.86f, 1, growth),
            .yaw = row.frontYaw + AssetTable::AssetYaw(row.asset) + 90.0f * site.doorSide,
            .maxHeight = row.type == "WATCHTOWER" ? Lerp(2.6f, 3.4f, growth) : 0};
}

Handle<Node> ZARN_W3DCity::Dress(const City& city, const Map& row, const Site& site) {
    // Tiers 4 and 8 also count as levels, so a site of tier 8 is dressed as level 8 even if its
    // own level is lower. Other tiers have no say, and the result is at least 1.
    const int level = std::max(site.level, site.tier == 4 || site.tier == 8 ? site.tier : 1);
    const ModelChoice model = ChooseModel(row, site);
    // Checked before any node is made, so that giving up leaves nothing behind in the scene.
    if (!model.fromModules && !KitLibrary::Src(model.name, false)) {
        return {};
    }

    const auto root = AddWorldNode(fmt::format("~W3D_{}_LV{}", row.type, level), city.cityRoot);
    const auto body = AddWorldNode("body", root);
    if (model.fromModules) {
        KitLibrary::HouseKit(body, site.tier);
    } else {
        KitLibrary::Module(model.name, body);
    }
    if (WantsAnnex(row, model, level)) {
        AddAnnex(body, model.name, level);
    }
    FitBody(body, SiteFit(city, row, site, level), site, model.name);

    // A model of its own stage shows its level without props or tint.
    const bool showsLevel =
        row.type != "HALL" && model.name.starts_with(fmt::format("{}_L", row.asset));
    if (!showsLevel) {
        Decorate(city, root, site, level);
    }
    const Color tint = showsLevel ? kWhite : AssetTable::LevelTint(level);
    KitLibrary::ApplyTint(root, site.building ? kConstructionTint : tint);
    return root;
}

}  // namespace Orvessa::Keepwright
