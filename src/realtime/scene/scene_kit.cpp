/*
 * Loads or makes the models, plants, planes and discs of a room's scene and hangs them below a
 * given root. A model is loaded, gets its materials and level of detail, and is then turned,
 * scaled to a height and placed. The order matters, because the scaling goes by what is shown.
 * Planes and glowing discs go through Prim instead, which takes their scale as given. The two glow
 * materials are shared, so a disc's colour is set on its renderer.
 */
#include "realtime/scene/scene_kit.hpp"

#include <algorithm>
#include <map>
#include <utility>

#include "core/strings.hpp"
#include "engine/math/rotation.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "realtime/scene/scene.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/plants.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

namespace MpKit {
namespace {

Handle<Node> AddModel(const std::string& path, Handle<Node> root) {
    const Ref<Model> model = ZARN_Res::Load<Model>(path);
    // Without a slash, rfind gives npos, and npos + 1 wraps round to 0, so the whole path becomes
    // the name.
    const std::string name = path.substr(path.rfind('/') + 1);
    return model ? AddWorldModel(*model, name, root) : Handle<Node>();
}

/// A forest has thousands of plants, and the renderer walks over what is switched off, too.
void DropHidden(Handle<Node> model) {
    // Inactive parts must be asked for, as they are the very ones sought.
    for (const Handle<MeshRenderer>& part : model->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        if (!part->GetNode()->ActiveSelf()) {
            part->GetNode()->DestroyNow();
        }
    }
}

/// Shared by all that have this texture. Null when there is none.
Ref<Material> SharedMaterial(const std::string& texture) {
    static std::map<std::string, Ref<Material>> materials;
    // A missing texture gets no entry in the map, so it is looked for again at the next call.
    if (texture.empty() || !ZARN_Res::Load<Texture>(texture)) {
        return nullptr;
    }
    Ref<Material>& material = materials[texture];
    material = material ? material : WorldMaterial(texture, texture);
    return material;
}

// The yaw is multiplied from the left, so it turns about the parent's upright axis and keeps a
// tilt that the model came with. The height is in metres of the room but is measured in the world:
// 3 m below a parent scaled by 0.5 must measure 1.5. The model needs a parent.
void Stand(Handle<Node> model, float height, float yaw, Vec3 at) {
    model->SetLocalRotation(YawTurn(yaw) * model->LocalRotation());
    FitHeight(model, height * model->Parent()->WorldScale().y);
    model->SetLocalPosition(at);
}

// A disc fades evenly from 1 in the middle to 0 at the edge. A ring has 0.18 in the middle, falls
// to 0.036 at 0.8, peaks at 0.968 at 0.9 and is back at 0 at the edge. Beyond 1 both give 0, which
// leaves the corners of the quad clear.
float AlphaOf(GlowShape shape, Vec2 point) {
    constexpr float kRimAt = 0.9f;
    constexpr float kRimWidth = 0.1f;
    const float distance = glm::length(point);
    const float inner = Clamp01(1.0f - distance);
    if (shape == GlowShape::Disc || distance > 1.0f) {
        return inner;
    }
    const float rim = Clamp01(1.0f - std::abs(distance - kRimAt) / kRimWidth);
    return 0.18f * inner + 0.95f * rim;
}

Ref<Material> MakeGlow(GlowShape shape) {
    const auto material =
        std::make_shared<Material>(ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd"));
    material->SetMainTexture(
        PaintAlpha({128, 128}, [shape](Vec2 point) { return AlphaOf(shape, point); }));
    return material;
}

}  // namespace

Handle<Node> Kit(Handle<Node> root, const Prop& prop) {
    const Handle<Node> model = AddModel(prop.path, root);
    if (model) {
        if (const Ref<Material> material = SharedMaterial(prop.texture)) {
            SetEveryMaterial(model, material);
        }
        HideCoarseLods(model);
        Stand(model, prop.height, prop.yaw, prop.at);
    }
    return model;
}

Handle<Node> BfKit(Handle<Node> root, const Prop& prop) {
    const Handle<Node> model = KitLibrary::KitModule(prop.path, root);
    if (model) {
        HideCoarseLods(model);
        Stand(model, prop.height, prop.yaw, prop.at);
    }
    return model;
}

Handle<Node> BfLife(Handle<Node> root, const Life& life) {
    const std::string simple = "ZARN_LIFE_LOD/" + life.asset;
    // The simple model is looked for only when it is both wanted and allowed. Where there is none,
    // the full one is used, with the same texture.
    const bool takesSimple = life.lod && TakesSimpleFigures() && ZARN_Res::Load<Model>(simple);
    return Kit(root, {.path = takesSimple ? simple : "ZARN_LIFE/" + life.asset,
                      .texture = life.texture,
                      .height = life.height,
                      .at = life.at,
                      .yaw = life.yaw});
}

Handle<Node> Tree(Handle<Node> root, const Plant& plant) {
    constexpr int kPlantDetail = 1;  // as in the town
    const Handle<Node> model = AddModel("ZARN_W3DKIT/VEG/" + std::string(plant.species), root);
    if (model) {
        for (const Handle<MeshRenderer>& part : KeepLod(model, kPlantDetail)) {
            std::ranges::transform(part->materials, part->materials.begin(), PlantMaterial);
        }
        // This must wait until the level of detail is chosen: what is switched off by now is
        // destroyed and cannot be shown later.
        DropHidden(model);
        Stand(model, plant.height, plant.yaw, plant.at);
    }
    return model;
}

float HeightOfTree(std::string_view species) {
    constexpr float kCommon = 5;
    // The first name found within the species counts: W_BAMBOO_A gives 4.2, while W_TREE_PINE_A
    // matches none and gets the common 5.
    constexpr std::pair<std::string_view, float> kHeights[] = {
        {"BAMBOO", 4.2f}, {"ARECA", 6.0f}, {"BANYAN", 5.6f}};
    const auto own = std::ranges::find_if(
        kHeights, [&](const auto& row) { return Strings::Contains(species, row.first); });
    return own != std::end(kHeights) ? own->second : kCommon;
}

Handle<Node> Prim(Handle<Node> root, const Shape& shape) {
    const Handle<Node> node = AddWorldMesh(shape.name, root, shape.mesh, shape.material);
    node->SetLocalPosition(shape.at);
    node->SetLocalScale(shape.scale);
    return node;
}

Handle<Node> Plane(Handle<Node> root, const Ground& ground) {
    const std::string name(ground.name);
    const Ref<Material> material = WorldMaterial(name, ground.texture);
    if (const Ref<Texture> picture = material->MainTexture()) {
        // A plane larger than its tile needs the picture more than once; without repeating, its
        // edge would be smeared over the rest.
        picture->sampling.wrap = TextureWrap::Repeat;
    }
    // A plane of 80 by 52 m with a tile of 5 m shows the picture 16 by 10.4 times.
    material->SetMainTextureTiling(ground.size / ground.tile);
    const Handle<Node> node = Prim(root, {.name = name,
                                          .mesh = Primitives::Quad(),
                                          .material = material,
                                          .at = {0.0f, ground.height, 0.0f},
                                          .scale = {ground.size, 1.0f}});
    // This turns the quad's own y to the room's z, so the second number of the size runs across
    // the room.
    node->SetLocalRotation(Euler(90, 0, 0));
    return node;
}

const Ref<Material>& Glow(GlowShape shape) {
    // Both materials are made at the first call, whichever is asked for, and last as long as the
    // program, so the returned reference stays valid.
    static const Ref<Material> disc = MakeGlow(GlowShape::Disc);
    static const Ref<Material> ring = MakeGlow(GlowShape::Ring);
    return shape == GlowShape::Disc ? disc : ring;
}

Handle<Node> GlowDisc(Handle<Node> root, const Disc& disc) {
    const Handle<Node> node = Prim(root, {.name = disc.name,
                                          .mesh = Primitives::Quad(),
                                          .material = Glow(disc.shape),
                                          .at = disc.at,
                                          .scale = {disc.width, disc.width, 1.0f}});
    node->SetLocalRotation(Euler(90, 0, 0));
    VColor(node, disc.color);
    return node;
}

void LayDisc(const MpScene& scene, Handle<Node> disc, Vec3 at, float radius) {
    constexpr float kClear = 0.06f;  // metres
    const Quat flat = Euler(90, 0, 0);
    // On flat ground only the position is set, so the disc must already lie flat, as GlowDisc
    // leaves it.
    if (!scene.groundY) {
        disc->SetLocalPosition(at + kUp * kClear);
        return;
    }
    const auto ground = [&](Vec2 aside) {
        return scene.groundY(at.x + aside.x * radius, at.z + aside.y * radius);
    };
    // How much the ground climbs over one radius along x and z. With 0.5 m for each metre along x
    // and a radius of 2 m, the ends differ by 2 m, and half of that is 1.
    const Vec2 rise =
        Vec2(ground({1, 0}) - ground({-1, 0}), ground({0, 1}) - ground({0, -1})) / 2.0f;
    float height = ground({0, 0});
    constexpr float kDiagonal = 0.7f;
    for (const Vec2 aside :
         {Vec2(1, 0), Vec2(0, 1), Vec2(kDiagonal), Vec2(kDiagonal, -kDiagonal)}) {
        for (const Vec2 end : {aside, -aside}) {
            // Takes the slope off the rim point and keeps the excess. On an even slope that is
            // just the height in the middle; a bump of 0.3 m at a diagonal point lifts the whole
            // disc by 0.3 m.
            height = std::max(height, ground(end) - glm::dot(rise, end));
        }
    }
    // The normal of the leaning plane, for the example above along (-1, 2, 0). The radius must be
    // above 0, or on level ground this would have no length.
    const Vec3 up = Normalized(Vec3(-rise.x, radius, -rise.y));
    disc->SetLocalPosition(at + kUp * (height + kClear));
    disc->SetLocalRotation(FromToRotation(kUp, up) * flat);
}

void VColor(Handle<Node> node, Color color) {
    for (const Handle<Renderer>& renderer : node->GetAllInTree<Renderer>(Inactive::Include)) {
        renderer->color = color;
    }
}

// A box 2 high that should be 3 high has its scale multiplied by 1.5 on all axes. With no bounds,
// or nearly flat ones, the scale stays as it is, which avoids dividing by almost 0.
void FitHeight(Handle<Node> node, float height) {
    constexpr float kFlat = 0.001f;
    const std::optional<Bounds> box = ShownBounds(node);
    if (box && box->Size().y > kFlat) {
        node->SetLocalScale(node->LocalScale() * (height / box->Size().y));
    }
}

}  // namespace MpKit

}  // namespace Orvessa::Keepwright
