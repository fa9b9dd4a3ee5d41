/*
 * Carries a pooled effect through its run: `Begin` resets and shows it, `Update` ages and draws
 * it, and `Release` hides it and returns it to the pool. `alive_` guards the shared count
 * `ZARN_Vfx::active`, so each run adds one and takes one away, however it ends.
 */
#include "effects/playback/module.hpp"

#include "effects/playback/pool.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

int ZARN_VfxModule::ParticleCount() const {
    int count = 0;
    for (const VfxParticles& particles : parts_) {
        count += particles.Count();
    }
    return count;
}

void ZARN_VfxModule::Begin(VfxProfile profile, float scale, float duration) {
    P = std::move(profile);
    pal = P ? P->pal : VfxPalette::Of(VfxElement::NEUTRAL);
    t = 0;
    dur = duration;
    S = ZARN_Vfx::CharH() * scale;
    alive_ = true;
    GetNode()->SetActive(true);
    ++ZARN_Vfx::active;
}

void ZARN_VfxModule::Update() {
    if (!alive_) {
        return;
    }
    const float dt = Time::Delta();
    t += dt;
    Tick(dt);
    if (Done()) {
        Release();
    }
}

bool ZARN_VfxModule::Done() const {
    // Age alone does not end a run: with a length of 1 s and a last particle dying at 1.4 s, it
    // ends at 1.4.
    return t >= dur && ParticleCount() == 0;
}

void ZARN_VfxModule::Release() {
    if (!alive_) {
        return;
    }
    // Cleared before `OnRelease`, so a nested `Release` returns at once and cannot queue the
    // module twice.
    alive_ = false;
    --ZARN_Vfx::active;
    OnRelease();
    HideLayers();
    for (VfxParticles& particles : parts_) {
        particles.Clear();
    }
    GetNode()->SetActive(false);
    // Comes last, because from here on the pool may hand the module out again.
    ZARN_VfxPool::Put(this);
}

void ZARN_VfxModule::OnDestroyed() {
    if (std::exchange(alive_, false)) {
        --ZARN_Vfx::active;
    }
}

VfxLayer ZARN_VfxModule::L(const VfxLayerLook& look) {
    return layers_.emplace_back(GetNode(), look);
}

VfxParticles ZARN_VfxModule::PS(const VfxParticlesLook& look) {
    return parts_.emplace_back(GetNode(), look);
}

VfxParticles ZARN_VfxModule::PS(const VfxFlipbook& book, VfxParticlesLook look) {
    look.texture = book.texture;
    return PS(look).Sheet({.columns = book.columns, .rows = book.rows, .animate = true});
}

void ZARN_VfxModule::HideLayers() {
    for (VfxLayer& layer : layers_) {
        layer.Off();
    }
}

}  // namespace Orvessa::Keepwright
