/*
 * Sets out props and crop beds around a building. `Decorate` picks a set by the site's state and
 * type and a number by its level; `Pile` then loads the models, scales them to a common height and
 * puts them where `PropPlace` says. Farms also get beds on free ground. Places, turns and seeds
 * derive from the site's footprint, door side and a running index, so decorating the same site
 * again gives the same yard.
 */
#include "world3d/city/yard_props.hpp"

#include "core/random.hpp"
#include "engine/render/primitives.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {
namespace {

using PropSet = std::vector<std::string>;

// Two laps of `PropPlace` hold eight. A third would put the front props at 1.06 of the half width,
// past the corner.
constexpr int kMostProps = 7;

const PropSet kConstructionProps = {"P_CRATE", "P_ROCKS", "P_CRATE"};
const PropSet kCommonProps = {"P_BASKET", "P_BARRELS", "P_BASKET"};
// The order counts: `Pile` takes from the front, so a low level shows only the first entries, and
// a short set starts over.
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
    // `out` and `flank` each run along one axis, so multiplying by `half` picks the footprint's
    // extent on that axis.
    const Vec2 out = OutDir(site.doorSide);
    const Vec2 flank = FlankOf(site) * (index % 2 == 0 ? 1.0f : -1.0f);
    const Vec2 half = site.foot.Area().Size() / 2.0f;
    const int lap = index / 4;
    const auto ring = static_cast<float>(lap);
    // Index 5 is in lap 1 on the left: it stands a quarter cell before the front, at 0.62 + 0.22 =
    // 0.84 of the half width. Index 6 goes to the right end wall at 0.4 - 0.5 = -0.1, just behind
    // the middle.
    if (index % 4 < 2) {
        return site.foot.Center() + out * (half + 0.25f) + flank * half * (0.62f + 0.22f * ring);
    }
    return site.foot.Center() + flank * (half + 0.3f) + out * half * (0.4f - 0.5f * ring);
}

void Pile(const City& city, Handle<Node> holder, const Site& site, const PropSet& set, int count) {
    for (int i = 0; i < count; ++i) {
        // The set must not be empty, or this divides by zero.
        const std::string& asset = set[i % set.size()];
        if (const Handle<Node> prop = KitLibrary::Module(asset, holder)) {
            const Bounds box = LocalBounds(prop);
            // Barrels modelled 1.4 tall get 0.5. The floor of 0.05 limits the scale of a nearly
            // flat model.
            const float scale = PropHeight(asset) / std::max(box.Size().y, 0.05f);
            // Lifts or lowers the scaled box so that its underside meets the ground: a bottom at
            // -0.5 with scale 0.5 raises the prop by 0.25.
            prop->SetLocalPose(city.PointOf(PropPlace(site, i)) - kUp * (scale * box.Min().y),
                               Yaw((31 * site.foot.xMin + 73 * i) % 360), Vec3(scale));
        }
    }
}

/// Three rows of seven plants, each of two crossed blades.
Ref<Mesh> CropMesh(const City& city, Random random) {
    constexpr Color kRootShade{0.75f, 0.72f, 0.60f};
    MeshData crop;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 7; ++column) {
            // Spread evenly about zero, 1.5 by 0.8 cells, which leaves a margin on the soil of 1.8
            // by 1.3.
            const Vec3 foot = city.PointOf({column * 0.25f - 0.75f, row * 0.4f - 0.4f});
            const float height = random.Range(0.32f, 0.44f);
            for (const float angle : {0.0f, 90.0f}) {
                AddBlade(crop, foot, Yaw(angle + 30 * random.Value()) * kRight * 0.11f, height);
                // One colour for each vertex of the blade just added, in the same order, so the
                // two arrays stay parallel.
                crop.colors.insert(crop.colors.end(), {kRootShade, kRootShade, kWhite, kWhite});
            }
        }
    }
    crop.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(crop), "crop");
}

void AddCropBed(const City& city, Handle<Node> holder, Vec2 center, int seed) {
    static const Ref<Material> _soilMat =
        LitMaterial("W3D_SOIL", "ZARN_World3D/w3d_aerial_mud_1", {0.62f, 0.50f, 0.38f});
    static const Ref<Material> _cropMat =
        FoliageMaterial("W3D_CROP", "ZARN_W3DKIT/VEG/GRASS_DETAIL", {1.15f, 0.92f, 0.45f}, 0.35f);

    const Handle<Node> bed = AddCityNode("crop_bed", holder);
    bed->SetLocalPosition(city.PointOf(center));
    // Laid flat, and raised a little so that it does not flicker against the ground.
    AddCityMesh("soil", bed, Primitives::Quad(), _soilMat)
        ->SetLocalPose(kUp * 0.012f, Euler(90, 0, 0), {1.8f * city.MPC, 1.3f * city.MPC, 1});
    AddCityMesh("crop", bed, CropMesh(city, Random(seed)), _cropMat);
}

/// Beside and behind the farm, where there is room.
void CropBeds(const City& city, Handle<Node> holder, const Site& site, int beds) {
    // Along x whatever way the door faces, because a bed is not turned and its long side lies
    // along x.
    constexpr Vec2 kHalfBed{0.8f, 0};
    const Vec2 out = OutDir(site.doorSide);
    const Vec2 center = site.foot.Center();
    const Vec2 reach = site.foot.Area().Size() / 2.0f + 1.3f;
    const Vec2 aside = FlankOf(site) * reach.x;
    const auto isFree = [&](Vec2 point) { return !city.grid.IsBlocked(CellAt(point)); };

    int placed = 0;
    for (const Vec2 spot :
         {center + aside, center - aside, center - out * reach.y, center + aside - out * 2.2f}) {
        // A blocked spot is passed over without using up a bed, so the next one in the list gets
        // its chance. With too little room there are fewer beds.
        if (placed < beds && isFree(spot) && isFree(spot + kHalfBed) && isFree(spot - kHalfBed)) {
            AddCropBed(city, holder, spot, site.foot.xMin * 97 + site.foot.yMin * 13 + placed);
            ++placed;
        }
    }
}

}  // namespace

void Decorate(const City& city, Handle<Node> holder, const Site& site, int level) {
    if (site.building) {
        Pile(city, holder, site, kConstructionProps, Count(kConstructionProps));
        return;
    }
    if (site.type == "FARM") {
        // One bed at level 1, two at 3, three at 5 and four at 7; there are no more than four
        // spots.
        CropBeds(city, holder, site, (level - 1) / 2 + 1);
    }
    const auto own = kPropsByType.find(site.type);
    // None at level 1, three at level 4, and seven from level 8 on.
    Pile(city, holder, site, own != kPropsByType.end() ? own->second : kCommonProps,
         Clamp(level - 1, 0, kMostProps));
}

}  // namespace Orvessa::Keepwright
