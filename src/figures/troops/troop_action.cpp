/*
 * Chooses and times the single action that a troop plays. Decide turns a request into an attack,
 * at once or after the troop has stopped; Advance moves the clip on and frees the slot at its end;
 * Release reports once per attack that a given moment has come. All work on the same slot and its
 * elapsed seconds, and an empty slot means no action.
 */
#include "figures/troops/troop_action.hpp"

#include "engine/scene/time.hpp"
#include "figures/troops/troop_stats.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A troop stops before it strikes.
constexpr OnUnlessZero StopsToStrike{"-zarnnpcstopfirst"};

constexpr float kLongestWait = 0.6f;
constexpr float kLongestWalkInAttack = 0.1f;

}  // namespace

TroopAction::TroopAction(const std::string& kind)
    : kind_(kind), assets_(TroopLibrary::AssetsOf(kind)) {}

bool TroopAction::Decide(bool isAsked, bool isMoving, float delta) {
    if (isAsked && isMoving && StopFirst()) {
        waitingSince_ = Time::Now();
        isAsked = false;
    }
    // EndsWait has to come first. Behind isAsked it would be skipped by the short circuit, and the
    // wait left standing would start a second attack.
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

void TroopAction::Advance(float delta) {
    if (!slot_) {
        return;
    }
    const Ref<AnimationClip>& clip = assets_.clips[*slot_];
    const float length = clip ? clip->length : 0;
    // A missing clip has length 0, so its slot is freed at once. Death stays in its slot, held at
    // its last moment.
    seconds_ = std::min(seconds_ + delta, length);
    if (seconds_ >= length && slot_ != TroopClip::Death) {
        slot_.reset();
    }
}

bool TroopAction::Release(float moment) {
    const bool isDue = IsAttack() && !released_ && seconds_ >= moment;
    released_ |= isDue;
    return isDue;
}

void TroopAction::StartAtk() {
    const bool alternates = assets_.clips[TroopClip::Attack2] && kind_ != "SOLDIER";
    Start(alternates && attacks_++ % 2 == 1 ? TroopClip::Attack2 : TroopClip::Attack);
    if (kind_ == "ARCHER") {
        // Must follow Start, which sets the time to zero.
        seconds_ = ARCHER_LEAD_S;
    }
    released_ = false;
    movingInAttack_ = 0;
}

bool TroopAction::StopFirst() const {
    return kind_ != "ARCHER" && kind_ != "KYBINH" && StopsToStrike();
}

bool TroopAction::EndsWait(bool isMoving) {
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
    // One frame at rest clears the sum, so only an unbroken walk cuts the attack: two frames of
    // 0.06 do.
    movingInAttack_ = IsAttack() && isMoving && StopFirst() ? movingInAttack_ + delta : 0;
    if (movingInAttack_ > kLongestWalkInAttack) {
        slot_.reset();
        ++troopStats.StopCut;
    }
}

}  // namespace Orvessa::Keepwright
