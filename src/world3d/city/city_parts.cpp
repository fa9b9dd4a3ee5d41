/*
 * Creates the city's nodes, meshes and materials, and fits models to their footprints. Levels of
 * detail are told apart by the ends of node names: AddCityModel removes the engine's own groups,
 * and measuring skips the coarse levels. Fit turns the holder, measures it with LocalBounds, then
 * scales and places it, so whatever it should hold must be attached beforehand. Colour is changed
 * in two ways: SetEveryMaterial replaces the materials, while ApplyTint leaves them and writes
 * overrides on the renderers.
 */
#include "world3d/city/city_parts.hpp"

#include "engine/render/lod_group.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {
namespace {

Ref<Material> TexturedMaterial(std::string_view shader, std::string name, std::string_view path) {
    auto material = std::make_shared<Material>(ZARN_Res::Load<Shader>(shader), std::move(name));
    if (Ref<Texture> texture = path.empty() ? nullptr : ZARN_Res::Load<Texture>(path)) {
        material->SetMainTexture(std::move(texture));
    }
    return material;
}

void Enclose(std::optional<Bounds>& box, const Bounds& part) {
    // The box starts as the first part rather than as a default box, which would count as a part
    // of its own and stretch the result.
    box = box.value_or(part);
    box->Encapsulate(part);
}

}  // namespace

Ref<Material> LitMaterial(std::string name, std::string_view texture, Color tint) {
    auto material = TexturedMaterial("ZARN_World3D/ZARN_W3DLit", std::move(name), texture);
    material->SetColor("_Tint", tint);
    return material;
}

Ref<Material> FoliageMaterial(std::string name, std::string_view texture, Color color,
                              std::optional<float> cutoff) {
    auto material = TexturedMaterial("ZARN_World3D/ZARN_W3DFoliage", std::move(name), texture);
    material->SetMainColor(color);
    // Without a cutoff the shader's own default stays in force.
    if (cutoff) {
        material->SetFloat("_Cutoff", *cutoff);
    }
    return material;
}

Ref<Material> PlainMaterial(Color color) {
    auto material = std::make_shared<Material>(Shader::Unlit());
    material->SetMainColor(color);
    return material;
}

Handle<Node> AddCityNode(std::string name, Handle<Node> parent) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLayer(KitLibrary::Layer);
    return node;
}

Handle<Node> AddCityMesh(std::string name, Handle<Node> parent, Ref<Mesh> mesh,
                         Ref<Material> material) {
    return AddCityNode(std::move(name), parent)
        ->Add<MeshRenderer>(std::move(mesh), std::move(material));
}

Handle<Node> AddCityModel(const Model& model, std::string name, Handle<Node> parent) {
    const Handle<Node> copy = model.Instantiate(parent);
    copy->SetName(std::move(name));
    copy->SetLayerOfTree(KitLibrary::Layer);
    // There may be several groups in the tree. They must go at once: one merely queued for
    // destruction would be found again, and the loop would not end.
    while (const Handle<LodGroup> group = copy->GetInTree<LodGroup>(Inactive::Include)) {
        group->DestroyNow();
    }
    return copy;
}

void Remove(Handle<Node> node) {
    if (node) {
        node->SetActive(false);
        node->Destroy();
    }
}

void AddBlade(MeshData& mesh, Vec3 foot, Vec3 half, float height) {
    // Taken before the corners are added, so the quad's indices point at its own four vertices in
    // a mesh that already holds others.
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (const Vec2 uv : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
        // Maps u from 0..1 to -1..1 across `half`, and v to the height: (0, 0) is `foot - half` on
        // the ground, and (1, 1) is `foot + half` raised by the full height.
        mesh.positions.push_back(foot + half * (2 * uv.x - 1) + kUp * (height * uv.y));
        mesh.uvs.push_back(uv);
    }
    mesh.AddQuad(first, first + 3, first + 2, first + 1);
}

void SetEveryMaterial(Handle<Node> root, const Ref<Material>& material) {
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>(Inactive::Include)) {
        std::ranges::fill(renderer->materials, material);
    }
}

void ApplyTint(Handle<Node> root, Color tint, float burn) {
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>(Inactive::Include)) {
        const Ref<Material> material = renderer->GetMaterial();
        if (material && material->GetShader()->Name() == kLitShaderName) {
            // Overrides belong to the renderer, so other models that use the same material keep
            // their colour.
            renderer->Overrides().SetColor("_Tint", tint);
            renderer->Overrides().SetFloat("_Burn", burn);
        }
    }
}

bool IsLod(std::string_view name, int level) {
    return name.ends_with("LOD" + std::to_string(level));
}

bool IsCoarseLod(std::string_view name) {
    return name.ends_with("LOD1") || name.ends_with("LOD2");
}

Bounds LocalBounds(Handle<Node> root) {
    const Mat4 toLocal = InverseAffine(root->WorldMatrix());
    std::optional<Bounds> box;
    for (const Handle<MeshRenderer>& part : root->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        const Handle<Node> node = part->GetNode();
        if (part->mesh && !IsCoarseLod(node->Name())) {
            // Goes from the part's frame to the world and back into the root's, so the root's own
            // position, turn and scale cancel out.
            Enclose(box, part->mesh->LocalBounds().Transformed(toLocal * node->WorldMatrix()));
        }
    }
    return box.value_or(Bounds{});
}

// Gives no box when nothing is showing, so that a caller can tell this from a box of no size.
std::optional<Bounds> ShownBounds(Handle<Node> root) {
    std::optional<Bounds> box;
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>()) {
        Enclose(box, renderer->WorldBounds());
    }
    return box;
}

void Fit(Handle<Node> holder, const FitPlan& plan) {
    constexpr float kLeastSize = 0.01f;
    const Quat rotation = Yaw(plan.yaw);
    holder->SetLocalPose(Vec3(0.0f), rotation, Vec3(1.0f));
    const Bounds box = LocalBounds(holder);

    // A box of 4 by 2 metres turned by 90 degrees takes 2 by 4. The lower limit avoids dividing by
    // zero for a flat or empty model.
    const Vec3 turned = glm::max(glm::abs(rotation * box.Size()), kLeastSize);
    const Vec2 room = plan.foot.Area().Size() * plan.metresPerCell * plan.fill;
    // The tighter direction decides, which keeps the proportions: 2 by 4 metres in a room of 6 by
    // 6 gives min(3, 1.5) = 1.5. With a height of 3 that makes 4.5, so a limit of 3 would bring
    // the scale down to 1.
    float scale = std::min(room.x / turned.x, room.y / turned.z);
    if (plan.maxHeight > 0 && box.Size().y * scale > plan.maxHeight) {
        scale = plan.maxHeight / std::max(box.Size().y, kLeastSize);
    }

    // The model's middle need not be at the holder's origin, so its turned and scaled offset is
    // taken off. In height the lowest point goes to 0: a bottom at -0.5 with scale 2 lifts the
    // holder by 1.
    const Vec3 center = rotation * (box.center * scale);
    const Vec2 middle = plan.foot.Center() * plan.metresPerCell;
    holder->SetLocalPose({middle.x - center.x, -scale * box.Min().y, middle.y - center.z}, rotation,
                         Vec3(scale));
}

}  // namespace Orvessa::Keepwright
