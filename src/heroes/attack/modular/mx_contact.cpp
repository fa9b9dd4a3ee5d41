/*
 * Turns one blade contact into everything that shows it. MxRealContact announces the blow,
 * releases the held numbers, finds the target and its material, and then starts the recoil and the
 * debris, each under its own conditions. The material ties these together: it picks the recoil's
 * strength, the debris recipe and the counter. The spark system belongs to this object and is made
 * when debris first flies.
 */
#include "heroes/attack/modular/mx_contact.hpp"

#include <fmt/format.h>

#include "base/building/building.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/hit_flash.hpp"
#include "figures/hits/sprite_add_flash.hpp"
#include "figures/hits/sprite_hit_react.hpp"
#include "heroes/attack/modular/mx_numbers.hpp"
#include "heroes/attack/modular/mx_options.hpp"
#include "heroes/attack/modular/mx_stats.hpp"
#include "heroes/attack/signals.hpp"
#include "heroes/blade/pending_hit.hpp"
#include "heroes/blade/room_fx.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace MxStats;

struct Target {
    Handle<Node> node{};
    Data::BuildingID kind{};
};

/// The building that the hero attacks in the simulation, else the one that it has just hit.
Target MxTarget() {
    // The simulation's target comes first. PendingHit serves when there is no hero unit or its
    // target has no node; a node without a Building keeps the default kind.
    const Sim::Unit* unit = Stage::HeroUnit();
    if (const Handle<Node> node = unit ? Stage::BuildingNodeAt(unit->target) : Handle<Node>()) {
        return {.node = node,
                .kind = Stage::RunningBattle()->_buildings.at(unit->target).building.id};
    }
    const Handle<Node> node = PendingHit::Target();
    const Handle<Building> building = node ? node->Get<Building>() : Handle<Building>();
    return {.node = node, .kind = building ? building->data().id : Data::BuildingID{}};
}

/// In heights of a character.
float RecoilOf(MxMat material) {
    // Cloth gives way most: 0.075 of a character's height, against 0.028 for wood and stone and
    // 0.016 for metal.
    if (material == MxMat::FleshCloth) {
        return 0.075f;
    }
    return material == MxMat::Metal ? 0.016f : 0.028f;
}

}  // namespace

bool MxContact::MxRealContact(const Blow& blow) {
    ++MxContacts;
    MxLastContactT = Time::Now();
    AttackEvents::bladeLanded.Raise(rig_, blow.cp, blow.dir);
    // The numbers and the target are the player's hero's, not a defender's.
    const bool isHero = rig_.IsHero();
    // Runs before the target is looked up, so the numbers appear even when the blade meets
    // nothing.
    if (isHero) {
        MxNumbers::OnContact();
    }
    const Target target = isHero ? MxTarget() : Target();
    // Without a target the blow counts as flesh and cloth. This holds for each defender too, since
    // its target is left empty, so the material count and MxNoTarget both rise.
    const MxMat material = target.node ? MatOf(target.kind) : MxMat::FleshCloth;
    MxNoTarget += target.node ? 0 : 1;
    ++MxMatCount.at(static_cast<int>(material));
    MxEv(rig_.action.atkT, fmt::format("CHAM {} {}", Data::ToString(material),
                                       target.node ? ToString(target.kind) : "(khong muc tieu)"));

    // The recoil needs a node to move; the debris below does not, and flies from the contact point
    // even without a target.
    if (blow.doReact && MxOptions::MX_REACT() && target.node) {
        Recoil(target.node, material, blow.hold);
    }
    // Both systems must be given, because Throw uses them without a check of its own. The result
    // goes back to the caller, so it must stay false when nothing was thrown.
    const bool throwsDebris = blow.chips && blow.puffs && MxOptions::MX_MAT();
    if (throwsDebris) {
        ThrowDebris(blow, material);
    }
    return throwsDebris;
}

void MxContact::ThrowDebris(const Blow& blow, MxMat material) {
    if (!mxSparks_) {
        mxSparks_ = RoomFx::MakePS(rig_.room.GetNode(),
                                   {.name = "~MX_Sparks", .stretch = true, .gravity = 1.4f});
    }
    // Drops the height to get the direction along the ground. A swing that is almost vertical
    // leaves nothing to normalize, so the model's forward stands in.
    const Vec3 level(blow.dir.x, 0, blow.dir.z);
    const Vec3 flat = LengthSquared(level) > 1e-6f ? Normalized(level) : rig_.model->Forward();
    const MxDebris debris{.chips = blow.chips, .puffs = blow.puffs, .sparks = mxSparks_};
    debris.Throw(material, blow.cp, blow.dir, flat);
}

void MxContact::Recoil(Handle<Node> target, MxMat material, float hold) const {
    const Vec2 gap = target->Position() - rig_.Position();
    // When hero and target share a position, the recoil goes to the right instead of dividing by a
    // zero length.
    const Vec2 away = LengthSquared(gap) > 1e-6f ? Normalized(gap) : Vec2(1, 0);
    // The blow comes from above, so the recoil leans down the screen.
    ZarnSpriteHitReact::Run(target, {.dir = Normalized(0.55f * away + Vec2(0, -0.85f)),
                                     .hold = hold,
                                     .amp = ZARN_Vfx::CharH() * RecoilOf(material),
                                     .soft = material == MxMat::FleshCloth});
    ++MxReacts;
    if (MxOptions::MX_WFLASH()) {
        ZarnSpriteAddFlash::Run(target);
    } else {
        HitFlash::Run(target);
    }
}

}  // namespace Orvessa::Keepwright
