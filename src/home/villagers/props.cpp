/*
 * Builds small things from coloured primitives and hangs them, or loaded models, below the nodes
 * of a figure. Joined bakes each part's place, turn, size and colour into one mesh, so a thing of
 * many colours needs just one material. AddProp and LifeModel both move what they create to
 * CHAR_LAYER.
 */
#include "home/villagers/props.hpp"

#include <map>

#include "engine/render/model.hpp"
#include "services/resources/res.hpp"
#include "sprites/look.hpp"

namespace Orvessa::Keepwright {
namespace {

void AddPart(MeshData& mesh, const Prim& part) {
    const MeshData& shape = part.shape()->Data();
    const Quat turn = Euler(part.turn);
    // Each shape counts its indices from 0, so they are shifted past the vertices already there:
    // after 24 of them, index 0 becomes 24.
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (std::size_t i = 0; i < shape.positions.size(); ++i) {
        mesh.positions.push_back(part.at + turn * (shape.positions[i] * part.size));
        // Normals are divided by the size, not multiplied, to stay upright on a stretched surface.
        // So no part may have a size of 0 on an axis.
        mesh.normals.push_back(turn * Normalized(shape.normals[i] / part.size));
        mesh.uvs.push_back(shape.uvs[i]);
        mesh.colors.push_back(part.color);
    }
    for (const std::uint32_t index : shape.indices) {
        mesh.indices.push_back(first + index);
    }
}

}  // namespace

Ref<Mesh> Joined(std::string name, std::span<const Prim> parts) {
    MeshData mesh;
    for (const Prim& part : parts) {
        AddPart(mesh, part);
    }
    return std::make_shared<Mesh>(std::move(mesh), std::move(name));
}

Ref<Material> PropMaterial(Color tint) {
    static std::map<std::array<float, 3>, Ref<Material>> materials;
    // The key leaves out alpha. A material stays in the map and is shared, so a change to it shows
    // on everything in that colour.
    Ref<Material>& material = materials[{tint.r, tint.g, tint.b}];
    if (!material) {
        material = std::make_shared<Material>(ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DLit"),
                                              "LIFE_PROP");
        material->SetColor("_Tint", tint);
    }
    return material;
}

Handle<Node> AddProp(std::string name, Handle<Node> parent, float metre, Ref<Mesh> mesh,
                     Ref<Material> material) {
    constexpr float kLeastScale = 0.001f;
    const Handle<Node> prop = Node::Create(std::move(name), parent);
    prop->SetLayer(ZARN_Look::CHAR_LAYER);
    // Undoes the parent's scale, read from x alone: below a bone scaled by 0.5, a `metre` of 1
    // gives a local scale of 2. The lower bound keeps the division away from 0.
    prop->SetLocalScale(metre / std::max(parent->WorldScale().x, kLeastScale));
    prop->Add<MeshRenderer>(std::move(mesh), std::move(material));
    return prop;
}

Handle<Node> LifeModel(std::string_view name, Handle<Node> parent) {
    const Ref<Model> model = ZARN_Res::Load<Model>("ZARN_LIFE/" + std::string(name));
    if (!model || !parent) {
        return {};
    }
    const Handle<Node> copy = model->Instantiate(parent);
    copy->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    return copy;
}

}  // namespace Orvessa::Keepwright
