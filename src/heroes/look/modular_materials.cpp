/*
 * Builds the plain, energy and aura materials for gear from the entries of the definition. Each
 * kind has its own static cache, filled on first use, so callers receive shared objects and must
 * not alter them for one figure alone. EnergyMaterial falls back on ModMaterial when its shader is
 * absent.
 */
#include "heroes/look/modular_materials.hpp"

#include <map>

#include "core/log.hpp"
#include "heroes/look/hero_materials.hpp"
#include "heroes/look/weapon_energy.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

using Cache = std::map<std::string, Ref<Material>>;

// Joins part and variant, as in A/B, so that variants of one part don't share an entry.
std::string KeyOf(const ModEnergy& energy) {
    return energy.part + "/" + energy.variant;
}

Ref<Shader> EnergyShader() {
    return FindShader("ZARN_Shaders/ZARN_WeaponEnergy", "ZARN/WeaponEnergy");
}

}  // namespace

Ref<Material> ModMaterial(const ModMat& source) {
    static Cache modMats;
    // Filled through this reference. Only the name is compared, so later differences in the
    // source's textures or gloss have no effect.
    Ref<Material>& material = modMats[source.name];
    if (!material) {
        material = LitMaterial({.name = "MOD_" + source.name,
                                .baseColor = TextureAt(source.basecolor),
                                .normal = TextureAt(source.normal),
                                .metalSmooth = TextureAt(source.metalsmooth),
                                .smoothness = source.gloss});
    }
    return material;
}

Ref<Material> EnergyMaterial(const ModEnergy& energy, const ModMat& source) {
    static Cache modEnergyMats;
    // The source is not in the key; the first one to succeed for this part and variant stays.
    Ref<Material>& material = modEnergyMats[KeyOf(energy)];
    if (material) {
        return material;
    }
    const Ref<Shader> shader = EnergyShader();
    // Returns without filling the entry, so a shader that becomes available later is still picked
    // up.
    if (!shader) {
        Log::Warning("[ZARN3D] thieu shader ZARN/WeaponEnergy");
        return ModMaterial(source);
    }
    material = LitMaterial({.name = "MODE_" + energy.part,
                            .baseColor = TextureAt(source.basecolor),
                            .normal = TextureAt(source.normal),
                            .metallic = energy.metallic,
                            .smoothness = energy.gloss},
                           shader);
    material->SetTexture("_MetalGloss", TextureAt(source.metalsmooth));
    material->SetTexture("_EnergyMask", TextureAt(energy.mask));
    // Asks the finished material, which is kept either way; being cached, it reports a lacking
    // mask once.
    if (!material->GetTexture("_EnergyMask")) {
        Log::Warning("[ZARN3D] thieu mask {}", energy.mask);
    }
    return material;
}

Ref<Material> AuraMaterial(const ModEnergy& energy) {
    static Cache modAuraMats;
    Ref<Material>& material = modAuraMats[KeyOf(energy)];
    if (material) {
        return material;
    }
    // Without the shader nothing is stored, and the caller gets null and has to leave the aura
    // out.
    if (const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_WeaponAura")) {
        material = std::make_shared<Material>(shader, "MODA_" + KeyOf(energy));
        material->SetFloat("_Speed", energy.auraSpeed);
        // Only this tier turns the burst on; the others get 0.
        material->SetFloat("_Burst", energy.tier == "TOP_SIGNATURE" ? 1 : 0);
        material->SetColor("_AuraColor", ZARN_WeaponEnergy::Col(energy.auraColor,
                                                                material->GetColor("_AuraColor")));
    }
    return material;
}

}  // namespace Orvessa::Keepwright
