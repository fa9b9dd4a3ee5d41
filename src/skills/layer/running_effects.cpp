/*
 * Keeps the playing effects in one list. Play appends, Tick advances those of one group and
 * removes the ones that end, and Clear spares the auras.
 */
#include "skills/layer/running_effects.hpp"

#include "core/log.hpp"
#include "core/lookup.hpp"

namespace Orvessa::Keepwright::Skills {

bool RunningEffects::Effect::Advance(float seconds) {
    // From t0 to t is the stretch of time that this step covers.
    seq.t0 = seq.t;
    seq.t += seconds;
    try {
        const bool goesOn = step(seq);
        // The moves run after the step even when it has just ended the effect.
        for (const auto& move : seq.moves_) {
            move(seq);
        }
        return goesOn;
    } catch (const std::exception& error) {
        // A failing step ends its own effect and leaves the others running.
        Log::Warning("[BENCH] seq loi {}", error.what());
        return false;
    }
}

Seq& RunningEffects::Play(const Aim& aim, EffectStep step, TickGroup group) {
    seqs.push_back(std::make_shared<Effect>(aim, std::move(step), group));
    // The reference outlives growth of the list, since the effect sits behind a shared pointer; it
    // ends with the effect.
    return seqs.back()->seq;
}

void RunningEffects::Tick(TickGroup group, float seconds) {
    // A copy: a step may start effects, or clear them all.
    for (const std::shared_ptr<Effect>& effect : std::vector(seqs)) {
        // The copy still holds effects that an earlier step has cleared, and those must not run.
        const bool runs = Includes(seqs, effect);
        if (runs && effect->group == group && !effect->Advance(seconds)) {
            std::erase(seqs, effect);
        }
    }
}

void RunningEffects::Clear() {
    std::erase_if(seqs, [](const auto& effect) { return effect->group != TickGroup::Aura; });
}

}  // namespace Orvessa::Keepwright::Skills
