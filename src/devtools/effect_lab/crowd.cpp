/*
 * Makes troops for the crowded scenes and lets them suffer and strike. The index alone decides a
 * troop's look and its status, so a scene comes out the same each time. A blow runs as steps of
 * the lab's owner, and Attack returns before it lands.
 */
#include "devtools/effect_lab/crowd.hpp"

#include "effects/vfx.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {
namespace {

// Seconds of game time between the start of the attacker's swing and the hit.
constexpr float kWindUp = 0.25f;

void Flinch(Handle<ZARN_VfxHost> defender, Vec3 direction) {
    defender->HitReact({.color = kWhite.WithAlpha(0.6f),
                        .flash = 0.1f,
                        .direction = direction,
                        .knock = ZARN_Vfx::CharH() * 0.03f});
}

// Takes the blow by value, since it goes on after Attack has returned. The profile is only a view,
// so its text must last through the wind-up.
Steps Strike(LabBlow blow) {
    LabStage::Anim(blow.attacker, SpriteAction::kAttack);
    co_await Seconds(kWindUp);
    // Either figure may have gone during the wait.
    if (!blow.attacker || !blow.defender) {
        co_return;
    }
    LabStage::Anim(blow.defender, SpriteAction::kHit);
    if (blow.source) {
        co_return;
    }
    // A blow without a ward pushes the defender away from the attacker. With one it is turned
    // back, except in the raw mode, where the hit animation is all that shows.
    if (blow.profile.empty()) {
        Flinch(blow.defender, blow.defender->Feet() - blow.attacker->Feet());
    } else if (!ZARN_BeautyRaw::On()) {
        ZARN_Vfx::Reflect(blow.profile, blow.defender, blow.attacker);
    }
}

}  // namespace

// With 9 columns, index 10 gives column 1 of row 1. The columns must not be zero.
Vec2 CellOf(int index, int columns) {
    const int row = index / columns;
    return {index % columns, row};
}

Handle<ZARN_VfxHost> PlaceWalker(Lab& lab, int index, Vec2 at, Vec2 velocity) {
    const auto troop =
        lab.stage.Char({.visual = index % 3 == 0 ? LabCast::kArcher : LabCast::kSwordsman,
                        .at = at,
                        .facing = at + Vec2(3, 1),
                        .scale = 0.9f,
                        .loop = SpriteAction::kWalk});
    troop->GetNode()->Add<LabWalker>(velocity);
    return troop;
}

void Afflict(Handle<ZARN_VfxHost> troop, int index) {
    static constexpr struct {
        std::string_view module;
        std::string_view profile;
        float tick;
    } kStatuses[] = {{"STATUS_POISON", "VFX_POISON_PALM_01", 0.5f},
                     {"STATUS_SLOW", "VFX_ICE_SWORD_01", 0},
                     {"STATUS_BURN", "VFX_PALM_FIRE_01", 0},
                     {"STATUS_STUN", "VFX_FLYING_SWORD_01", 0}};
    constexpr float kSeconds = 60;
    // Wraps around the four: troop 5 gets the second, which slows.
    const auto& status = kStatuses[index % std::size(kStatuses)];
    ZARN_Vfx::Status(status.module, ZARN_VfxDB::Get(status.profile), troop, kSeconds, status.tick);
}

void Attack(Lab& lab, const LabBlow& blow) {
    lab.owner.Run(Strike(blow));
}

}  // namespace Orvessa::Keepwright
