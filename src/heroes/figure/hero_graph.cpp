/*
 * Turns what a hero does into clip weights and times, and those into one pose. `Ease` moves a raw
 * weight per slot towards the wanted slot; `Apply` divides these by their sum and writes them to
 * the mixer with the clip times; `Evaluate` then poses the bones. With a core sequence, extra
 * inputs replace the attack slot and, if there is a guard, the idle. Layers may change the mixer
 * between `Apply` and `Evaluate`, but the raw weights in `w` carry over from frame to frame.
 */
#include "heroes/figure/hero_graph.hpp"

#include <numeric>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "figures/figure_view.hpp"
#include "heroes/figure/hero_models.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

using namespace HeroSlot;

namespace {

/// A hero at rest plays its idle clip and nothing over it.
constexpr OnWhenOne KeepsIdlePure{"-zarnpureidle"};

// Serves both as the sum below which nothing counts as showing, and as the smallest divisor in
// `Share`.
constexpr float kNoWeight = 0.0001f;

// Empty for a hero with a code, for an empty switch, and for a text that cannot be parsed, which
// is also logged. The constructor then makes the smaller mixer.
std::optional<CoreSequence> SequenceFor(const std::string& code) {
    const std::string text = HeroSwitches::CORESEQ();
    if (!code.empty() || text.empty()) {
        return std::nullopt;
    }
    std::optional<CoreSequence> sequence = CoreSequence::ParseCore(text);
    if (sequence) {
        Log::Info("[ZARN3D] CORESEQ {} | tong {} s", text,
                  Format::Number(sequence->coreLen, "0.000"));
    } else {
        Log::Warning("[ZARN3D] CORESEQ {} sai -> bo chuoi don", text);
    }
    return sequence;
}

}  // namespace

float HeroGraph::GuardTime(float idleT) {
    constexpr float kRate = CoreSequence::kFramesPerSecond;
    // Frames count from 1, so frame 46 lies 45 frames into the clip. The swing adds 0 to 26 frames
    // and returns, reaching frame 72 at 71 frames in; a full cycle lasts 52 frames.
    return (GUARD_F0 - 1) / kRate + PingPong(idleT, (GUARD_F1 - GUARD_F0) / kRate);
}

// Keeps the mixer's weights and times only; `w` and `coreW` are not among them.
HeroGraph::Borrowed::Borrowed(HeroGraph& graph) : graph_(graph) {
    for (int input = 0; input < graph.mixer_->InputCount(); ++input) {
        inputs_.emplace_back(graph.Weight(input), graph.TimeOf(input));
    }
}

HeroGraph::Borrowed::~Borrowed() {
    for (int input = 0; input < Count(inputs_); ++input) {
        const auto [weight, time] = inputs_[input];
        graph_.SetWeight(input, weight);
        graph_.SetT(input, time);
    }
}

// `core` is declared before `mixer_` and so is set first, which the mixer's size depends on: 12
// inputs with a sequence, 7 without.
HeroGraph::HeroGraph(Handle<Node> model, HeroClips& clips, const std::string& code)
    : core(SequenceFor(code)),
      clips_(clips),
      mixer_(std::make_shared<BlendMixer>(core ? SK24 + 1 : NCLIP)),
      players_(mixer_->InputCount()),
      graph_(model, mixer_),
      pureIdle_(KeepsIdlePure()) {
    for (int slot = 0; slot < NCLIP; ++slot) {
        Connect(slot, clips.slots.at(slot));
    }
    if (!core) {
        return;
    }
    for (int clip = 0; clip < CoreSequence::kClips; ++clip) {
        Connect(CORE_A + clip, clips.coreClips.at(clip));
    }
    // The first core clip again, on an input of its own, so that the guard can stand at another
    // moment than `CORE_A`.
    Connect(GUARD, clips.coreClips.front());
    if (HeroSwitches::SK24() && clips.sk24Clip) {
        Connect(SK24, clips.sk24Clip);
        Log::Info("[ZARN3D] SK24 clip {} {} s", clips.sk24Clip->Name(),
                  Format::Number(clips.sk24Clip->length, "0.00"));
    }
}

void HeroGraph::Ease(const HeroAction& action, const HeroMotion& motion, float dt) {
    constexpr float kFadeSeconds = 0.15f;
    constexpr float kSkillFadeSeconds = 0.1f;
    const int wanted = WantedSlot(action, motion);
    // The weights move in a straight line: at a `dt` of 0.015 s a step is 0.1, or 0.15 for a
    // skill, so a full fade takes ten frames or seven.
    const float step = dt / (action.actIdx > ATTACK ? kSkillFadeSeconds : kFadeSeconds);
    for (int slot = 0; slot < NCLIP; ++slot) {
        w.at(slot) = MoveTowards(w.at(slot), slot == wanted ? 1.0f : 0.0f, step);
    }
    // Happens when `w` still holds its first zeros and the step is close to 0; idle takes all, so
    // that the shares have something to divide.
    if (std::reduce(w.begin(), w.end()) < kNoWeight) {
        w[IDLE] = 1;
    }
}

void HeroGraph::Apply(const HeroAction& action, const HeroMotion& motion) {
    SetT(IDLE, Repeat(motion.idleT, clips_.Len(IDLE)));
    // The phase sets the place in the cycle: 0.25 of a walk of 1.2 s is 0.3 s.
    SetT(WALK, clips_.Len(WALK) * motion.Phase(clips_.WalkStride));
    SetT(RUN, clips_.Len(RUN) * motion.Phase(clips_.RunStride));
    for (int slot = ATTACK; slot < NCLIP; ++slot) {
        // A slot that the action does not name stands at its start, even while its weight fades
        // out.
        SetT(slot, slot == action.actIdx ? action.atkT : 0);
    }
    for (int slot = 0; slot < NCLIP; ++slot) {
        SetWeight(slot, Share(slot));
    }
    // Must follow the loop above, since it overrides weights that the loop has just written.
    if (core) {
        ApplyCore(action, motion.idleT);
    }
}

void HeroGraph::SetWeight(int input, float weight) {
    if (Has(input)) {
        mixer_->SetWeight(input, weight);
    }
}

void HeroGraph::SetT(int input, float time) {
    if (ClipPlayer* player = PlayerAt(input)) {
        // Held, not wrapped: a clip that loops must be wrapped by the caller, as `Apply` does for
        // idle.
        player->time = Clamp(time, 0.0f, player->Clip()->length);
    }
}

float HeroGraph::Share(int slot) const {
    // A fade that is interrupted can sum to less than 1: 0.5, 0.5 and 0 become 0.4, 0.4 and 0.1
    // after a step of 0.1, and the shares are then 0.44, 0.44 and 0.11.
    return w.at(slot) / std::max(std::reduce(w.begin(), w.end()), kNoWeight);
}

void HeroGraph::CoreWeights(float time, float master) {
    if (core) {
        ShowCore(core->At(time), master);
    }
}

void HeroGraph::ShowCore(const CoreSequence::Mix& mix, float master) {
    // Stored before `master` is applied: with weights of 0.7 and 0.3 and a master of 0.5, the
    // mixer gets 0.35 and 0.15.
    coreW = mix.weights;
    for (int clip = 0; clip < CoreSequence::kClips; ++clip) {
        SetT(CORE_A + clip, mix.times.at(clip));
        SetWeight(CORE_A + clip, mix.weights.at(clip) * master);
    }
}

bool HeroGraph::SetAttackClip(const Clip& clip) {
    if (!clip || clip == clips_.slots[ATTACK] || !IsValid()) {
        return false;
    }
    // The clip and its player change together, so that `Len(ATTACK)` and the mixer speak of the
    // same clip.
    clips_.slots[ATTACK] = clip;
    Connect(ATTACK, clip);
    return true;
}

ClipPlayer* HeroGraph::PlayerAt(int input) const {
    return InRange(input, players_) ? players_[input].get() : nullptr;
}

void HeroGraph::Connect(int input, const Clip& clip) {
    players_.at(input) = mixer_->ConnectClip(input, clip);
}

// An action without a clip falls through to the gait. A run without a clip becomes a walk, but
// without a walk clip a moving hero idles, even if it has a run.
int HeroGraph::WantedSlot(const HeroAction& action, const HeroMotion& motion) const {
    if (action.Plays() && Has(action.actIdx)) {
        return action.actIdx;
    }
    if (!motion.moving || !Has(WALK)) {
        return IDLE;
    }
    return motion.runs && Has(RUN) ? RUN : WALK;
}

void HeroGraph::ApplyCore(const HeroAction& action, float idleT) {
    // The core clips play the attack in place of the slot's own, and the guard the idle.
    SetWeight(ATTACK, 0);
    // Outside an attack the core rests at time 0 while it fades. `Share` reads `w` and not the
    // mixer, so clearing the attack input above does not lower it.
    CoreWeights(action.PlaysAttackSlot() ? action.atkT : 0, pureIdle_ ? 1 : Share(ATTACK));
    if (pureIdle_) {
        SetWeight(IDLE, 0);
        SetWeight(WALK, 0);
        SetWeight(GUARD, 0);
    } else if (Has(GUARD)) {
        SetWeight(IDLE, 0);
        SetT(GUARD, GuardTime(idleT));
        // Takes over the whole share of the idle, so the total weight stays the same.
        SetWeight(GUARD, Share(IDLE));
    }
}

}  // namespace Orvessa::Keepwright
