#include "world3d/city/dressing.hpp"

#include <fmt/format.h>

#include "core/strings.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/yard_props.hpp"

namespace Orvessa::Keepwright {
namespace {

using Map = AssetTable::Map;

constexpr Color kConstructionTint{0.72f, 0.66f, 0.56f};
constexpr float kFrameHeight = 0.32f;  ///< of a building under construction, against a finished one
constexpr int kAnnexLevel = 6;

struct ModelChoice {
    std::string name;
    bool fromModules = false;
};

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

bool WantsAnnex(const Map& row, const ModelChoice& model, int level) {
    const bool staged =
        Strings::Contains(model.name, "_L") && model.name != fmt::format("{}_L1", row.asset);
    return level >= kAnnexLevel && !model.fromModules && !staged && row.type != "WATCHTOWER" &&
           row.type != "HALL";
}

/// A smaller copy beside it, so that a building without higher stages still grows.
void AddAnnex(Handle<Node> body, const std::string& name, int level) {
    const Bounds box = LocalBounds(body);
    const float scale = level < 8 ? 0.42f : 0.55f;
    const Handle<Node> annex = KitLibrary::Module(name, body);
    annex->SetLocalScale(scale);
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
    Fit(body, fit);
    if (site.building) {
        const Bounds finished = LocalBounds(body->Parent());
        body->SetLocalScale(body->LocalScale() * Vec3(1, kFrameHeight, 1));
        AddScaffold(body->Parent(), finished);
    }
}

}  // namespace

FitPlan SiteFit(const City& city, const Map& row, const Site& site, int level) {
    const float growth = AssetTable::LevelT(level);
    return {.foot = site.foot,
            .metresPerCell = city.MPC,
            .fill = row.fill * Lerp(0.86f, 1, growth),
            .yaw = row.frontYaw + AssetTable::AssetYaw(row.asset) + 90.0f * site.doorSide,
            .maxHeight = row.type == "WATCHTOWER" ? Lerp(2.6f, 3.4f, growth) : 0};
}

Handle<Node> Dress(const City& city, const Map& row, const Site& site) {
    const int level = std::max(site.level, site.tier == 4 || site.tier == 8 ? site.tier : 1);
    const ModelChoice model = ChooseModel(row, site);
    if (!model.fromModules && !KitLibrary::Src(model.name, false)) {
        return {};
    }

    const auto root = AddCityNode(fmt::format("~W3D_{}_LV{}", row.type, level), city.cityRoot);
    const auto body = AddCityNode("body", root);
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
    ApplyTint(root, site.building ? kConstructionTint : tint);
    return root;
}

}  // namespace Orvessa::Keepwright
