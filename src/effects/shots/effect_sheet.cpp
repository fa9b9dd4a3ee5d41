#include "effects/shots/effect_sheet.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/effect_page.hpp"
#include "services/resources/res.hpp"
#include "sprites/frames/sheet_frames.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

EffectSheet Cut(const Ref<Texture>& atlas) {
    return {.alphaM = EffectMaterial("PROJFX_ALPHA", atlas, /*additive=*/false),
            .addM = EffectMaterial("PROJFX_ADD", atlas, /*additive=*/true),
            .tiles = SheetFrames(atlas, Int2(EffectSheet::kSide))};
}

}  // namespace

const EffectSheet* EffectSheet::Get() {
    static std::optional<EffectSheet> sheet;
    if (!sheet) {
        if (const Ref<Texture> atlas = ZARN_Res::Load<Texture>("ZARN_BENCH/TN_ATLAS")) {
            sheet = Cut(atlas);
        }
    }
    return sheet ? &*sheet : nullptr;
}

ParticleSheet EffectSheet::Cell(SheetTile tile) {
    return {.columns = kSide, .rows = kSide, .firstCell = static_cast<float>(tile)};
}

Ref<Material> EffectMaterial(std::string name, Ref<Texture> texture, bool additive) {
    const Ref<Shader> shader = additive ? ZARN_TempArt::Additive()->GetShader() : nullptr;
    const auto material = std::make_shared<Material>(shader, std::move(name));
    material->SetMainTexture(std::move(texture));
    EffectPage::Shared().Admit(*material);
    return material;
}

void LetDieOut(Handle<Node> emitter, float seconds) {
    if (!emitter) {
        return;
    }
    if (const Handle<ParticleSystem> particles = emitter->Get<ParticleSystem>()) {
        particles->Stop();
    }
    if (const Handle<TrailRenderer> trail = emitter->Get<TrailRenderer>()) {
        trail->emitting = false;
    }
    emitter->SetParent(nullptr, Keep::WorldPose);
    emitter->DestroyAfter(seconds);
}

}  // namespace Orvessa::Keepwright
