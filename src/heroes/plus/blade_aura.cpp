/*
 * Hangs one glow material on a model's weapon meshes and restyles it on demand. Attaching creates
 * the material when first needed, then walks the tree and adds or removes it according to whether
 * each mesh is enabled. A newly added mesh is also measured for the shader. As all the meshes
 * share the material, the last one measured sets the axis for all of them, and showing a look
 * changes them together.
 */
#include "heroes/plus/blade_aura.hpp"

#include "core/strings.hpp"
#include "engine/render/skinned_mesh_renderer.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "heroes/look/model_parts.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSwellOfLength = 0.012f;

bool IsWeapon(const std::string& name) {
    return name.starts_with("WEAPON") && !Strings::Contains(name, "TASSEL");
}

}  // namespace

void BladeAura::PlusAuraAttach(bool on) {
    // While the shader can't be loaded the material stays null, and the next call with `on` tries
    // again.
    if (on && !material_) {
        if (const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxBladeAura")) {
            material_ = std::make_shared<Material>(shader, "PLUS_BLADE_AURA");
        }
    }
    if (!model_ || !material_) {
        return;
    }
    for (const auto& weapon : model_->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        if (!IsWeapon(weapon->GetNode()->Name())) {
            continue;
        }
        if (!on || !weapon->Enabled()) {
            // Repeated calls are harmless: the count keeps a mesh from getting the material twice,
            // and measuring happens only when it is added.
            std::erase(weapon->materials, material_);
        } else if (std::ranges::count(weapon->materials, material_) == 0) {
            weapon->materials.push_back(material_);
            BladeAxis(*weapon);
        }
    }
}

void BladeAura::BladeAxis(const MeshRenderer& weapon) const {
    const Handle<Node> node = weapon.GetNode();
    if (!weapon.mesh || node->Name().ends_with("_L")) {
        return;
    }
    const Bounds& box = weapon.mesh->LocalBounds();
    const int axis = LongAxis(box).index;
    Vec3 along(0);
    along[axis] = 1;
    Vec3 hilt = box.center - along * box.extents;
    Vec3 point = box.center + along * box.extents;
    const Handle<Node> hand = model_->FindDeep("RightHand");
    // The lower end counts as the hilt until the right hand proves nearer to the other. The range
    // may then run downwards, say from 0.9 to -0.1.
    if (hand && !node->Get<SkinnedMeshRenderer>() &&
        Distance(node->ToWorld(point), hand->Position()) <
            Distance(node->ToWorld(hilt), hand->Position())) {
        std::swap(hilt, point);
    }
    material_->SetVector("_Axis", Vec4(along, 0));
    material_->SetVector("_AxisRange", {hilt[axis], point[axis], 0, 0});
    material_->SetFloat("_Inflate", box.Size()[axis] * kSwellOfLength);
}

void BladeAura::Show(const PlusLook& look, float pulse) const {
    if (!material_) {
        return;
    }
    // Swings between 0.7 and 1, so sparkling dims the aura at times but never raises it above its
    // tier's intensity.
    const float breath = look.Sparkles() ? 0.85f + 0.15f * std::sin(4.2f * Time::Now()) : 1;
    material_->SetMainColor(look.color);
    material_->SetFloat("_Intensity", PW_AURA.at(look.tier) * breath);
    material_->SetFloat("_Pulse", pulse);
    material_->SetFloat("_Fire", look.Burns() ? 1 : 0);
}

}  // namespace Orvessa::Keepwright
