/*
 * Runs a troop's attacks, flinches and death on a clock, and blends them with idling, walking and
 * running into one pose. TroopAction owns the slot and its seconds; TroopPoser only reads them,
 * together with the gait. Blend sets the weights of the clips and Advance their times, and
 * Evaluate has to follow both for the model to show them. While the slot is empty, or its clip is
 * missing, the gait decides the pose.
 */
#include "figures/troops/troop_poser.hpp"

#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_reports.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A troop stops before it strikes.
constexpr OnUnlessZero StopsToStrike{"-zarnnpcstopfirst"};

}  // namespace

TroopAction::TroopAction(const std::string& kind)
    : kind_(kind), assets_(TroopLibrary::AssetsOf(kind)) {}

bool TroopAction::Decide(bool isAsked, bool isMoving, float delta) {
    if (isAsked && isMoving && StopFirst()) {
        waitingSince_ = Time::Now();
        isAsked = false;
    }
    // EndsWait stands first so that it runs even when a new request comes in. The other way round,
    // a request at a standstill would leave the old wait in place, and that would start a second
    // attack in the next frame.
    const bool starts = EndsWait(isMoving) || isAsked;
    if (starts) {
        StartAtk();
    }
    CutIfWalking(isMoving, delta);
    return starts;
}

void TroopAction::Start(TroopClip::Slot slot) {
    slot_ = slot;
    seconds_ = 0;
}

// A slot without a clip has length 0, so it ends at the first call. Death stays even then.
void TroopAction::Advance(float delta) {
    if (!slot_) {
        return;
    }
    const Ref<AnimationClip>& clip = assets_.clips[*slot_];
    const float length = clip ? clip->length : 0;
    seconds_ = std::min(seconds_ + delta, length);
    if (seconds_ >= length && slot_ != TroopClip::Death) {
        slot_.reset();
    }
}

bool TroopAction::Release(float moment) {
    // Only StartAtk clears the flag. An archer's clock starts at 0.35, so an earlier moment is due
    // at once.
    const bool isDue = IsAttack() && !released_ && seconds_ >= moment;
    released_ |= isDue;
    return isDue;
}

void TroopAction::StartAtk() {
    const bool alternates = assets_.clips[TroopClip::Attack2] && kind_ != "SOLDIER";
    // The counter moves only for kinds that alternate: 0 gives Attack, 1 gives Attack2, 2 gives
    // Attack again.
    Start(alternates && attacks_++ % 2 == 1 ? TroopClip::Attack2 : TroopClip::Attack);
    if (kind_ == "ARCHER") {
        seconds_ = ARCHER_LEAD_S;
    }
    released_ = false;
    movingInAttack_ = 0;
}

bool TroopAction::StopFirst() const {
    return kind_ != "ARCHER" && kind_ != "KYBINH" && StopsToStrike();
}

bool TroopAction::EndsWait(bool isMoving) {
    constexpr float kLongestWait = 0.6f;
    if (!waitingSince_) {
        return false;
    }
    if (!isMoving) {
        waitingSince_.reset();
        ++troopStats.StopDeferred;
        return true;
    }
    if (Time::Now() - *waitingSince_ > kLongestWait) {
        waitingSince_.reset();
        ++troopStats.StopDropped;
    }
    return false;
}

void TroopAction::CutIfWalking(bool isMoving, float delta) {
    constexpr float kLongestWalkInAttack = 0.1f;
    // One frame at a standstill clears the sum. With frames of 0.04 seconds, the third moving one
    // in a row makes 0.12 and ends the attack.
    movingInAttack_ = IsAttack() && isMoving && StopFirst() ? movingInAttack_ + delta : 0;
    if (movingInAttack_ > kLongestWalkInAttack) {
        slot_.reset();
        ++troopStats.StopCut;
    }
}

TroopPoser::TroopPoser(const TroopAssets& assets, Handle<Node> model)
    : assets_(assets),
      graph_(model, mixer_),
      idleRate_(Random::Shared().Range(0.9f, 1.1f)),
      idleSeconds_(Random::Shared().Range(0.0f, 5.0f)),
      runDist_(Random::Shared().Range(0.0f, 2.0f)) {
    for (int slot = 0; slot < TroopClip::kCount; ++slot) {
        players_[slot] = mixer_->ConnectClip(slot, assets.clips[slot]);
    }
}

void TroopPoser::Blend(const TroopAction& action, const TroopGait& gait, float delta) {
    constexpr float kFadeSeconds = 0.12f;
    constexpr float kNoWeight = 0.0001f;
    const Weights wanted = WantedWeights(action, gait);
    float sum = 0;
    for (int slot = 0; slot < TroopClip::kCount; ++slot) {
        // A frame of 0.03 seconds moves a weight by at most 0.25. From idle to an even walk and
        // run that gives 0.75, 0.25 and 0.25, a sum of 1.25, which the division below turns into
        // 0.6, 0.2 and 0.2.
        weights_[slot] = MoveTowards(weights_[slot], wanted[slot], delta / kFadeSeconds);
        sum += weights_[slot];
    }
    // The weights start at zero, and a frame of no length leaves them there. Idle then keeps the
    // sum from being a zero divisor.
    if (sum < kNoWeight) {
        weights_[TroopClip::Idle] = 1;
        sum = 1;
    }
    for (int slot = 0; slot < TroopClip::kCount; ++slot) {
        mixer_->SetWeight(slot, weights_[slot] / sum);
    }
}

void TroopPoser::Advance(const TroopAction& action, const TroopGait& gait, float delta) {
    idleSeconds_ += delta * idleRate_;
    runDist_ += gait.metres;
    walkDist_ += gait.metres;

    const float idleLength = Length(TroopClip::Idle);
    SetCycle(TroopClip::Idle, idleLength > 0 ? idleSeconds_ / idleLength : 0);
    SetCycle(TroopClip::Run, runDist_ / assets_.strideRun);
    SetCycle(TroopClip::Walk, walkDist_ / assets_.strideWalk);
    for (const auto slot :
         {TroopClip::Attack, TroopClip::Hit, TroopClip::Death, TroopClip::Attack2}) {
        if (players_[slot]) {
            players_[slot]->time = action.Slot() == slot ? action.Seconds() : 0;
        }
    }
}

bool TroopPoser::ShowIdle(float seconds) {
    if (!graph_.IsValid() || !players_[TroopClip::Idle]) {
        return false;
    }
    mixer_->Solo(TroopClip::Idle);
    players_[TroopClip::Idle]->time = seconds;
    Evaluate();
    return true;
}

TroopPoser::Weights TroopPoser::WantedWeights(const TroopAction& action,
                                              const TroopGait& gait) const {
    Weights wanted{};
    if (const auto slot = action.Slot(); slot && players_[*slot]) {
        wanted[*slot] = 1;
    } else if (gait.isMoving) {
        wanted[TroopClip::Run] = players_[TroopClip::Walk] ? RunShare(gait.metresPerSecond) : 1;
        wanted[TroopClip::Walk] = 1 - wanted[TroopClip::Run];
    } else {
        wanted[TroopClip::Idle] = 1;
    }
    return wanted;
}

float TroopPoser::RunShare(float metresPerSecond) const {
    // Metres a second.
    constexpr float kUsualWalk = 1;
    constexpr float kUsualRun = 3;
    constexpr float kNarrowestBlend = 0.1f;
    const auto ownSpeed = [this](TroopClip::Slot slot, float stride, float usual) {
        return Length(slot) > 0 ? stride / Length(slot) : usual;
    };
    const float walk = ownSpeed(TroopClip::Walk, assets_.strideWalk, kUsualWalk);
    const float run = ownSpeed(TroopClip::Run, assets_.strideRun, kUsualRun);
    // A walk of 1.2 m/s and a run of 3 m/s make 2.1 m/s an even blend: 0.9 / 1.8. The lower limit
    // keeps the divisor positive when the run is no faster than the walk.
    return Clamp01((metresPerSecond - walk) / std::max(run - walk, kNarrowestBlend));
}

void TroopPoser::SetCycle(TroopClip::Slot slot, float cycles) {
    if (players_[slot]) {
        // 2.25 cycles of a clip of 0.8 seconds give 0.2 seconds.
        players_[slot]->time = Repeat(cycles, 1) * Length(slot);
    }
}

float TroopPoser::Length(TroopClip::Slot slot) const {
    return assets_.clips[slot] ? assets_.clips[slot]->length : 0;
}

}  // namespace Orvessa::Keepwright
