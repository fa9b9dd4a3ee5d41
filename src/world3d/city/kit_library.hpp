// Loads the models of the building kit, picks the best one there is for a level, and fits it to its
// site.
#pragma once

#include <optional>

#include "engine/render/assets/model.hpp"
#include "world3d/city/asset_table.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

/// How a model is to stand on its site.
struct FitPlan {
    CellRect foot;
    float metresPerCell = 1;
    float fill = 1;
    float yaw = 0;
    float maxHeight = 0;  ///< in metres; 0 for no limit
};

/// Models and materials are loaded once and shared. A missing model falls back along a fixed chain.
class KitLibrary : public AssetTable {
public:
    /// The layer of everything that the city makes.
    static inline int Layer = 30;

    /// Null for a missing model, which is warned of once, unless it was only a `probe`.
    static Ref<Model> Src(const std::string& asset, bool probe);
    static bool HasKit(const std::string& asset) { return Src(asset, true) != nullptr; }
    /// Like `HasKit`, but it takes the content catalog's word.
    static bool Exists(const std::string& asset);
    /// Asking for it now would wait for no download.
    static bool ModelLoaded(const std::string& asset);

    static Ref<Material> Mat(const std::string& key);
    static Ref<Material> KitMaterial(std::string_view asset) { return Mat(TexKey(asset)); }

    /// The asset's highest stage that is not above the level.
    static std::string StagedAsset(std::string_view asset, int level);
    static std::string WallAsset(int level);
    static std::string GateAsset(int level);
    /// The model that stands for a kind at a level, or "KIT:<tier>:<type>" for a house of modules.
    static std::optional<std::string> IconStage(Data::BuildingID id, int level);

    /// A new copy of the model in the kit's material. Empty when it is missing.
    static Handle<Node> Module(const std::string& asset, Handle<Node> parent);
    static Handle<Node> KitModule(const std::string& asset, Handle<Node> parent) {
        return Module(asset, parent);
    }
    static void HouseKit(Handle<Node> parent, int tier);
    /// A new node `prefix` + stage, with the kind's model in its child "body". Empty without one.
    static Handle<Node> StageModel(Data::BuildingID id, int level, std::string_view prefix,
                                   Handle<Node> parent);
    /// The kind's model facing front, neither fitted nor tinted. The caller destroys it.
    static Handle<Node> IconModel(Data::BuildingID id, int level, Handle<Node> parent);

    /// Turns and scales the holder, and stands what it holds on the middle of the footprint.
    static void Fit(Handle<Node> holder, const FitPlan& plan);
    /// On those renderers below the node that have the kit's shader. `burn` chars them, 0..1.
    static void ApplyTint(Handle<Node> root, Color tint, float burn = 0);

    /// For tests: the kit is to be taken as having this model, or none, under the name.
    static void Replace(const std::string& asset, Ref<Model> model);
};

}  // namespace Orvessa::Keepwright
