/*
 * Builds the materials for the fire and water of a war: two from loaded picture sheets, the rest
 * from textures made by WarTextures. Get builds the set through Make on its first call, and later
 * calls return that same set.
 */
#include "realtime/war/effects/fire_materials.hpp"

#include "effects/shots/effect_sheet.hpp"
#include "realtime/war/effects/painted_textures.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr bool kAdditive = true;
constexpr bool kBlended = false;

Ref<Material> SheetMaterial(const char* name, const char* path) {
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>(path);
    return sheet ? EffectMaterial(name, sheet, kBlended) : nullptr;
}

FireMaterials Make() {
    const Ref<Texture> puff = WarTextures::Radial(64, 0.8f);
    const Ref<Texture> spark = WarTextures::Radial(64, 2.2f);
    const Ref<Texture> soot = WarTextures::Radial(128, 1.4f, {0.05f, 0.04f, 0.03f});
    return {.blastM = SheetMaterial("KV_BLAST", "ZARN_FIRESIM/FIRE_BLAST_6x6"),
            .burnM = SheetMaterial("KV_BURN", "ZARN_FIRESIM/FIRE_BURN_6x6"),
            .softAlpha = EffectMaterial("KV_SOFT", puff, kBlended),
            .softAdd = EffectMaterial("KV_SOFTADD", spark, kAdditive),
            .scorchM = EffectMaterial("KV_SCORCH", soot, kBlended),
            .craterM = EffectMaterial("KV_CRATER", WarTextures::CraterTex(), kBlended),
            .ringM = EffectMaterial("KV_RIPPLE", WarTextures::RippleTex(), kBlended)};
}

}  // namespace

const FireMaterials& FireMaterials::Get() {
    // The set is never deleted, so references to it hold until the program ends. A sheet that was
    // missing at the first call stays null.
    static const auto& materials = *new FireMaterials(Make());
    return materials;
}

}  // namespace Orvessa::Keepwright
