/*
 * Builds single plants, tufts and rocks under a parent node, with height and turn taken from a
 * seed by remainders, so nothing random is drawn. PlainSpecies or LifeSpecies yields a species
 * name, which goes into a Plant; SpawnVeg then loads that model, keeps one level of detail, swaps
 * in shared materials, scales it and sets it on its cell. GrassGo and RockGo leave the position to
 * the caller. Materials held in function statics are made on first use and shared from then on.
 */
#include "world3d/city/plants.hpp"

#include "core/strings.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Floor for a measured size before it divides, so a flat model does not get an endless scale.
constexpr float kLeastSize = 0.05f;

/// In metres, by a word of the species' name.
constexpr std::pair<std::string_view, float> kTreeHeights[] = {
    {"BAMBOO", 2.2f}, {"ARECA", 3.3f}, {"BANANA", 1.7f}, {"BANYAN", 2.9f}, {"BANG", 2.8f}};
constexpr float kCommonTreeHeight = 2.6f;

// A tree varies from 0.88 to 1.12 of its listed height, a bush or reed from 0.8 to 1.12. A willow
// is not in the table, so with seed 3 it gets 2.6 * (0.88 + 0.12) = 2.6.
float HeightOf(const Plant& plant) {
    if (!plant.tree) {
        const float height = Strings::Contains(plant.species, "REED") ? 0.8f : 0.7f;
        return height * (0.8f + 0.08f * (plant.seed % 5));
    }
    const auto own = std::ranges::find_if(
        kTreeHeights, [&](const auto& row) { return Strings::Contains(plant.species, row.first); });
    const float height = own != std::end(kTreeHeights) ? own->second : kCommonTreeHeight;
    return height * (0.88f + 0.04f * (plant.seed % 7));
}

/// In the units of its parent.
Vec3 SizeOf(Handle<Node> model) {
    // Without bounds the size counts as 1 each way, so the wanted height itself becomes the scale
    // factor.
    const std::optional<Bounds> box = ShownBounds(model);
    return box ? box->Size() / glm::max(model->Parent()->WorldScale(), 0.0001f) : Vec3(1.0f);
}

// Multiplies what the model already has, so its own proportions survive; a second call would scale
// and turn it again.
void ScaleAndTurn(Handle<Node> model, float factor, std::uint32_t seed) {
    model->SetLocalScale(model->LocalScale() * factor);
    model->SetLocalRotation(YawTurn(seed % 360) * model->LocalRotation());
}

Ref<Mesh> GrassClump() {
    MeshData clump;
    for (const float angle : {0.0f, 60.0f, 120.0f}) {
        AddBlade(clump, Vec3(0.0f), YawTurn(-angle) * kRight * 0.5f, 1);
    }
    // Upward normals light the blades like level ground. This follows the loop because it needs
    // the final number of positions.
    clump.normals.assign(clump.positions.size(), kUp);
    return std::make_shared<Mesh>(std::move(clump), "w3d_grass_clump");
}

/// Whole plants are left out where they would hide a crowd.
Ref<Material> GivingWay(Ref<Material> material) {
    material->SetFloat("_GivesWay", 1);
    return material;
}

}  // namespace

std::vector<Handle<MeshRenderer>> KeepLod(Handle<Node> model, int lod) {
    auto parts = model->GetAllInTree<MeshRenderer>(Inactive::Include);
    // Without the wanted level, the model falls back to level 0 and to parts whose names carry no
    // LOD mark.
    const bool hasLevel =
        std::ranges::any_of(parts, [lod](Handle<Node> part) { return IsLod(part->Name(), lod); });
    // The test also switches each part on or off. Inactive parts were collected too, so a later
    // call can bring back a level that an earlier one hid.
    std::erase_if(parts, [&](Handle<Node> part) {
        const std::string& name = part->Name();
        part->SetActive(hasLevel ? IsLod(name, lod)
                                 : IsLod(name, 0) || !Strings::Contains(name, "LOD"));
        return !part->ActiveSelf();
    });
    return parts;
}

const Ref<Material>& PlantMaterial(const Ref<Material>& own) {
    static const Ref<Material> _leaf = GivingWay(
        FoliageMaterial("W3D_LEAF", "ZARN_W3DKIT/VEG/FOLIAGE_ATLAS", {0.82f, 0.88f, 0.74f}));
    static const Ref<Material> _leaf2 = GivingWay(
        FoliageMaterial("W3D_LEAF2", "ZARN_W3DKIT/VEG/FOLIAGE_ATLAS_2", {0.90f, 0.93f, 0.86f}));
    static const Ref<Material> _vbark =
        GivingWay(WorldMaterial("W3D_BARK", "ZARN_W3DKIT/VEG/BARK"));
    static const Ref<Material> _bamboo =
        GivingWay(WorldMaterial("W3D_BAMBOO", "", {0.47f, 0.52f, 0.25f}));

    const auto named = [&](std::string_view word) {
        return own && Strings::Contains(own->Name(), word);
    };
    // Bark is asked first, so a name with both words gets bark. A null material, or a name with
    // none of the words, ends as _leaf.
    if (named("BARK")) {
        return _vbark;
    }
    if (named("BAMBOO")) {
        return _bamboo;
    }
    return named("FOLIAGE2") ? _leaf2 : _leaf;
}

std::string_view PlainSpecies(bool tree, int zone, std::uint32_t seed) {
    if (!tree) {
        return BUSH[seed % 2];
    }
    if (zone <= 4) {
        return Pine(seed);
    }
    return zone <= 6 ? kWillow : kBamboo;
}

std::string_view LifeSpecies(bool tree, int zone, std::uint32_t seed) {
    const bool odd = seed % 2 == 1;
    const bool third = seed % 3 == 0;
    if (!tree) {
        return zone >= 7 && !third ? "W_REED_A" : BUSH[seed % 2];
    }
    const std::string_view banana = odd ? "W_TREE_BANANA_B" : "W_TREE_BANANA_A";
    // The index is the zone. In zone 6, seed 9 divides by 3 and gives the banyan, while seed 4
    // gives banana A. In zone 9, the seeds that would pick the first pine give a banyan instead.
    const std::string_view byZone[] = {Pine(seed),
                                       Pine(seed),
                                       Pine(seed),
                                       kWillow,
                                       third ? Pine(seed) : kBamboo,
                                       odd ? "W_TREE_ARECA_B" : "W_TREE_ARECA_A",
                                       third ? "W_TREE_BANYAN_A" : banana,
                                       odd ? "W_TREE_BANG_A" : "W_TREE_FLAME_A",
                                       odd ? TREES[3] : "W_TREE_BANG_A",
                                       seed % 4 == 0 ? "W_TREE_BANYAN_A" : Pine(seed)};
    return byZone[Clamp(zone, 0, Count(byZone) - 1)];
}

Handle<Node> SpawnVeg(City& city, Handle<Node> parent, const Plant& plant) {
    const std::string species(plant.species);
    const Ref<Model> model = KitLibrary::Src("VEG/" + species, true);
    if (!model) {
        return {};
    }
    const Handle<Node> node = AddWorldModel(*model, species, parent);
    // Levels are cut down before SizeOf measures the model, and only the kept parts add to the
    // triangle count.
    for (const Handle<MeshRenderer>& part : KeepLod(node, plant.lod)) {
        std::ranges::transform(part->materials, part->materials.begin(), PlantMaterial);
        city.counts.StatVegTris += part->mesh ? part->mesh->TriangleCount() : 0;
    }
    // A model that measures 5.2 and should be 2.6 high gets the factor 0.5.
    ScaleAndTurn(node, HeightOf(plant) / std::max(SizeOf(node).y, kLeastSize), plant.seed);
    node->SetLocalPosition(city.PointOf(plant.cell));
    ++city.counts.StatVeg;
    city.VegGos.push_back(node);
    return node;
}

Handle<Node> GrassGo(Handle<Node> parent, bool flower, std::uint32_t seed) {
    constexpr std::string_view kTexture = "ZARN_W3DKIT/VEG/GRASS_DETAIL";
    constexpr float kCutoff = 0.38f;
    static const Ref<Mesh> _grassMesh = GrassClump();
    static const Ref<Material> _grassMat =
        FoliageMaterial("W3D_GRASS", kTexture, {0.72f, 0.86f, 0.50f}, kCutoff);
    static const Ref<Material> _flowerMat =
        FoliageMaterial("W3D_FLOWER", kTexture, {0.86f, 0.80f, 0.46f}, kCutoff);

    const Handle<Node> tuft = flower ? AddWorldMesh("W_FLOWER", parent, _grassMesh, _flowerMat)
                                     : AddWorldMesh("W_GRASS", parent, _grassMesh, _grassMat);
    tuft->SetLocalScale({1.4f, 1, 1.4f});
    // From 0.32 to 0.53. Dividing by the parent's scale keeps that height in the world, however
    // the parent is scaled.
    const float height = 0.32f + 0.035f * (seed % 7);
    ScaleAndTurn(tuft, height / std::max(parent->WorldScale().y, 0.0001f), seed);
    return tuft;
}

Handle<Node> RockGo(Handle<Node> parent, float size, std::uint32_t seed) {
    const Ref<Model> _rockSrc = KitLibrary::Src("P_ROCKS", true);
    if (!_rockSrc) {
        return {};
    }
    static const Ref<Material> _rockMat = WorldMaterial("W3D_ROCK", "ZARN_W3DKIT/P_ROCKS_01_0");
    const Handle<Node> rock = AddWorldModel(*_rockSrc, "W_ROCK", parent);
    SetEveryMaterial(rock, _rockMat);
    const Vec3 measured = SizeOf(rock);
    // From 0.8 to 1.2 times the size, set against the wider horizontal side: size 1 with seed 4
    // wants 1.2, so a rock 3 wide gets the factor 0.4.
    const float width = size * (0.8f + 0.1f * (seed % 5));
    ScaleAndTurn(rock, width / std::max({measured.x, measured.z, kLeastSize}), seed);
    return rock;
}

}  // namespace Orvessa::Keepwright
