// Which model family stands for a kind of building, and what its level does to it.
#pragma once

#include <span>
#include <string>
#include <string_view>

#include "data/kinds.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

/// The rules of the building kit that need no file.
class AssetTable {
public:
    struct Map {
        Data::BuildingID id{};
        std::string_view type;
        std::string_view asset;
        float fill = 1;  ///< the share of the footprint that the model covers
        float frontYaw = 0;
    };

    /// No model: a house that is put together from modules.
    static constexpr std::string_view kKitHouse = "KIT_HOUSE";
    static constexpr int kTopLevel = 11;

    static constexpr Color TINT_LV1{0.8f, 0.78f, 0.74f};
    static constexpr Color TINT_LV4 = kWhite;
    static constexpr Color TINT_LV8{1.06f, 0.95f, 0.86f};

    static std::span<const Map> MAP();
    /// A kind without a row of its own gets a stand-by tower or house. Null for what stays flat.
    static const Map* Find(Data::BuildingID id);

    /// 1, 4, or 8 to 11.
    static int Tier(int level);
    static Color TierTint(int tier);
    /// From 0 at level 1 to 1 at level 8.
    static float LevelT(int level);
    static Color LevelTint(int level);

    /// The name that the asset's textures begin with.
    static std::string TexKey(std::string_view asset);
    /// In degrees; a launch option can turn each asset.
    static float AssetYaw(std::string_view asset);

    /// A wall or gate that has a model for each level, and so needs no tint.
    static bool IsTierKit(std::string_view asset);
    /// In metres.
    static float WallHeight(int level, std::string_view asset);
    /// The gate's fill factor.
    static float GateHeight(int level, std::string_view asset);
    static Color WallTint(int level);
};

}  // namespace Orvessa::Keepwright
