// Mixes a hero's clips into one pose. Nothing in it runs by itself: every time is set.
#pragma once

#include "engine/animation/animation_graph.hpp"
#include "heroes/figure/core_sequence.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "heroes/figure/hero_motion.hpp"

namespace Orvessa::Keepwright {

class HeroGraph {
public:
    /// The guard stance swings to and fro between these frames of core clip A.
    static constexpr int GUARD_F0 = 46;
    static constexpr int GUARD_F1 = 72;
    /// The time in that clip.
    static float GuardTime(float idleT);

    /// Gives the mixer back its weights and times when it ends; the pose needs an `Evaluate` then.
    class Borrowed {
    public:
        explicit Borrowed(HeroGraph& graph);
        Borrowed(const Borrowed&) = delete;
        ~Borrowed();

    private:
        HeroGraph& graph_;
        std::vector<std::pair<float, float>> inputs_;
    };

    /// The clips must outlive it. Only the hero without a code can have a core sequence.
    HeroGraph(Handle<Node> model, HeroClips& clips, const std::string& code);

    /// False once the figure has died.
    bool IsValid() const { return graph_.IsValid(); }
    void Stop() { graph_ = {}; }

    // ---- The steps of a frame, in this order

    /// Moves `w` towards what the hero does.
    void Ease(const HeroAction& action, const HeroMotion& motion, float dt);
    /// Sets the times and weights of the slots, the core clips and the guard.
    void Apply(const HeroAction& action, const HeroMotion& motion);
    /// Writes the pose into the bones. Layers may call it again, to look at another moment.
    void Evaluate() { graph_.Evaluate(); }

    // ---- For layers. An input is a `HeroSlot`; one that is empty or not there is passed over.

    bool Has(int input) const { return PlayerAt(input) != nullptr; }
    float Weight(int input) const { return Has(input) ? mixer_->Weight(input) : 0; }
    void SetWeight(int input, float weight);
    float TimeOf(int input) const { return Has(input) ? PlayerAt(input)->time : 0; }
    /// Held to the clip's length.
    void SetT(int input, float time);
    /// A slot's part of the eased weights, which sum to 1.
    float Share(int slot) const;
    /// The part of walking and running together.
    float WalkShare() const { return Share(HeroSlot::WALK) + Share(HeroSlot::RUN); }

    /// Shows a moment of the core sequence, with `master` as its whole weight.
    void CoreWeights(float time, float master);
    /// Shows a mix of the core clips that was made elsewhere.
    void ShowCore(const CoreSequence::Mix& mix, float master);
    /// False when the slot stays as it is.
    bool SetAttackClip(const Clip& clip);

    const Ref<BlendMixer>& Mixer() const { return mixer_; }
    /// For a mixer of layers that has `Mixer` as its first input.
    void SetOutput(Ref<PoseSource> output) { graph_.SetOutput(std::move(output)); }

    /// The slice layer moves its hits, once, to where the blade is measured to land.
    std::optional<CoreSequence> core;
    /// The eased weight of each slot, before they are made to sum to 1.
    std::array<float, HeroSlot::NCLIP> w{};
    /// The weights that the core clips last had among themselves.
    std::array<float, CoreSequence::kClips> coreW{};

private:
    ClipPlayer* PlayerAt(int input) const;
    void Connect(int input, const Clip& clip);
    int WantedSlot(const HeroAction& action, const HeroMotion& motion) const;
    void ApplyCore(const HeroAction& action, float idleT);

    HeroClips& clips_;
    Ref<BlendMixer> mixer_;
    std::vector<Ref<ClipPlayer>> players_;
    AnimationGraph graph_;
    const bool pureIdle_;  ///< a developer's view of the core pose alone
};

}  // namespace Orvessa::Keepwright
