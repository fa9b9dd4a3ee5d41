#include "skills/toolkit/mesh_actor.hpp"

#include <map>

#include "core/log.hpp"
#include "engine/render/assets/model.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How a part is turned within its model.
Quat TurnOf(const Model& model, const ModelNode& part) {
    const Quat parent = part.parent ? TurnOf(model, model.nodes.at(*part.parent)) : Quat();
    return parent * part.rotation;
}

std::optional<MeshDef> FindMesh(const std::string& name) {
    for (const std::string& path :
         {fmt::format("ZARN_BENCH/{0}/{0}", name), fmt::format("ZARN_VK/{0}/{0}", name),
          fmt::format("ZARN_VFX3D/{}", name)}) {
        const Ref<Model> model = ZARN_Res::Load<Model>(path);
        if (!model) {
            continue;
        }
        const auto part =
            std::ranges::find_if(model->nodes, [](const ModelNode& node) { return !!node.mesh; });
        if (part != model->nodes.end()) {
            const Vec3 sides = part->mesh->LocalBounds().Size();
            return MeshDef{.mesh = part->mesh,
                           .tex = ZARN_Res::Load<Texture>(path + "_basecolor"),
                           .size = std::max({sides.x, sides.y, sides.z}),
                           .bas = TurnOf(*model, *part)};
        }
    }
    Log::Warning("[BENCH] thieu mesh {}", name);
    return std::nullopt;
}

/// Shared, so that equal actors are drawn together. Null without the shader.
Ref<Material> MaterialFor(const MeshDef& def, std::string_view shader) {
    static std::map<std::pair<const MeshDef*, std::string>, Ref<Material>> materials;
    Ref<Material>& material = materials[{&def, std::string(shader)}];
    if (!material) {
        if (const auto loaded = ZARN_Res::Load<Shader>("ZARN_World3D/" + std::string(shader))) {
            material = std::make_shared<Material>(loaded, "BENCH_" + def.mesh->Name());
            material->SetMainTexture(def.tex);
        }
    }
    return material;
}

}  // namespace

const MeshDef* MeshDef::LoadMesh(const std::string& name) {
    static std::map<std::string, std::optional<MeshDef>> mdefs;
    const auto [entry, isNew] = mdefs.try_emplace(name);
    if (isNew) {
        entry->second = FindMesh(name);
    }
    return entry->second ? &*entry->second : nullptr;
}

MA MakeMA(Seq& fx, const std::string& name, std::string_view shader) {
    const MeshDef* def = MeshDef::LoadMesh(name);
    return def != nullptr ? MakeMA(fx, *def, shader) : MA();
}

MA MakeMA(Seq& fx, const MeshDef& def, std::string_view shader) {
    if (!MaterialFor(def, shader)) {
        return {};
    }
    return MakeMA(fx.Own(Node::Create("~MA_" + def.mesh->Name())), def, shader);
}

MA MakeMA(Handle<Node> node, const MeshDef& def, std::string_view shader) {
    const Ref<Material> material = MaterialFor(def, shader);
    if (!material) {
        return {};
    }
    node->SetLayer(ZARN_World3D::FX_LAYER);
    node->SetActive(false);
    return {def, node->Add<MeshRenderer>(def.mesh, material)};
}

void MA::Place(const MeshPlace& place) const {
    constexpr float kNoSize = 1e-4f;
    if (!mr) {
        return;
    }
    const Handle<Node> node = mr->GetNode();
    node->SetActive(true);
    node->SetLocalPose(place.at, place.rot * d->bas,
                       place.squash * (place.size / std::max(d->size, kNoSize)));
    const Vec3 middle = TransformPoint(node->WorldMatrix(), d->mesh->LocalBounds().center);
    const Bounds box = mr->WorldBounds();
    const Vec3 anchor = place.feet ? Vec3(box.center.x, box.Min().y, box.center.z) : middle;
    node->SetPosition(place.at + place.at - anchor);
}

void MA::Hide() const {
    if (mr) {
        mr->GetNode()->SetActive(false);
    }
}

std::optional<Vec3> MA::Middle() const {
    if (!mr || !mr->IsActive()) {
        return std::nullopt;
    }
    return TransformPoint(mr->GetNode()->WorldMatrix(), d->mesh->LocalBounds().center);
}

void MA::Tint(Color color) const {
    if (mr) {
        mr->color = color;
    }
}

void MA::Fade(float alpha) const {
    if (mr) {
        mr->color.a = alpha;
    }
}

void MA::Set(PropertyId property, float value) const {
    if (mr) {
        mr->Overrides().SetFloat(property, value);
    }
}

void MA::Set(PropertyId property, Color value) const {
    if (mr) {
        mr->Overrides().SetColor(property, value);
    }
}

}  // namespace Orvessa::Keepwright::Skills
