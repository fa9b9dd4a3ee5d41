// The 3D effects of the sects' skills. See docs/skills.md.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/camera.hpp"
#include "launch/option.hpp"
#include "skills/layer/skill_counts.hpp"
#include "skills/layer/tick_group.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright {

namespace Skills {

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

}  // namespace Skills

/// Plays effects in the 3D world, one step of each a frame. It is made when the first one starts.
class ZARN_SkillBench : public Component {
public:
    /// Skills have 3D effects.
    static constexpr OnWhenOne Flag{"-zarnbench"};
    /// And the 3D world is shown: only then does an effect start.
    static bool On();

    static ZARN_SkillBench& Ensure();

    static Skills::Seq& Play(const Skills::Aim& aim, Skills::EffectStep step,
                             Skills::TickGroup group = Skills::TickGroup::Skill);
    /// Quads within some metres of it come forward, so that no building hides them.
    static void BiasAt(Vec3 point) { Ensure().bias_ = point; }

    static bool IsPlaying() { return _i && !_i->running_.IsEmpty(); }

    /// The 3D world is rebuilt: ends what plays.
    static void ClearAll();
    /// What is alive, in one line for developers.
    static std::string FxSummary();

    static inline Skills::SkillCounts counts;

private:
    static inline Handle<ZARN_SkillBench> _i;

    void OnCreated() override;
    void OnDestroyed() override;
    void Update() override;
    void PreCull(const Camera& camera) const;
    bool IsIdle() const;
    void Clear();

    Skills::RunningEffects running_;
    std::optional<Vec3> bias_;
};

}  // namespace Orvessa::Keepwright
