/*
 * Poses a figure by choosing one clip per call and setting its time straight from the person's
 * state, so playback keeps no clock of its own. Pose asks Wanted for the clip that fits, Shown
 * falls back to one that is connected, and TimeOf gives the moment within it. The constructor
 * connects the body's clips to the mixer, one input for each CivClip.
 */
#include "home/villagers/civ_poser.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Someone with a barrow has both hands on it; other loads ride on the shoulders.
Ref<AnimationClip> CarryClip(const Civ& civ) {
    const Ref<AnimationClip> pushing = civ.Is("WORKER") ? civ.body->Knows("PUSH") : nullptr;
    return pushing ? pushing : civ.body->clips[C_CARRY];
}

CivClip Wanted(const Civ& civ, bool isMoving) {
    // Fleeing is tested before the load, so someone who flees runs even while `carrying` is set.
    if (isMoving) {
        if (civ.st == St::FLEE) {
            return C_RUN;
        }
        return civ.carrying ? C_CARRY : C_WALK;
    }
    // A smith also looks at his work, as the forge's round has it.
    const bool works = civ.st == St::WORK && !civ.Is("BLACKSMITH");
    return works || civ.lifeMode != LifeMode::None ? C_WORK : civ.act;
}

}  // namespace

CivPoser::CivPoser(const Civ& civ, Handle<Node> model)
    : mixer_(std::make_shared<BlendMixer>(NCLIP)),
      graph_(model, mixer_),
      modelScale_(model->LocalScale().x) {
    for (int slot = 0; slot < NCLIP; ++slot) {
        cp[slot] = mixer_->ConnectClip(slot, civ.body->clips[slot]);
    }
    // Replaces the input that the loop has just filled, so it has to come after it.
    cp[C_CARRY] = mixer_->ConnectClip(C_CARRY, CarryClip(civ));
}

void CivPoser::Pose(const Civ& civ, bool isMoving) {
    if (!graph_.IsValid()) {
        return;
    }
    // SwapWork can change workClip at any time, so it is compared on each call and reconnected
    // only when it differs.
    if (civ.workClip && (!cp[C_WORK] || cp[C_WORK]->Clip() != civ.workClip)) {
        cp[C_WORK] = mixer_->ConnectClip(C_WORK, civ.workClip);
    }
    if (const std::optional<CivClip> slot = Shown(Wanted(civ, isMoving), isMoving)) {
        mixer_->Solo(*slot);
        cp[*slot]->time = TimeOf(*slot, civ);
        graph_.Evaluate();
    }
}

std::optional<CivClip> CivPoser::Shown(CivClip wanted, bool isMoving) const {
    for (const CivClip slot : {wanted, isMoving ? C_WALK : C_IDLE, C_IDLE}) {
        if (cp[slot]) {
            return slot;
        }
    }
    return std::nullopt;
}

float CivPoser::TimeOf(CivClip slot, const Civ& civ) const {
    const float length = std::max(cp[slot]->Clip()->length, 0.1f);
    const auto cycles = [&](float stride) {
        // With a stride of 1.3 at scale 1, 3.25 metres make 2.5 cycles, which puts the clip at
        // half its length. The floor of 0.2 keeps a tiny stride from dividing by zero.
        return length * Repeat(civ.walkDist / std::max(stride * modelScale_, 0.2f), 1);
    };
    switch (slot) {
        case C_WALK:
            return cycles(civ.body->strideWalk);
        case C_CARRY:
            return cycles(civ.body->strideCarry);
        case C_RUN:
            return cycles(civ.body->strideRun);
        case C_PICK:
        case C_DROP:
            return length * Clamp01(civ.t / std::max(civ.dur, 0.1f));
        default:
            break;
    }
    // A crowd must not move as one, but a pastime starts at its beginning.
    const float ahead = civ.lifeMode == LifeMode::None ? 0.37f * static_cast<float>(civ.id) : 0;
    const float pace = slot == C_WORK ? 1 : 0.9f;
    return Repeat(pace * civ.actT + ahead, length);
}

}  // namespace Orvessa::Keepwright
