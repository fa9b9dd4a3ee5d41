/*
 * Plays for the hero by writing into `MpControls` what a player would press. In each frame `Steer`
 * first brings two remembered places up to date, the post and the refuge. Then it picks one
 * course: out of the fire, at a target, or back to where a mode sent him. `ChooseNear` puts its
 * choice into `MpAim::marked`, from where `BfAssist` reads it, so the choice has to come first.
 */
#include "realtime/control/auto_attack.hpp"

#include <fmt/format.h>

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/fire.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "sim/hero/self_cast.hpp"
#include "sim/rooms/mp_core.hpp"
#include "sim/rooms/self_help.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {

using namespace ZarnMpCore;

void MpAutoAttack::Start() {
    bfAuto = ZARN_MpLab::TestAuto;
}

void MpAutoAttack::ToggleAuto() {
    bfAuto = !bfAuto;
    lab.log.L(fmt::format("BF_AUTO,{},{}", F(lab.SrvNow()), bfAuto ? 1 : 0));
}

void MpAutoAttack::Steer(MpControls& controls) {
    constexpr float kAtPost = 2.0f;  // metres
    const MpPoint own = lab.hero.pred.Place();
    const BfFire fire(lab.Find<MpBattlefield>()->match, lab.link.myTeam);
    const bool isPlaced = lab.entities.Find(lab.link.myEnt) != nullptr;
    // Until the own hero is among the entities his place is not taken for a refuge.
    if (isPlaced && !fire.Reaches(own)) {
        refuge_ = own;
    }
    const bool isFree = !lab.hero.myDead && glm::length(controls.joy) <= 0.1f;
    // A held attack or a lock means that the player has chosen, and AUTO then looks for nobody
    // itself.
    const bool seeks =
        bfAuto && !controls.atkHeld && lab.Find<MpAim>()->bfLock == MpTargetCode::kNone;
    if (!isFree || !seeks || Stage::room.isWar) {
        // The post moves along while the player steers and stays put while AUTO seeks. Otherwise
        // each foe would draw the hero further away.
        post_ = own;
    }
    if (!isFree) {
        return;
    }
    if (seeks && refuge_ && fire.Threatens(own)) {
        post_ = own;  // no soldiers draw the fire any more; he waits at its edge for some
        WalkTo(controls, *refuge_);
    } else if (seeks ? ChooseNear(fire) : controls.atkHeld || bfAuto) {
        BfAssist(controls);
    } else if (seeks && sentTo && Distance(own, *sentTo) > kAtPost) {
        WalkTo(controls, *sentTo);
    }
}

bool MpAutoAttack::ChooseNear(const BfFire& fire) const {
    MpAim& aim = *lab.Find<MpAim>();
    const MpPoint own = lab.hero.pred.Place();
    std::vector<MpTarget> near = MpTargetChoice::NearPost(aim.Targets(), own, post_);
    std::erase_if(near, [&](const MpTarget& target) {
        // Judged from where he would stand to strike, not from where the foe stands.
        return fire.Threatens(own, MpTargetChoice::PlaceBefore(target, own));
    });
    std::erase_if(near, [&](const MpTarget& target) {
        constexpr float kAround = 15.0f;  // metres; soldiers shoot from 11
        const MpPoint at = OnFloor(target.at);
        // A foe 20 m from `sentTo` is left alone, unless the hero can strike it without a step.
        return sentTo && Distance(*sentTo, at) > kAround &&
               !MpTargetChoice::IsInReach(target, Distance(own, at));
    });
    const MpTarget* nearest = MpTargetChoice::Nearest(near, InRoom(own));
    if (nearest != nullptr) {
        aim.marked = *nearest;
    }
    return nearest != nullptr;
}

void MpAutoAttack::BfAssist(MpControls& controls) {
    const std::optional<MpTarget>& target = lab.Find<MpAim>()->marked;
    if (!target) {
        return;
    }
    const MpPoint own = lab.hero.pred.Place();
    const float distance = Distance(own, OnFloor(target->at));
    if (MpTargetChoice::IsInReach(*target, distance)) {
        post_ = own;
        Strike(controls, *target, distance);
    } else {
        const bool isBuilding = target->kind == MpTarget::Structure;
        // The way to a building may end beside it. Others are walked at directly, until a later
        // frame finds them in reach.
        WalkTo(controls, OnFloor(target->at), isBuilding ? MpTargetChoice::ReachOf(*target) : 0.0f);
    }
}

void MpAutoAttack::Strike(MpControls& controls, const MpTarget& target, float distance) const {
    // Set before the checks below, which hold back skills but not the plain attack.
    controls.atkHeld = true;
    const Mover& own = lab.hero.pred;
    if (!bfAuto || target.kind == MpTarget::Structure || own.carry) {
        return;
    }
    // One skill a frame, and the lowest slot that is ready and worth it goes first.
    for (int slot = 0; slot < kSlots; ++slot) {
        const Data::ZarnHeroSlot& skill = controls.myCasts[slot];
        if (skill.autoCast && Cd(own, slot) == 0 && IsWorthCasting(skill, slot, distance)) {
            controls.skL[slot] = true;
            return;
        }
    }
}

bool MpAutoAttack::IsWorthCasting(const Data::ZarnHeroSlot& skill, int slot, float distance) const {
    if (Sim::Strikes(skill)) {
        return SafeReachOf(slot) > distance;
    }
    const Ent* own = lab.entities.Find(lab.link.myEnt);
    // A hero with 40 of 100 has 0.4. One not yet known counts as unhurt, so he wastes no healing.
    const float health =
        own != nullptr ? static_cast<float>(own->hp) / static_cast<float>(own->maxHp) : 1.0f;
    // This skill is ready itself, so `myN - 1` cooling means that all the others are: 3 of 4.
    return IsWorthCastingOnSelf({.health = health,
                                 .isEngaged = true,
                                 .isSpent = CoolingSkills(lab.hero.pred) >= lab.controls.myN - 1},
                                skill);
}

void MpAutoAttack::WalkTo(MpControls& controls, MpPoint goal, float reach) {
    controls.joy = walker_.Towards(lab.Grid(), lab.hero.pred.Place(), goal, lab.link.myTeam, reach);
    // Also overrules an attack held by the player, for this frame, or he would strike at the air
    // on his way.
    controls.atkHeld = false;
}

}  // namespace Orvessa::Keepwright
