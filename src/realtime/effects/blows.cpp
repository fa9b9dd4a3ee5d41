/*
 * Shows what a blow does, as dust, answering scenery, a flinch, a fall, sounds and a short stop.
 * Happened looks up the heroes, then sends a death in the town to Fall and a hit that did damage
 * to Hit, which calls on MpFx and Flinch. Fall empties the victim's `c3`, and later hits and
 * deaths check it. HurtOwn does not go through events: it gets a bare number and looks up the own
 * hero itself.
 */
#include "realtime/effects/blows.hpp"

#include "core/numbers.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/math/directions.hpp"
#include "heroes/attack/flinch.hpp"
#include "heroes/death.hpp"
#include "launch/option.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/effects/rising_texts.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/mp_lab.hpp"
#include "services/audio/audio_mix.hpp"
#include "sim/rooms/mp_core.hpp"
#include "skills/particles/particle_files.hpp"
#include "stage/room.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/fire/w3d_fx.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Heroes flinch when they are hit.
constexpr OnWhenOne HeroesFlinch{"-zarnmpflinch", true};

// Damage is divided by this for the strength of a flinch: 30 gives 1, 15 gives 0.5 and 60 gives 2,
// as nothing here caps it.
constexpr float kUsualDamage = 30.0f;
constexpr float kHurtVolume = 0.55f;

}  // namespace

namespace MpFx {

void Efk(const ZARN_MpLab& lab, const std::string& name, Vec3 at, float scale) {
    if (!ZARN_MpLab::World && lab.scene.cam) {
        ZARN_EfkLab::Play("NC/" + name, {.at = lab.scene.WP(at),
                                         .rotation = lab.scene.cam->GetNode()->Rotation(),
                                         .scale = Vec3(scale)});
    }
}

void Dust(const ZARN_MpLab& lab, Vec3 at, float width) {
    ZARN_W3DFx::Dust(lab.scene.WP(at), width * lab.scene.U());
}

void Fire(const ZARN_MpLab& lab, Vec3 at, float width, float seconds) {
    constexpr float kMiddle = 0.35f;  // of the flames' picture, above their foot
    const Vec3 foot = lab.scene.WP(at);
    const float size = width * lab.scene.U();
    ZARN_W3DFx::Fire(foot, size, seconds);
    // The second layer is placed by the middle of its picture, so it is lifted by `kMiddle` of its
    // size: 0.7 for a size of 2. If no handle comes back, only the first layer burns.
    if (const Handle<ParticleSystem> flames = ZARN_BuildingBurn::Fire(
            lab.scene.root, ZARN_W3DCity::Layer, foot + kUp * (kMiddle * size), size)) {
        // Nothing keeps the handle, so these flames have to end by themselves: one burst at the
        // start, no loop, and the system goes when `seconds` are over.
        flames->effect.loops = false;
        flames->effect.duration = seconds;
        flames->effect.destroyWhenDone = true;
        flames->effect.emission.bursts = {{.time = 0, .count = 1}};
    }
}

void React(const ZARN_MpLab& lab, const Blow& blow) {
    constexpr float kNoWay = 0.01f;
    if (!ZARN_MpLab::World || !lab.scene.root || Stage::room.isWar) {
        return;
    }
    const Vec3 at = lab.scene.WP(blow.at);
    const Vec3 way = at - lab.scene.WP(blow.from);
    // A blow from straight above, or one that starts where it lands, leaves no level way. It gets
    // kForward, as normalising a vector without length would divide by zero. Hit brings about this
    // case itself when the attacker is unknown.
    const Vec3 level(way.x, 0.0f, way.z);
    ZARN_WorldReact::Impact({.element = ElOf(blow.sect),
                             .force = blow.force,
                             .position = at,
                             .direction = Length(level) < kNoWay ? kForward : Normalized(level),
                             .radius = blow.radius * lab.scene.U(),
                             .source = blow.source});
}

}  // namespace MpFx

void MpReactions::Happened(const RoomEvent& event, int /*serverMs*/) {
    Ent* victim = lab.entities.Find(event.target);
    if (victim == nullptr) {
        return;
    }
    if (event.kind == MpCodes::EV_DEATH && ZARN_MpLab::World) {
        Fall(*victim);
    } else if (event.kind == MpCodes::EV_HIT && event.a > 0) {
        Hit(*victim, lab.entities.Find(event.source), event);
    }
}

void MpReactions::Fall(Ent& victim) {
    if (!victim.c3 || !victim.host) {
        return;
    }
    ZARN_Death3D::TrySpawn(victim.host);
    victim.c3->SetEnabled(false);
    // With `c3` empty, a second death of the same victim ends at the check above, and Hit no
    // longer makes him flinch.
    victim.c3 = {};
    victim.c3dead = true;
}

void MpReactions::Hit(Ent& victim, const Ent* attacker, const RoomEvent& event) {
    constexpr int kHeavyDamage = 20;
    constexpr float kDustWidth = 0.9f;
    const int damage = event.a;
    MpFx::Dust(lab, victim.vis, kDustWidth);
    MpFx::React(lab, {.sect = attacker != nullptr ? attacker->sect : "",
                      .from = attacker != nullptr ? attacker->vis : victim.vis,
                      .at = victim.vis,
                      .source = "mp_hit"});
    if (ZARN_MpLab::World) {
        const Vec3 push = attacker != nullptr ? Level(victim.vis - attacker->vis) : Vec3(0.0f);
        // An unknown attacker, or one within a centimetre, gives no direction to push in. The
        // check also keeps normalize from dividing by zero.
        if (glm::dot(push, push) > 1e-4f) {
            // Damage of 12 pushes by 0.3; 6 and less stay at 0.15, 18 and more at 0.45. The push
            // is added to what is there, so hits sum up.
            const float strength = Clamp(static_cast<float>(damage) / 40.0f, 0.15f, 0.45f);
            victim.kb += glm::normalize(push) * strength;
        }
        if (victim.c3 && HeroesFlinch()) {
            Flinch(victim, attacker, damage);
        }
    }
    if (event.target == lab.link.myEnt) {
        SoundOwn("hero_hurt", ZarnPrio::DangerEnemy, kHurtVolume);
    }
    // The stop is only for hits that the own hero deals or takes, and only while the victim is in
    // sight.
    const bool isOfOwn = event.source == lab.link.myEnt || event.target == lab.link.myEnt;
    if (isOfOwn && lab.Find<MpBattlefield>()->Sees(victim.vis)) {
        ZARN_HitStop::Do(damage >= kHeavyDamage ? 0.06f : 0.035f);
    }
}

/// The sabre's figure sounds by itself.
void MpReactions::Struck(const MpAct& act) {
    constexpr float kVolume = 0.8f;
    const Ent* striker = lab.entities.Find(act.ent);
    const bool isOwnBlow = act.ent == lab.link.myEnt && act.fired == ZarnMpCore::Fired::kAttack;
    if (isOwnBlow && striker != nullptr && (!striker->c3 || striker->c3->Rig().IsSect())) {
        SoundOwn("sl_swing_light", ZarnPrio::ImportantImpact, kVolume);
    }
}

/// The own hero's, while the player sees him.
void MpReactions::SoundOwn(const std::string& set, ZarnPrio priority, float volume) const {
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    if (own != nullptr && lab.Find<MpBattlefield>()->Sees(own->vis)) {
        ZARN_AudioMix::Event(set, lab.scene.P2(own->vis), priority, volume, /*delay=*/0,
                             /*screen=*/true);
    }
}

void MpReactions::HurtOwn(int damage) const {
    constexpr Color kIsHurt{1.0f, 0.45f, 0.4f};
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    if (own == nullptr) {
        return;
    }
    lab.Find<MpPops>()->Pop(*own, fmt::format("-{}", damage), kIsHurt);
    SoundOwn("hero_hurt", ZarnPrio::DangerEnemy, kHurtVolume);
    // There is no striker to turn away from, so the flinch gets a zero direction and a fixed red.
    if (own->c3) {
        own->c3->Layers().flinch->HitFlinch(Vec2(0.0f), static_cast<float>(damage) / kUsualDamage,
                                            {1.0f, 0.4f, 0.3f});
    }
}

// Needs a victim with `c3`, which Hit has checked. If there is no attacker, or either hero lacks a
// `host`, `away` stays zero.
void MpReactions::Flinch(const Ent& victim, const Ent* attacker, int damage) {
    Vec2 away{0.0f};
    if (attacker != nullptr && attacker->host && victim.host) {
        away = Vec2(victim.host->Position() - attacker->host->Position());
    }
    victim.c3->Layers().flinch->HitFlinch(away, static_cast<float>(damage) / kUsualDamage,
                                          ElColor(ElOf(attacker != nullptr ? attacker->sect : "")));
}

}  // namespace Orvessa::Keepwright
