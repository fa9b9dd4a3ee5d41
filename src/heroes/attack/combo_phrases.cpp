/*
 * Plays the combo as a small state machine: a request leads from the guard into B, further ones
 * chain N1 and B by turns, and without one the figure fades back to the guard. ComboTick moves the
 * state and the time on the sequence's timeline, and ComboWeights turns them into a pose for the
 * graph. Each fade starts from a frozen snapshot of what the graph shows. The options, the event
 * log and the pose arithmetic that this needs stand ahead of it.
 */
#include "heroes/attack/combo_phrases.hpp"

#include <numeric>

#include <fmt/format.h>

#include "engine/scene/time.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

using namespace ComboStats;

// ---- ComboOptions

namespace {

/// See `CbLog`.
constexpr OnWhenOne Logs{"-zarncombolog"};

// See the fields that they fill.
constexpr OnWhenOne SingleCut{"-zarnsinglecut"};
constexpr NumberOption ExitFrame{"-zarncomboexit"};
constexpr NumberOption EntryFrame{"-zarncomboentry"};
constexpr NumberOption Lead{"-zarncombolead"};

}  // namespace

ComboOptions ComboOptions::Read() {
    // Holds the defaults of the header, which apply where an option is not given.
    const ComboOptions usual;
    return {.SINGLECUT = SingleCut(),
            .COMBO_EXIT_F = ExitFrame.Or(usual.COMBO_EXIT_F),
            .COMBO_ENTRY_F = EntryFrame.Or(usual.COMBO_ENTRY_F),
            .COMBO_LEAD = Lead.Or(usual.COMBO_LEAD),
            .logs = Logs()};
}

void CbEv(std::string_view event) {
    if (Logs()) {
        CbLog.AppendLine(fmt::format("{:.3f},{}", Time::Now(), event));
    }
}

using HeroSlot::CORE_A;
using HeroSlot::GUARD;

// Snapshot walks the slots from CORE_A up to the guard in one loop and relies on this order.
static_assert(CORE_A + ComboPose::kGuard == GUARD);

// ---- ComboPose

ComboPose ComboPose::Snapshot(const HeroGraph& graph, bool isAtRest) {
    ComboPose pose;
    for (int clip = 0; clip <= kGuard; ++clip) {
        pose.weights[clip] = graph.Weight(CORE_A + clip);
        pose.times[clip] = graph.TimeOf(CORE_A + clip);
    }
    const float sum = std::reduce(pose.weights.begin(), pose.weights.end());
    // Too small a sum would blow up in the division below, so the guard stands in for it.
    if (isAtRest || sum < 0.001f) {
        return ComboPose().FadedTo(kGuard, pose.times[kGuard], 1);
    }
    for (float& weight : pose.weights) {
        weight /= sum;
    }
    return pose;
}

ComboPose ComboPose::FadedTo(int clip, float time, float share) const {
    ComboPose pose = *this;
    // For weights 0.5 and 0.5 and a share of 0.4 to the second clip, the second is cleared, the
    // first becomes 0.5 * 0.6 / 0.5 = 0.6, and the second gets 0.4.
    pose.weights.at(clip) = 0;
    const float others = std::reduce(pose.weights.begin(), pose.weights.end());
    const bool isAlone = others < 0.0001f;
    for (float& weight : pose.weights) {
        weight *= isAlone ? 0 : (1 - share) / others;
    }
    // With no other clip to blend against, the clip takes the full weight whatever the share,
    // which keeps the sum at 1.
    pose.weights[clip] = isAlone ? 1 : share;
    pose.times[clip] = time;
    return pose;
}

void ComboPose::ComboApply(HeroGraph& graph, float master) const {
    CoreSequence::Mix mix;
    std::copy_n(weights.begin(), kGuard, mix.weights.begin());
    std::copy_n(times.begin(), kGuard, mix.times.begin());
    graph.ShowCore(mix, master);
    if (weights[kGuard] > 0) {
        graph.SetT(GUARD, times[kGuard]);
    }
    // Written even at zero, so that a guard shown earlier goes out.
    graph.SetWeight(GUARD, weights[kGuard] * master);
}

// ---- ComboPhrases

namespace {

// The cross-fades, in seconds.
constexpr float CB_ENTER = 0.12f;
constexpr float CB_BN1 = 0.25f;
constexpr float CB_N1B = 0.33333334f;
constexpr float CB_GUARD = 0.33333334f;
constexpr float CB_RETRACT = 0.2f;
/// N1 holds its end for so long, in case another request comes.
constexpr float CB_GRACE = 0.25f;

// Frames count from 1, so frame 1 is second 0 and frame 21 lies 20 frames in.
constexpr float SecondsAt(float frame) {
    return (frame - 1) / CoreSequence::kFramesPerSecond;
}

}  // namespace

std::string ComboPhrases::ComboStateName() const {
    switch (cbState_) {
        case CbState::Phrase:
            return fmt::format("Phrase_{}", NameOf(cbPhrase_));
        case CbState::ToPhrase:
            return fmt::format("ToPhrase_{}", NameOf(cbTarget_));
        default:
            return ComboActive() ? "ToGuard" : "Idle";
    }
}

// Needs a core sequence that has this segment; at() throws otherwise.
const CoreSeg& ComboPhrases::SegmentOf(Phrase phrase) const {
    return rig_.graph.core.value().coreSegs.at(phrase);
}

// The lead-in, holdIn, is left out, as TickToPhrase covers it during the fade: 1.2 s with a
// lead-in of 0.3 leaves 0.9.
float ComboPhrases::PhraseLen(Phrase phrase) const {
    return SegmentOf(phrase).dur - SegmentOf(phrase).holdIn;
}

float ComboPhrases::ExitU() const {
    const CoreSeg& segment = SegmentOf(B);
    const float exit = (SecondsAt(options.COMBO_EXIT_F) - segment.t0) / segment.speed;
    const bool hasHit = segment.hitAt >= 0 && segment.hitAt < exit;
    return std::min(exit + (hasHit ? segment.hold : 0), PhraseLen(B));
}

float ComboPhrases::EntryU() const {
    return SecondsAt(options.COMBO_ENTRY_F);
}

// Starts B when nothing strikes, leaves B at once when its exit has passed, and otherwise queues.
// The queue is a single flag, so several requests during one phrase still bring only one more.
void ComboPhrases::ComboRequest() {
    ++CbRequests;
    if (!Strikes()) {
        EnterFromGuard();
        CbEv("REQ -> B (tu the thu)");
    } else if (cbState_ == CbState::Phrase && cbPhrase_ == B && cbU_ >= ExitU()) {
        LeaveB();
        ++CbLate;
        CbEv(options.SINGLECUT ? "REQ muon -> THU DAO -> B" : "REQ muon trong hap thu B -> N1");
    } else {
        cbQueued_ = true;
        ++CbBuffered;
        CbEv(cbState_ == CbState::Phrase
                 ? fmt::format("REQ dem ({} u={:.2f})", NameOf(cbPhrase_), cbU_)
                 : "REQ dem (dang noi)");
    }
}

void ComboPhrases::Abandon() {
    cbQueued_ = false;
    cbState_ = CbState::Idle;
    rig_.action.Cut();
}

// Also breaks off a fade to the guard. The old state, cbT_ and cbE_ must be read before StartFade,
// which overwrites the state and cbE_.
void ComboPhrases::EnterFromGuard() {
    constexpr float kStillWoundUp = 0.15f;  // seconds after N1
    const bool carries = cbState_ == CbState::ToGuard && cbPhrase_ == N1;
    cbCarry_ = carries ? cbT_ : -1;
    // Soon after N1, B is entered at its entry frame; later, or from rest, it plays from its
    // beginning.
    cbEntryU_ = carries && cbE_ < kStillWoundUp ? EntryU() : 0;
    cbT_ = carries ? cbT_ : 0;
    cbTarget_ = B;
    cbQueued_ = false;
    StartFade(CbState::ToPhrase, CB_ENTER);

    rig_.action.actIdx = HeroSlot::ATTACK;
    rig_.action.atkT = cbT_;
    // The attack slot takes all the weight at once; the soft start comes from the fade inside the
    // pose.
    rig_.graph.w = {};
    rig_.graph.w[HeroSlot::ATTACK] = 1;
}

void ComboPhrases::LeaveB() {
    if (options.SINGLECUT) {
        StartPhrase(B, CB_RETRACT);
        // Must follow StartPhrase, which has just set the entry frame for B. Here B repeats from
        // its beginning.
        cbEntryU_ = 0;
    } else {
        StartPhrase(N1, CB_BN1);
    }
}

void ComboPhrases::StartPhrase(Phrase phrase, float blend) {
    // On the way into B the timeline runs on from where it is. N1 needs no carry, as its time is
    // counted from its own start.
    cbCarry_ = phrase == B ? cbT_ : -1;
    cbEntryU_ = phrase == B ? EntryU() : 0;
    cbTarget_ = phrase;
    cbQueued_ = false;
    StartFade(CbState::ToPhrase, blend);
    CbChains += phrase == N1 ? 1 : 0;
    CbEv(fmt::format("NOI -> {} {:.2f}s", NameOf(phrase), blend));
}

void ComboPhrases::StartGuard() {
    StartFade(CbState::ToGuard, CB_GUARD);
    cbGuardT0_ = cbT_;
    ++CbStops;
    CbEv(fmt::format("VE THE THU sau {}", NameOf(cbPhrase_)));
}

void ComboPhrases::StartFade(CbState state, float seconds) {
    // The snapshot comes before the change of state, since ComboActive() must still tell whether
    // the figure was at rest.
    frozen_ = ComboPose::Snapshot(rig_.graph, !ComboActive());
    cbState_ = state;
    cbE_ = 0;
    cbD_ = seconds;
    cbGrace_ = 0;
}

void ComboPhrases::ComboTick(float dt) {
    if (rig_.action.Sk24Active()) {
        Abandon();
    } else if (cbState_ == CbState::ToPhrase) {
        TickToPhrase(dt);
    } else if (cbState_ == CbState::ToGuard) {
        TickToGuard(dt);
    } else if (cbState_ == CbState::Phrase) {
        cbPhrase_ == B ? TickB(dt) : TickN1(dt);
    }
    // Checked after the tick, so that a combo that has just ended does not write its time over the
    // action.
    if (ComboActive()) {
        rig_.action.atkT = cbT_;
    }
}

void ComboPhrases::TickB(float dt) {
    cbU_ += dt;
    // It stays short of N1's start on the timeline.
    cbT_ = SegmentOf(B).start + std::min(cbU_, PhraseLen(B) - 0.001f);
    // The queue is looked at first. As the exit lies no later than the phrase's end, a waiting
    // request wins over the guard even in the last tick.
    if (cbQueued_ && cbU_ >= ExitU()) {
        LeaveB();
    } else if (cbU_ >= PhraseLen(B)) {
        StartGuard();
    }
}

void ComboPhrases::TickN1(float dt) {
    const CoreSeg& segment = SegmentOf(N1);
    // Stops at the end, so the last pose of N1 stays up while the grace time runs.
    cbU_ = std::min(cbU_ + dt, PhraseLen(N1));
    cbT_ = segment.start + segment.holdIn + cbU_;
    if (cbU_ < PhraseLen(N1)) {
        return;
    }
    cbGrace_ += dt;
    // A request queued during N1 waits for its end and then chains without using up the grace.
    // With ticks of 0.1 s and no request, the third tick at the end reaches 0.3 and starts the
    // guard.
    if (cbQueued_) {
        StartPhrase(B, CB_N1B);
    } else if (cbGrace_ >= CB_GRACE) {
        StartGuard();
    }
}

void ComboPhrases::TickToPhrase(float dt) {
    cbE_ += dt;
    if (cbTarget_ == N1) {
        // Stretches the lead-in of N1 over the fade: halfway through, a lead-in of 0.3 s stands at
        // 0.15. It ends where TickN1 goes on.
        cbT_ = SegmentOf(N1).start + SegmentOf(N1).holdIn * Clamp01(cbE_ / cbD_);
    } else {
        cbT_ = cbCarry_ >= 0 ? cbCarry_ + cbE_ : 0;
    }
    if (cbE_ < cbD_) {
        return;
    }
    cbState_ = CbState::Phrase;
    cbPhrase_ = cbTarget_;
    cbCarry_ = -1;
    // The fade has been showing the clip at this very time, so the phrase goes on without a jump.
    cbU_ = cbEntryU_;
    if (cbPhrase_ == B) {
        cbT_ = cbEntryU_;
    }
    ++(cbPhrase_ == B ? CbHits0 : CbHits1);
    CbEv(fmt::format("VAO {}", NameOf(cbPhrase_)));
}

void ComboPhrases::TickToGuard(float dt) {
    cbE_ += dt;
    // After B the timeline must not run on, as that would be into N1.
    cbT_ = cbGuardT0_ + (cbPhrase_ == N1 ? cbE_ : 0);
    if (cbE_ >= cbD_) {
        // Abandon leaves the graph's weights alone, so the change from attack to idle is made
        // here.
        Abandon();
        rig_.graph.w[HeroSlot::ATTACK] = 0;
        rig_.graph.w[HeroSlot::IDLE] = 1;
        CbEv("THU");
    }
}

void ComboPhrases::ComboWeights() {
    // Also keeps the division below from running before a fade has set its length.
    if (!ComboActive()) {
        return;
    }
    // Eased at both ends: a quarter of the way through the fade the share is about 0.16, and
    // halfway it is 0.5.
    const float share = SmoothStep(0, 1, cbE_ / cbD_);
    ComboPose pose;
    if (cbState_ == CbState::Phrase) {
        const CoreSeg& segment = SegmentOf(cbPhrase_);
        // The pose is still empty, so FadedTo gives this one clip the full weight.
        pose = pose.FadedTo(segment.clip, segment.SrcTime(cbU_), 1);
    } else if (cbState_ == CbState::ToPhrase) {
        const CoreSeg& segment = SegmentOf(cbTarget_);
        // The target stands still at its entry time during the fade and starts to move only with
        // the phrase.
        pose = frozen_.FadedTo(segment.clip, segment.SrcTime(cbEntryU_), share);
    } else {
        pose = frozen_.FadedTo(ComboPose::kGuard, HeroGraph::GuardTime(rig_.motion.idleT), share);
    }
    // The mix is scaled by the attack slot's share, so the combo gives way as a whole when another
    // slot takes over.
    pose.ComboApply(rig_.graph, rig_.graph.Share(HeroSlot::ATTACK));
}

}  // namespace Orvessa::Keepwright
