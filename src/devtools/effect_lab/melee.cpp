/*
 * Plays one blow as timed steps: the attacker swings, and after the wind-up the defender reacts,
 * with a flinch or with its ward's reflection where the form has them. Attack just starts the
 * steps through lab.owner.
 */
#include "devtools/effect_lab/melee.hpp"

#include "effects/vfx.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kWindUp = 0.25f;

void Flinch(Handle<ZARN_VfxHost> defender, Vec3 direction) {
    defender->HitReact({.color = kWhite.WithAlpha(0.6f),
                        .flash = 0.1f,
                        .direction = direction,
                        .knock = ZARN_Vfx::CharH() * 0.03f});
}

// Takes the blow by value because it runs on after Attack has returned; the text behind profile
// has to last as long.
Steps Strike(LabBlow blow) {
    LabStage::Anim(blow.attacker, SpriteAction::kAttack);
    co_await Seconds(kWindUp);
    // Either figure may have been cleared away during the wind-up.
    if (!blow.attacker || !blow.defender) {
        co_return;
    }
    LabStage::Anim(blow.defender, SpriteAction::kHit);
    if (blow.source) {
        co_return;
    }
    if (blow.profile.empty()) {
        Flinch(blow.defender, blow.defender->Feet() - blow.attacker->Feet());
    } else if (!ZARN_BeautyRaw::On()) {
        ZARN_Vfx::Reflect(blow.profile, blow.defender, blow.attacker);
    }
}

}  // namespace

void Attack(Lab& lab, const LabBlow& blow) {
    lab.owner.Run(Strike(blow));
}

}  // namespace Orvessa::Keepwright
