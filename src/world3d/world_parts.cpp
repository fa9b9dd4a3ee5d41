/*
 * Builds the materials, nodes and meshes of the 3D world, and measures or hides parts of finished
 * models. The material makers share `TexturedMaterial`, and the node makers put what they create
 * on the world's layer, which is what the world's camera and sun select. The functions for levels
 * of detail go by node names alone, so models must keep their LOD suffixes.
 */
#include "world3d/world_parts.hpp"

#include "core/strings.hpp"
#include "engine/render/lod_group.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

Ref<Material> TexturedMaterial(std::string_view shader, std::string name, std::string_view path) {
    auto material = std::make_shared<Material>(ZARN_Res::Load<Shader>(shader), std::move(name));
    // An empty path skips the load, and a failed load leaves the material without a texture, so
    // the caller still gets a usable material.
    if (Ref<Texture> texture = path.empty() ? nullptr : ZARN_Res::Load<Texture>(path)) {
        material->SetMainTexture(Texture::ForSurface(std::move(texture)));
    }
    return material;
}

void Enclose(std::optional<Bounds>& box, const Bounds& part) {
    // The first part becomes the starting box. Starting from an empty box at the origin would
    // stretch a part at 4 to 6 into 0 to 6.
    box = box.value_or(part);
    box->Encapsulate(part);
}

}  // namespace

Ref<Material> WorldMaterial(std::string name, std::string_view texture, Color tint) {
    auto material = TexturedMaterial("ZARN_World3D/ZARN_W3DLit", std::move(name), texture);
    material->SetColor("_Tint", tint);
    return material;
}

Ref<Material> FoliageMaterial(std::string name, std::string_view texture, Color color,
                              std::optional<float> cutoff) {
    const Ref<Texture> picture = ZARN_Res::Load<Texture>(texture);
    // Read before `TexturedMaterial` hands the picture to `Texture::ForSurface`, so that the wrap
    // it was loaded with can be put back for a cutout.
    const TextureWrap wrap = picture ? picture->sampling.wrap : TextureWrap::Clamp;
    auto material = TexturedMaterial("ZARN_World3D/ZARN_W3DFoliage", std::move(name), texture);
    material->SetMainColor(color);
    if (cutoff) {
        material->SetFloat("_Cutoff", *cutoff);
        if (picture) {
            // Each tuft shows it whole: repeated, its foot would lie above its tips.
            picture->sampling.wrap = wrap;
        }
    }
    return material;
}

Ref<Material> PlainMaterial(Color color) {
    auto material = std::make_shared<Material>(Shader::Unlit());
    material->SetMainColor(color);
    return material;
}

Handle<Node> AddWorldNode(std::string name, Handle<Node> parent) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLayer(ZARN_World3D::LAYER);
    return node;
}

Handle<Node> AddWorldMesh(std::string name, Handle<Node> parent, Ref<Mesh> mesh,
                          Ref<Material> material) {
    return AddWorldNode(std::move(name), parent)
        ->Add<MeshRenderer>(std::move(mesh), std::move(material));
}

Handle<Node> AddWorldModel(const Model& model, std::string name, Handle<Node> parent) {
    const Handle<Node> copy = model.Instantiate(parent);
    copy->SetName(std::move(name));
    copy->SetLayerOfTree(ZARN_World3D::LAYER);
    // Each pass finds the first group left, also on inactive nodes. It must go at once: with a
    // destruction that waits for the end of the frame, the search would find the same group
    // forever.
    while (const Handle<LodGroup> group = copy->GetInTree<LodGroup>(Inactive::Include)) {
        group->DestroyNow();
    }
    return copy;
}

void HideAndDestroy(Handle<Node> node) {
    if (node) {
        node->SetActive(false);
        node->Destroy();
    }
}

Ref<Mesh> FlatQuad(const Rect& area, float height, std::string name) {
    MeshData quad{.uvs = {{0, 0}, {1, 0}, {1, 1}, {0, 1}}, .indices = {0, 2, 1, 0, 3, 2}};
    for (const Vec2 uv : quad.uvs) {
        const Vec2 corner = area.Min() + area.Size() * uv;
        quad.positions.emplace_back(corner.x, height, corner.y);
        quad.normals.push_back(kUp);
    }
    return std::make_shared<Mesh>(std::move(quad), std::move(name));
}

void AddBlade(MeshData& mesh, Vec3 foot, Vec3 half, float height) {
    // Indices start after what the mesh already holds, so many blades can share one mesh: with 8
    // positions there, the new quad uses 8, 11, 10 and 9.
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (const Vec2 uv : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
        // Maps a `uv.x` of 0 and 1 to -1 and +1 times `half`, which puts `foot` at the middle of
        // the lower edge.
        mesh.positions.push_back(foot + half * (2 * uv.x - 1) + kUp * (height * uv.y));
        mesh.uvs.push_back(uv);
    }
    mesh.AddQuad(first, first + 3, first + 2, first + 1);
}

void SetEveryMaterial(Handle<Node> root, const Ref<Material>& material) {
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>(Inactive::Include)) {
        // Fills the slots that exist without changing their number, so a renderer with several
        // materials keeps all its slots.
        std::ranges::fill(renderer->materials, material);
    }
}

bool IsLod(std::string_view name, int level) {
    return name.ends_with("LOD" + std::to_string(level));
}

bool IsCoarseLod(std::string_view name) {
    return name.ends_with("LOD1") || name.ends_with("LOD2");
}

void HideCoarseLods(Handle<Node> model) {
    for (const Handle<Renderer>& part : model->GetAllInTree<Renderer>(Inactive::Include)) {
        // Looks anywhere in the name, so a part called "Roof_LOD1 (2)" is hidden too.
        if (Strings::ContainsAny(part->GetNode()->Name(), {"LOD1", "LOD2", "LOD3"})) {
            part->GetNode()->SetActive(false);
        }
    }
}

Bounds LocalBounds(Handle<Node> root) {
    const Mat4 toLocal = InverseAffine(root->WorldMatrix());
    std::optional<Bounds> box;
    for (const Handle<MeshRenderer>& part : root->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        const Handle<Node> node = part->GetNode();
        if (part->mesh && !IsCoarseLod(node->Name())) {
            // Goes from the mesh to the world and then into the root's frame: with the root at x
            // 100 and a part at 103, a mesh from -1 to 1 gives 2 to 4.
            Enclose(box, part->mesh->LocalBounds().Transformed(toLocal * node->WorldMatrix()));
        }
    }
    // A model without such meshes gives a default box, where `ShownBounds` gives nothing.
    return box.value_or(Bounds{});
}

std::optional<Bounds> ShownBounds(Handle<Node> root) {
    std::optional<Bounds> box;
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>()) {
        Enclose(box, renderer->WorldBounds());
    }
    return box;
}

}  // namespace Orvessa::Keepwright
