/*
 * Builds the extra material that lights a weapon in its hero's element, and strips such materials
 * again. The element's name comes from the client's session state and picks a colour and a shader
 * mode; the mesh's bounds give the length and direction. The tinted variant calls the plain
 * builder and then overwrites its result. Both only return a new material, so the caller has to
 * put it in a slot, and removal goes by the name prefix alone.
 */
#include "heroes/look/weapon_glow.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "heroes/look/model_parts.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr NumberOption GlowStrength{"-zarnwpnglowk", 1};

struct ElementGlow {
    std::string_view name;
    float mode = 0;  ///< how the shader moves it
    Color color;
};
// Kept out of the searched table because it is what a failed search yields.
constexpr ElementGlow kMetal{"", 0, {1, 0.82f, 0.3f}};
constexpr ElementGlow kElements[] = {{"Thủy", 1, {0.3f, 0.65f, 1}},
                                     {"Mộc", 2, {0.35f, 1, 0.35f}},
                                     {"Hỏa", 3, {1, 0.28f, 0.12f}},
                                     {"Thổ", 4, {0.85f, 0.62f, 0.25f}}};

// The match is exact after trimming: " Hỏa " finds mode 3, while "hỏa" falls back to metal.
const ElementGlow& GlowOf(std::string_view element) {
    const auto found = std::ranges::find(kElements, Strings::Trim(element), &ElementGlow::name);
    return found == std::end(kElements) ? kMetal : *found;
}

}  // namespace

Color ElemGlow(std::string_view element) {
    return GlowOf(element).color;
}

Ref<Material> WeaponGlowMat(const MeshRenderer& weapon, bool top) {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_WeaponGlow");
    if (!shader || !weapon.mesh) {
        return nullptr;
    }
    const auto& state = ZARN_SliceClient::state;
    const std::string element = state ? state->heroElementName : "";
    const LongAxis axis(weapon.mesh->LocalBounds());
    const float length = std::max(axis.reach, 0.01f);

    const auto glow = std::make_shared<Material>(shader, "WPN_GLOW_" + element);
    glow->SetColor("_GlowColor", ElemGlow(element));
    glow->SetFloat("_Mode", GlowOf(element).mode);
    glow->SetFloat("_Len", length);
    glow->SetVector("_Axis", Vec4(axis.towardsTip, 0));
    // Thickness follows the length: a reach of 1.5 gives 0.018 for a top weapon and 0.012 for
    // another.
    glow->SetFloat("_Thick", length * (top ? 0.012f : 0.008f));
    glow->SetFloat("_Intensity", GlowStrength() * (top ? 0.9f : 0.55f));
    glow->SetFloat("_Speed", top ? 1 : 0.7f);
    glow->SetFloat("_Burst", top ? 1 : 0);
    return glow;
}

Ref<Material> WeaponGlowMatK(const MeshRenderer& weapon, bool top, float k, Color tint,
                             float tintAmount) {
    const Ref<Material> glow = WeaponGlowMat(weapon, top);
    if (glow) {
        glow->SetName("WPN_GLOW_CS");
        // Replaces the whole product set before, so the strength option has no effect on this
        // variant.
        glow->SetFloat("_Intensity", k);
        glow->SetColor("_GlowColor", Lerp(glow->GetColor("_GlowColor"), tint, tintAmount));
    }
    return glow;
}

void RemoveGlows(Renderer& weapon) {
    std::erase_if(weapon.materials, [](const Ref<Material>& material) {
        // Later materials move down, so a slot index taken before the call may no longer fit.
        return !material || material->Name().starts_with(kGlowMaterialPrefix);
    });
}

}  // namespace Orvessa::Keepwright
