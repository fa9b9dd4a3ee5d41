/*
 * Turns a building kind and a level into a model in the scene. IconStage picks the name,
 * StageModel builds a root with a "body" child from one model or from house modules, and Fit
 * scales and places a holder on its footprint. Every model lookup goes through Src, whose cache
 * also remembers misses, and copies share the materials kept in mats. Names are chosen by what
 * exists, so adding a model to the kit can change what a level shows.
 */
#include "world3d/city/kit_library.hpp"

#include <algorithm>
#include <map>

#include "core/log.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gives the buildings' surfaces their relief.
constexpr OnWhenOne UsesNormalMaps{"-zarnw3dnormal", true};

// Must stay in falling order, because StagedAsset takes the first stage that fits.
constexpr int STAGES[] = {11, 10, 9, 8, 6, 5, 4, 3, 1};
constexpr std::string_view kDefences[] = {"W_ARCHER", "W_NOLON", "W_BANDA", "W_DONTHU"};
constexpr std::string_view kHouseStage = "KIT:";

/// The width of each bay of a house, in metres.
const std::map<std::string_view, float> HM_W = {
    {"END_L", 1.1454f}, {"WIN_L", 2.73f}, {"DOOR", 3.52f}, {"WIN_R", 2.7f}, {"END_R", 1.4956f}};

std::map<std::string, Ref<Model>> src;  ///< misses too
std::map<std::string, Ref<Material>> mats;

std::string KitPath(const std::string& name) {
    return "ZARN_W3DKIT/" + name;
}

/// The row grows toward -x.
void HouseRow(Handle<Node> parent, std::initializer_list<std::string_view> bays) {
    float offset = 0;
    for (const std::string_view bay : bays) {
        for (const std::string_view part : {"BASE", "WALL", "ROOF"}) {
            if (const auto module =
                    KitLibrary::Module(fmt::format("W_HM_{}_{}", bay, part), parent)) {
                module->SetLocalPosition({-offset, 0, 0});
            }
        }
        // The offset grows even when a bay's modules are missing, so the other bays keep their
        // places. END_L, DOOR and END_R stand at x = 0, -1.1454 and -4.6654.
        offset += HM_W.at(bay);
    }
}

struct Choice {
    bool applies = true;
    std::string asset;
};

// The order of the choices is their priority. One that does not apply is passed over before its
// model is looked up, and the last resort is returned without a check that it exists.
std::string FirstInKit(std::initializer_list<Choice> choices, const char* lastResort) {
    const auto found = std::ranges::find_if(choices, [](const Choice& choice) {
        return choice.applies && KitLibrary::HasKit(choice.asset);
    });
    return found != choices.end() ? found->asset : lastResort;
}

}  // namespace

Ref<Model> KitLibrary::Src(const std::string& asset, bool probe) {
    // The entry is made before the load, so a failed load leaves a null behind and the name is
    // neither loaded nor warned of again.
    const auto [entry, isNew] = src.try_emplace(asset);
    if (isNew) {
        entry->second = ZARN_Res::Load<Model>(KitPath(asset));
        if (!entry->second && !probe) {
            Log::Warning("[W3DCITY] thieu asset {}", asset);
        }
    }
    return entry->second;
}

void KitLibrary::Replace(const std::string& asset, Ref<Model> model) {
    src[asset] = std::move(model);
}

bool KitLibrary::Exists(const std::string& asset) {
    // The catalog counts only until the model has been asked for. After that the cached result
    // decides, so a load that failed overrules a catalog entry.
    const bool listed = !src.contains(asset) && ZARN_Res::InCatalog(KitPath(asset)) == true;
    return listed || HasKit(asset);
}

bool KitLibrary::ModelLoaded(const std::string& asset) {
    // A cached miss counts too, since Src answers it without a load.
    return src.contains(asset) || ZARN_Res::Loaded(KitPath(asset));
}

Ref<Material> KitLibrary::Mat(const std::string& key) {
    Ref<Material>& material = mats[key];
    if (!material) {
        material = WorldMaterial("W3D_" + key, KitPath(key + "_basecolor"));
        const Ref<Texture> normals = ZARN_Res::Load<Texture>(KitPath(key + "_normal"));
        if (normals && UsesNormalMaps()) {
            material->SetTexture("_BumpMap", Texture::ForSurface(normals));
            material->SetKeyword("_NORMALMAP", true);
        }
    }
    return material;
}

std::string KitLibrary::StagedAsset(std::string_view asset, int level) {
    // Level 7 begins with L6, because the stages 11 to 8 are above it and there is no 7. Level 0
    // is treated as 1.
    for (const int stage : STAGES) {
        const std::string name = fmt::format("{}_L{}", asset, stage);
        if (stage <= std::max(level, 1) && Exists(name)) {
            return name;
        }
    }
    const std::string base(asset);
    // Only the listed defences fall back to the common tower. Any other asset gets its plain name
    // back, whether or not it exists, so callers have to check.
    return std::ranges::count(kDefences, asset) > 0 && !Exists(base) ? "W_TOWER" : base;
}

std::string KitLibrary::WallAsset(int level) {
    level = Clamp(level, 1, kTopLevel);
    // Level 10 tries T10, T8, L8 and L4 before the palisade; level 3 tries only T3.
    return FirstInKit({{true, fmt::format("W_WALL_T{}", level)},
                       {level > 8, "W_WALL_T8"},
                       {level >= 8, "W_WALL_L8"},
                       {level >= 4, "W_WALL_L4"}},
                      "W_PALISADE");
}

std::string KitLibrary::GateAsset(int level) {
    level = Clamp(level, 1, kTopLevel);
    return FirstInKit({{true, fmt::format("W_GATE_T{}", level)},
                       {level > 8, "W_GATE_T8"},
                       {level >= 8, "W_GATE_L8"},
                       {level <= 3, "W_GATE_L1"}},
                      "W_GATE");
}

std::optional<std::string> KitLibrary::IconStage(Data::BuildingID id, int level) {
    const Map* row = Find(id);
    if (!row) {
        return std::nullopt;
    }
    if (row->type == "WALL") {
        const std::string name = WallAsset(level);
        // WallAsset may have ended at its unchecked last resort, so the name is tested before it
        // is promised.
        return Exists(name) ? std::optional(name) : std::nullopt;
    }

    const bool isHall = row->type == "HALL";
    // A hall does not search downward through the stages: it takes its tier's model or, above
    // level 8, the L8 one.
    std::string name =
        isHall ? fmt::format("{}_L{}", row->asset, Tier(level)) : StagedAsset(row->asset, level);
    if (isHall && level > 8 && !Exists(name)) {
        name = fmt::format("{}_L8", row->asset);
    }
    if (row->asset != kKitHouse && Exists(name)) {
        return name;
    }
    // Any known kind but a wall ends here when it has no model, so it still gets a house.
    return fmt::format("{}{}:{}", kHouseStage, Tier(level), row->type);
}

Handle<Node> KitLibrary::Module(const std::string& asset, Handle<Node> parent) {
    const Ref<Model> model = Src(asset, false);
    if (!model) {
        return {};
    }
    const Handle<Node> copy = AddWorldModel(*model, asset, parent);
    // Props keep the materials they came with; everything else gets the shared one of the kit.
    const bool isProp = asset.starts_with("P_");
    if (!isProp) {
        SetEveryMaterial(copy, KitMaterial(asset));
    }
    return copy;
}

void KitLibrary::HouseKit(Handle<Node> parent, int tier) {
    if (tier < 2) {
        HouseRow(parent, {"END_L", "DOOR", "END_R"});
        return;
    }
    HouseRow(parent, {"END_L", "WIN_L", "DOOR", "WIN_R", "END_R"});
    if (tier >= 8) {
        const Handle<Node> wing = AddWorldNode("wing", parent);
        HouseRow(wing, {"END_L", "WIN_L", "END_R"});
        // The five bays are 11.591 wide together, so -10.4 sets the wing near the far end of the
        // row.
        wing->SetLocalPose({-10.4f, 0, 2.2f}, YawTurn(90), Vec3(0.85f));
    }
}

Handle<Node> KitLibrary::StageModel(Data::BuildingID id, int level, std::string_view prefix,
                                    Handle<Node> parent) {
    const std::optional<std::string> stage = IconStage(id, level);
    const bool isHouse = stage && stage->starts_with(kHouseStage);
    // The name may rest on the catalog alone, so the model is loaded here, before any node is made
    // that would be left empty.
    if (!stage || (!isHouse && !Src(*stage, false))) {
        return {};
    }
    const Handle<Node> root = AddWorldNode(std::string(prefix) + *stage, parent);
    const Handle<Node> body = AddWorldNode("body", root);
    if (isHouse) {
        HouseKit(body, Tier(level));
    } else {
        Module(*stage, body);
    }
    return root;
}

Handle<Node> KitLibrary::IconModel(Data::BuildingID id, int level, Handle<Node> parent) {
    const Handle<Node> root = StageModel(id, level, "~ICON_", parent);
    if (root) {
        // A root exists only if IconStage found the row, so Find cannot return null here.
        const Map& row = *Find(id);
        root->Find("body")->SetLocalRotation(YawTurn(row.frontYaw + AssetYaw(row.asset)));
    }
    return root;
}

void KitLibrary::ApplyTint(Handle<Node> root, Color tint, float burn) {
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>(Inactive::Include)) {
        const Ref<Material> material = renderer->GetMaterial();
        if (material && material->GetShader()->Name() == kLitShaderName) {
            // The material is shared between buildings, so the tint goes into the renderer's own
            // overrides.
            renderer->Overrides().SetColor("_Tint", tint);
            renderer->Overrides().SetFloat("_Burn", burn);
        }
    }
}

void KitLibrary::Fit(Handle<Node> holder, const FitPlan& plan) {
    constexpr float kLeastSize = 0.01f;
    const Quat rotation = YawTurn(plan.yaw);
    // The pose is reset before measuring, so that an earlier fit does not affect this one.
    holder->SetLocalPose(Vec3(0.0f), rotation, Vec3(1.0f));
    const Bounds box = LocalBounds(holder);

    const Vec3 turned = glm::max(glm::abs(rotation * box.Size()), kLeastSize);
    const Vec2 room = plan.foot.Area().Size() * plan.metresPerCell * plan.fill;
    // The tighter side decides. For 6 by 6 metres of room and a turned size of 2 by 4, the scale
    // is min(3, 1.5) = 1.5. A model 3 high would then be 4.5, and a limit of 3 brings the scale
    // down to 1.
    float scale = std::min(room.x / turned.x, room.y / turned.z);
    if (plan.maxHeight > 0 && box.Size().y * scale > plan.maxHeight) {
        scale = plan.maxHeight / std::max(box.Size().y, kLeastSize);
    }

    const Vec3 center = rotation * (box.center * scale);
    const Vec2 middle = plan.foot.Center() * plan.metresPerCell;
    // The model's pivot need not be its middle: the turned and scaled centre is subtracted, and
    // the lowest point is raised or lowered to y = 0.
    holder->SetLocalPose({middle.x - center.x, -scale * box.Min().y, middle.y - center.z}, rotation,
                         Vec3(scale));
}

}  // namespace Orvessa::Keepwright
