/*
 * Turns the hits and deaths of a room into what is seen of them. Happened looks up the victim,
 * drops the event if there is none, and passes it to Fall or Hit. A hit raises dust in either
 * mode, while the push, the flinch and the answer of the scenery belong to World mode. The
 * attacker may be null all the way down, and each step then does without a direction from him.
 */
#include "realtime/entities/reactions.hpp"

#include "core/numbers.hpp"
#include "effects/weight/hit_stop.hpp"
#include "heroes/attack/flinch.hpp"
#include "heroes/death/death_3d.hpp"
#include "launch/option.hpp"
#include "realtime/entities/sects.hpp"
#include "realtime/mp_lab.hpp"
#include "stage/room.hpp"
#include "world3d/fire/w3d_fx.hpp"
#include "world3d/react/world_react.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Heroes flinch when they are hit.
constexpr OnWhenOne HeroesFlinch{"-zarnmpflinch", true};

constexpr int kHeavyDamage = 20;
constexpr float kDustWidth = 0.9f;

// Drops the height, so that a push or an impact stays level.
Vec3 OnFloor(Vec3 way) {
    return {way.x, 0.0f, way.z};
}

}  // namespace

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
    // The body moves from c3 to c3old, and c3 is left empty. A second death therefore returns at
    // the top, and a later hit finds nobody to flinch.
    ZARN_Death3D::TrySpawn(victim.host);
    victim.c3->SetEnabled(false);
    victim.c3old = victim.c3;
    victim.c3 = {};
    victim.c3dead = true;
}

void MpReactions::Hit(Ent& victim, const Ent* attacker, const RoomEvent& event) {
    const int damage = event.a;
    ZARN_W3DFx::Dust(lab.scene.WP(victim.vis), kDustWidth);
    if (ZARN_MpLab::World) {
        ShakeWorld(victim, attacker);
        const Vec3 push = attacker != nullptr ? OnFloor(victim.vis - attacker->vis) : Vec3(0.0f);
        // Two heroes on the same spot give no direction, and normalizing a zero vector would spoil
        // kb. The strength follows the damage between two bounds: 10 gives 0.25, 6 or less gives
        // 0.15, 18 or more gives 0.45.
        if (glm::dot(push, push) > 1e-4f) {
            const float strength = Clamp(static_cast<float>(damage) / 40.0f, 0.15f, 0.45f);
            victim.kb += glm::normalize(push) * strength;
        }
        if (victim.c3 && HeroesFlinch()) {
            Flinch(victim, attacker, damage);
        }
    }
    // Only blows that the own hero deals or takes halt the picture, and from 20 damage on they
    // halt it longer.
    if (event.source == lab.link.myEnt || event.target == lab.link.myEnt) {
        ZARN_HitStop::Do(damage >= kHeavyDamage ? 0.06f : 0.035f);
    }
}

/// Tells the scenery of the town.
void MpReactions::ShakeWorld(const Ent& victim, const Ent* attacker) {
    if (!lab.scene.root || Stage::room.isWar) {
        return;
    }
    const Vec3 at = lab.scene.WP(victim.vis);
    const Vec3 way = attacker != nullptr ? OnFloor(at - lab.scene.WP(attacker->vis)) : Vec3(0.0f);
    ZARN_WorldReact::Impact({.element = ElOf(attacker != nullptr ? attacker->sect : ""),
                             .force = WorldImpact::Force::LIGHT,
                             .position = at,
                             .direction = glm::length(way) < 0.01f ? kForward : glm::normalize(way),
                             .source = "mp_hit"});
}

void MpReactions::Flinch(const Ent& victim, const Ent* attacker, int damage) {
    // Stays zero unless both have a host, as the direction is measured between the hosts.
    Vec2 away{0.0f};
    if (attacker != nullptr && attacker->host && victim.host) {
        away = Vec2(victim.host->Position() - attacker->host->Position());
    }
    victim.c3->Layers().flinch->HitFlinch(away, static_cast<float>(damage) / 30.0f,
                                          ElColor(ElOf(attacker != nullptr ? attacker->sect : "")));
}

}  // namespace Orvessa::Keepwright
