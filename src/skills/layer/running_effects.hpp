// The effects that play.
#pragma once

#include <memory>
#include <vector>

#include "skills/layer/tick_group.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

class RunningEffects {
public:
    /// Its first step is in the next frame when an effect starts it.
    Seq& Play(const Aim& aim, EffectStep step, TickGroup group = TickGroup::Skill);

    void Tick(TickGroup group, float seconds);
    /// All but the heroes' auras, which end with their heroes.
    void Clear();
    bool IsEmpty() const { return seqs.empty(); }

private:
    struct Effect {
        Effect(const Aim& aim, EffectStep step, TickGroup group)
            : group(group), seq(aim), step(std::move(step)) {}

        /// False once it has ended, or failed.
        bool Advance(float seconds);

        TickGroup group;
        Seq seq;
        EffectStep step;
    };

    std::vector<std::shared_ptr<Effect>> seqs;
};

}  // namespace Orvessa::Keepwright::Skills
