// Single trees, bushes, tufts and rocks. The same seed gives the same one.
#pragma once

#include <cstdint>
#include <string_view>

#include "engine/render/mesh_renderer.hpp"
#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

inline constexpr std::string_view TREES[] = {"W_TREE_PINE_A", "W_TREE_PINE_B",   "W_TREE_PINE_C",
                                             "W_TREE_PINE_D", "W_TREE_WILLOW_A", "W_BAMBOO_A"};
inline constexpr std::string_view BUSH[] = {"W_SHRUB_A", "W_SHRUB_B"};
inline constexpr std::string_view kWillow = TREES[4];
inline constexpr std::string_view kBamboo = TREES[5];

inline std::string_view Pine(std::uint32_t seed) {
    return TREES[seed % 4];
}

/// What grows in a zone of the ground, 0 to 9: pines, willows and bamboo only.
std::string_view PlainSpecies(bool tree, int zone, std::uint32_t seed);
/// What grows there with ambient life: also palms, banyans, bananas and reeds.
std::string_view LifeSpecies(bool tree, int zone, std::uint32_t seed);

/// The shared material that takes the place of a plant model's own, by that one's name.
const Ref<Material>& PlantMaterial(const Ref<Material>& own);

/// Switches off every other level of detail, and gives what is left.
std::vector<Handle<MeshRenderer>> KeepLod(Handle<Node> model, int lod);

struct Plant {
    std::string_view species;
    bool tree = true;
    Vec2 cell{0.0f};
    std::uint32_t seed = 0;
    int lod = 0;
};

/// Counts it and lists it in `VegGos`. Empty when its model is missing.
Handle<Node> SpawnVeg(City& city, Handle<Node> parent, const Plant& plant);
Handle<Node> GrassGo(Handle<Node> parent, bool flower, std::uint32_t seed);
/// About `size` across. Empty when the model is missing.
Handle<Node> RockGo(Handle<Node> parent, float size, std::uint32_t seed);

}  // namespace Orvessa::Keepwright
