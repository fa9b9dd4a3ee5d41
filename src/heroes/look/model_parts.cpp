/*
 * Finds the skinned and rigid meshes of a model, measures them, and loads or builds the materials
 * they wear. SurfaceMaterial leaves out normal and metal maps that are null, so NativeBodyMaterial
 * can hand it the results of its loads without checks. The glow is set on the renderers and not in
 * the materials, which several models may share.
 */
#include "heroes/look/model_parts.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

std::vector<std::pair<std::string, std::string>> Assignments(std::span<const std::string> entries) {
    std::vector<std::pair<std::string, std::string>> pairs;
    for (const std::string& entry : entries) {
        const std::vector<std::string> sides = Strings::Split(entry, '=');
        // "5=HIGH" gives the pair "5" and "HIGH"; an entry with no "=" or with two is dropped
        // silently. The rest keep their order, on which callers that take the first match rely.
        if (sides.size() == 2) {
            pairs.emplace_back(sides[0], sides[1]);
        }
    }
    return pairs;
}

std::vector<Handle<MeshRenderer>> SkinsOf(Handle<Node> model) {
    const auto skins = model->GetAllInTree<SkinnedMeshRenderer>(Inactive::Include);
    return {skins.begin(), skins.end()};
}

std::vector<Handle<MeshRenderer>> RigidMeshesOf(Handle<Node> model, std::string_view prefix) {
    auto meshes = model->GetAllInTree<MeshRenderer>(Inactive::Include);
    // The search by base type returns skinned meshes as well, so they are removed here. An empty
    // prefix keeps all the rigid ones.
    std::erase_if(meshes, [&](const Handle<MeshRenderer>& mesh) {
        return mesh.As<SkinnedMeshRenderer>() || !NameOf(*mesh).starts_with(prefix);
    });
    return meshes;
}

void MeshCounts::Add(const MeshRenderer& renderer) {
    if (renderer.mesh) {
        triangles += renderer.mesh->TriangleCount();
        vertices += renderer.mesh->VertexCount();
    }
}

LongAxis::LongAxis(const Bounds& bounds) {
    for (int axis = 1; axis < 3; ++axis) {
        // A tie keeps the lower axis, as only a greater extent replaces it.
        index = bounds.extents[axis] > bounds.extents[index] ? axis : index;
    }
    // The tip is the end farther from the origin: a mesh from -0.2 to 1.6 gives direction +1 and
    // reach 1.6, one from -1.6 to 0.2 gives -1 and the same reach.
    const float high = std::abs(bounds.Max()[index]);
    const float low = std::abs(bounds.Min()[index]);
    towardsTip[index] = Sign(high - low);
    reach = std::max(high, low);
}

Vec3 LongAxis::Scale(float along, float across) const {
    Vec3 scale(across);
    scale[index] = along;
    return scale;
}

Ref<Material> SurfaceMaterial(const Surface& surface, Ref<Shader> shader) {
    const auto material = std::make_shared<Material>(std::move(shader), surface.name);
    material->SetMainTexture(Texture::ForSurface(surface.baseColor));
    material->SetFloat("_Metallic", surface.metallic);
    material->SetFloat("_Glossiness", surface.smoothness);
    // Each optional map is set together with its strength and keyword; without the map, the
    // keyword is not switched on.
    if (surface.normal) {
        material->SetTexture("_BumpMap", Texture::ForSurface(surface.normal));
        material->SetFloat("_BumpScale", surface.normalStrength);
        material->SetKeyword("_NORMALMAP", true);
    }
    if (surface.metalSmooth) {
        material->SetTexture("_MetallicGlossMap", Texture::ForSurface(surface.metalSmooth));
        material->SetFloat("_GlossMapScale", surface.glossScale);
        material->SetKeyword("_METALLICGLOSSMAP", true);
    }
    return material;
}

Ref<Material> StoredMaterial(std::string_view path) {
    const Ref<Model> holder = ZARN_Res::Load<Model>(path);
    // Testing the holder in the loop condition lets a failed load fall through to null.
    for (int i = 0; holder && i < Count(holder->nodes); ++i) {
        if (!holder->nodes[i].materials.empty()) {
            return holder->nodes[i].materials.front();
        }
    }
    return nullptr;
}

Ref<Shader> FindShader(std::string_view path, std::string_view name) {
    if (Ref<Shader> shader = ZARN_Res::Load<Shader>(path)) {
        return shader;
    }
    for (const Ref<Shader>& shader : Asset::All<Shader>()) {
        if (shader->Name() == name) {
            return shader;
        }
    }
    return nullptr;
}

Ref<Texture> TextureAt(const std::string& path) {
    return path.empty() ? nullptr : ZARN_Res::Load<Texture>(path);
}

Ref<Material> NativeBodyMaterial(const std::string& code, const std::string& tier) {
    const auto map = [&](const std::string& ending) {
        // The tier counts only with a code: "LOW" and "_normal" then ask for "LOW_normal" of that
        // sect.
        return code.empty() ? TextureAt("ZARN_3D/QUORIL_NATIVE" + ending)
                            : LoadOfSect<Texture>(code, tier + ending);
    };
    return SurfaceMaterial({.baseColor = map("_basecolor"), .normal = map("_normal")});
}

void SetAuraGlow(Handle<Node> model, Color color, float k) {
    if (!model) {
        return;
    }
    constexpr PropertyId kEmission = "_EmissionColor";
    for (const Handle<Renderer>& part : model->GetAllInTree<Renderer>(Inactive::Include)) {
        if (NameOf(*part).starts_with("WEAPON")) {
            continue;
        }
        for (int slot = 0; slot < Count(part->materials); ++slot) {
            // Empty slots and materials without an emission colour are passed over. For k of 0 or
            // less black is written, which replaces an earlier glow.
            if (part->materials[slot] && part->materials[slot]->Has(kEmission)) {
                part->Overrides(slot).SetColor(kEmission, k > 0 ? color * k : kBlack);
            }
        }
    }
}

}  // namespace Orvessa::Keepwright
