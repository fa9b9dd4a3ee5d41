// Mixes a hero's clips into one pose. Nothing in it runs by itself: every time is set.
#pragma once

#include "engine/animation/animation_graph.hpp"
#include "engine/math/vectors.hpp"
#include "heroes/figure/core_sequence.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// What a hero's body is busy with, besides standing and walking. Shared by the layers that start,
/// follow and cut actions.
struct HeroAction {
    static constexpr float kNone = -1;

    bool Plays() const { return atkT >= 0; }
    /// A normal attack, or a sect's skill clip, which takes the same slot.
    bool PlaysAttackSlot() const { return Plays() && actIdx == HeroSlot::ATTACK; }
    bool PlaysFixedSkill() const { return Plays() && actIdx > HeroSlot::ATTACK; }
    bool Sk24Active() const { return sk24T >= 0; }

    /// From its beginning, also when one is under way.
    void Start(int slot = HeroSlot::ATTACK) {
        actIdx = slot;
        atkT = 0;
    }
    void Cut() { atkT = kNone; }

    int actIdx = HeroSlot::ATTACK;  ///< `ATTACK` to `SK_C`
    float atkT = kNone;             ///< seconds into the action
    bool contactDone = false;
    float stopT = 0;  ///< what is left of a hit-stop, in which the action stands still
    int skillPhase = 0;

    Vec2 skillFace{0.0f};     ///< on the screen, towards the action's target
    bool sectFaceOn = false;  ///< which holds for the `ATTACK` slot too

    // The charged crescent is laid over all of that.
    float sk24T = kNone;
    float sk24W = 0;
    Vec2 sk24Face{0.0f};
};

/// How a hero's unit moves, measured from frame to frame, and where its model faces.
class HeroMotion {
public:
    static constexpr float STOP_MPS = 0.3f;  ///< no faster than this, a hero has stopped
    static constexpr float RUN_ABOVE_MPS = 2.6f;

    enum class Forced { None, Walk, Run };

    /// `M` is the figure's world units for each metre.
    HeroMotion(Vec3 position, float M, bool isSect);

    // The steps of a frame, in this order.
    void Measure(Vec3 position, Handle<ZARN_DirSprite> driver, float dt);
    void Turn(const HeroAction& action, Handle<ZARN_DirSprite> driver, float dt);
    /// Until this step, `LocoMps` is that of the frame before.
    void Advance(float dt);

    Quat Facing() const { return Euler(0, yaw + faceOffsetDeg_, 0); }
    bool IsStopped() const { return LocoMps <= STOP_MPS; }
    /// 0..1 through a cycle of that many metres.
    float Phase(float stride) const { return Repeat(walkDist / stride, 1); }

    bool moving = false;
    bool runs = false;
    float LocoMps = 0;   ///< its smoothed speed, in metres a second
    float yaw = 180;     ///< degrees; 180 faces the viewer
    float idleT = 0;     ///< seconds since it was built
    float walkDist = 0;  ///< metres of ground walked and run

    // For callers whose figure has no driver.
    Forced forcedState = Forced::None;
    bool forceYaw = false;
    float forcedYawDeg = 0;

private:
    std::optional<Vec2> Heading(const HeroAction& action, Handle<ZARN_DirSprite> driver) const;

    const float worldPerMetre_;
    const bool isSect_;
    const bool isNative_;
    const float faceOffsetDeg_;
    Vec2 lastPos_;
    Vec2 step_{0.0f};  ///< of this frame, in world units
    float speed_ = 0;  ///< world units a second
    float yawTarget_ = yaw;
};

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
