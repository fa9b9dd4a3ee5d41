/*
 * Collects comma-separated rows about the hero's gait in one log that lives as long as the
 * program. `LogLocomotion` reads the rig's weights and speeds as they are at the call, so it
 * belongs after the frame's updates.
 */
#include "heroes/gait/loco_log.hpp"

#include "core/format.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/gait/locomotion.hpp"

namespace Orvessa::Keepwright {

TraceLog& LocoLog() {
    static TraceLog log;
    // Checked at every call, so an emptied log starts with its column names again. They must keep
    // the order of the row's values.
    if (log.Text().empty()) {
        log.AppendLine("t,mps,moving,w_idle,w_walk,w_attack,atkT,combo,sk24,w_legs");
    }
    return log;
}

void LogLocomotion(const HeroRig& rig) {
    using namespace HeroSlot;
    // As long as no hero is registered, any rig may write; after that only the hero's own.
    if (!HeroSwitches::LocoLogOn() || (ZARN_TLSkillFx::Hero() && !rig.IsHero())) {
        return;
    }
    const HeroAction& action = rig.action;
    const auto& weights = rig.graph.w;
    // Slots past `ATTACK` are added to the attack column; `ATTACK` itself gives 0 here, or it
    // would count twice.
    const float skill = action.actIdx > ATTACK ? weights.at(action.actIdx) : 0;
    LocoLog().AppendLine(fmt::format(
        "{:.3f},{:.2f},{},{:.2f},{:.2f},{:.2f},{:.3f},{},{},{:.2f}", Time::Now(),
        rig.motion.LocoMps, Format::Bool(rig.motion.moving), weights[IDLE], weights[WALK],
        weights[ATTACK] + skill, action.atkT, rig.layers.combo->ComboStateName(),
        Format::Bool(action.Sk24Active()), rig.layers.locomotion->LegsWeight()));
}

}  // namespace Orvessa::Keepwright
