/*
 * Restyles a projectile shot by a thuatsi or a ysu as a ball of light and leaves other shooters'
 * alone. Meshes are hidden first; a thuatsi's shot is then offered to ZARN_ProjFx, and if that
 * declines, or for a ysu, one painted sprite is tinted onto the existing sprite renderers.
 */
#include "battle/presentation/orb_shots.hpp"

#include "effects/shots/proj_fx.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright::OrbShots {
namespace {

constexpr Color kSorcery{1, 0.78f, 1, 1};
constexpr Color kHealing{0.55f, 1, 0.75f, 1};
constexpr float kOrbScale = 0.6f;

/// White at its heart, and yellow toward its fading rim.
Ref<Sprite> PaintOrb() {
    return std::make_shared<Sprite>(PaintColor(Int2(64), [](Vec2 point) {
        // At the centre depth is 1, so blue is 1 and alpha 1.8. At a distance of 0.5, blue is down
        // to 0.6 and alpha to 0.45; from distance 1 outward alpha is 0.
        const float depth = Clamp01(1 - Length(point));
        return Color{1, 1, 0.6f + 0.4f * Clamp01((depth - 0.55f) * 4), 1.8f * depth * depth};
    }));
}

template <class Kind>
void SwitchOff(Handle<Node> projectile) {
    for (const Handle<Kind>& renderer : projectile->GetAllInTree<Kind>()) {
        renderer->SetEnabled(false);
    }
}

}  // namespace

void SkinProjectile(Handle<Node> projectile, Data::UnitID shooter) {
    const bool isSorcerer = shooter == Data::UnitID::thuatsi;
    if (!isSorcerer && shooter != Data::UnitID::ysu) {
        return;
    }
    SwitchOff<MeshRenderer>(projectile);
    if (isSorcerer) {
        SwitchOff<TrailRenderer>(projectile);
        if (ZARN_ProjFx::AttachOrb(projectile, projectile->GetInTree<SpriteRenderer>())) {
            return;
        }
    }
    // Painted on first need and shared by later shots; only the renderers' tint differs.
    static const Ref<Sprite> orb = PaintOrb();
    const Color tint = isSorcerer ? kSorcery : kHealing;
    for (const Handle<SpriteRenderer>& picture : projectile->GetAllInTree<SpriteRenderer>()) {
        picture->sprite = orb;
        picture->color = tint;
        picture->GetNode()->SetLocalScale(kOrbScale);
    }
    for (const Handle<TrailRenderer>& trail : projectile->GetAllInTree<TrailRenderer>()) {
        trail->look.color = Gradient::Linear(tint, tint.WithAlpha(0));
    }
}

}  // namespace Orvessa::Keepwright::OrbShots
