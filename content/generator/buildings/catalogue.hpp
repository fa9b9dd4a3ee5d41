#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "content/generator/buildings/designs/designs.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// How one of the game's building kinds looks.
struct BuildingKind {
    std::string_view name;  ///< its enumerator's name
    int footprint = 3;      ///< cells a side, as drawn
    Design design = nullptr;
    std::string_view asset;  ///< the 3D kit's name for the design, if it has one
    std::array<int, kStageCount> firstLevels{1, 4, 8};
    bool yard = true;       ///< whether its sprite stands on trodden earth
    Design icon = nullptr;  ///< where the design alone would make a poor icon

    Mesh MeshAt(int stage) const;
    Mesh IconMesh() const;
};

std::span<const BuildingKind> BuildingKinds();

/// What a model of the 3D kit is, which sets its triangle budget.
enum class Role { Building, Module, Wall, Plant, Prop };

struct KitModel {
    std::string asset;  ///< its path below the kit's folder
    Role role = Role::Building;
    Mesh mesh;
};

/// Every model of the 3D kit.
std::vector<KitModel> KitModels();

}  // namespace Orvessa::Keepwright::Content::Models
