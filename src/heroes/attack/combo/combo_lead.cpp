/*
 * Times the swings of the combo against the simulation. A swing is started shortly before the blow
 * is due, and the request that follows only confirms it. A first swing asked for on the walk waits
 * until the hero stands, and walking on for too long cuts a phrase short. Tick predicts first and
 * handles the walk second, while ComboMeasure only writes rows to the log.
 */
#include "heroes/attack/combo/combo_lead.hpp"

#include <fmt/format.h>

#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ComboStats;

constexpr float STOP_WAIT = 0.6f;
// Seconds of unbroken walking that a phrase outlives. With frames of 0.04 s the sum goes 0.04,
// 0.08, 0.12, and the third frame cuts.
constexpr float MOVE_CUT = 0.1f;

/// The least gap between the blade and the neck, which ends at the head.
float Clearance(Vec3 root, Vec3 tip, Vec3 neck, Vec3 head) {
    // The blade is sampled at 21 points, both ends included, and each is measured to its
    // projection on the line from neck to head.
    constexpr int kSteps = 20;
    constexpr float kNeckRadius = 0.045f;
    // The floor keeps the division finite when neck and head coincide, as when the caller has no
    // head and passes the neck twice.
    const float lengthSquared = std::max(LengthSquared(head - neck), 1e-8f);
    float least = std::numeric_limits<float>::max();
    for (int step = 0; step <= kSteps; ++step) {
        const Vec3 point = Lerp(root, tip, static_cast<float>(step) / kSteps);
        const Vec3 nearest = Lerp(neck, head, Dot(point - neck, head - neck) / lengthSquared);
        least = std::min(least, Distance(point, nearest));
    }
    // Below zero the blade is inside the neck's radius: a distance of 0.03 gives -0.015.
    return least - kNeckRadius;
}

}  // namespace

ComboLead::ComboLead(HeroRig& rig) : rig_(rig), stopsFirst_(STOPFIRST()), wait_(STOP_WAIT) {}

void ComboLead::Request() {
    // Only a first swing waits. A combo that already runs takes the request at once, even on the
    // walk.
    if (stopsFirst_ && rig_.SimMoving() && !rig_.layers.combo->ComboActive()) {
        wait_.Begin();
        CbEv("CHO DUNG ROI MOI CHEM");
    } else {
        ComboSimRequest();
    }
}

void ComboLead::ComboSimRequest() {
    // The predicted swing is already under way, so passing this request on as well would queue a
    // second phrase for one blow.
    if (prediction_.IsPending()) {
        prediction_.Drop();
        ++CbPreConsumed;
        CbEv("DON THAT (da du doan)");
    } else {
        rig_.layers.combo->ComboRequest();
    }
}

void ComboLead::Tick(float dt) {
    ComboPredict();
    if (stopsFirst_) {
        StopFirstTick(dt);
    }
}

void ComboLead::ComboPredict() {
    if (rig_.action.Sk24Active()) {
        return;
    }
    // Without this drop, an old prediction would swallow the next real request.
    if (prediction_.IsOrphan()) {
        prediction_.Drop();
        ++CbPreOrphan;
        CbEv("DU DOAN mo coi (khong co don)");
    }
    const Sim::Unit* unit = rig_.SimUnit();
    if (prediction_.IsPending() || !unit || Stage::RunningBattle()->end) {
        return;
    }
    ComboPhrases& combo = *rig_.layers.combo;
    // With a lead of 0.55, a blow due in 0.5 s starts the swing now and one due in 0.7 s does not
    // yet. The pending prediction then keeps later frames from asking again.
    if (const auto lead = SecondsToBlow(*unit); lead && *lead <= combo.options.COMBO_LEAD) {
        prediction_.Make();
        ++CbPre;
        CbEv(fmt::format("DU DOAN don sau {:.2f}", *lead));
        combo.ComboRequest();
    }
}

void ComboLead::StopFirstTick(float dt) {
    const bool walks = rig_.SimMoving();
    const StopWait::Outcome outcome = wait_.Tick(walks);
    if (outcome == StopWait::Outcome::Dropped) {
        ++SfDropped;
        CbEv("VAN DI -> BO NHAT HINH");
    } else if (outcome == StopWait::Outcome::Stopped) {
        ++SfDeferred;
        CbEv("DA DUNG -> CHEM");
        // Takes the same way as a direct request, so a prediction made during the wait is used up
        // here too.
        ComboSimRequest();
    }

    ComboPhrases& combo = *rig_.layers.combo;
    const bool walksInPhrase = walks && combo.Strikes() && !rig_.action.Sk24Active();
    // One frame of standing sets the sum back to zero.
    movingInPhrase_ = walksInPhrase ? movingInPhrase_ + dt : 0;
    if (movingInPhrase_ > MOVE_CUT) {
        movingInPhrase_ = 0;
        ++SfCut;
        CbEv("DI TIEP -> CAT NHAT");
        combo.Abandon();
    }
}

void ComboLead::ComboMeasure(float dt) {
    const ComboPhrases& combo = *rig_.layers.combo;
    const HeroMarks& marks = rig_.marks;
    if (!combo.options.logs || !combo.ComboActive() || !marks.mTip || !marks.mRoot) {
        return;
    }
    const Handle<Node> neck = rig_.FindT("Neck");
    const Handle<Node> head = rig_.FindT("Head");
    if (!neck) {
        return;
    }
    const Vec3 tip = marks.mTip->Position();
    const float clearance =
        Clearance(marks.mRoot->Position(), tip, neck->Position(), (head ? head : neck)->Position());
    // -1 marks a missing head or pivot, as no distance is negative.
    const float pivotGap =
        head && marks.wPivot ? Distance(marks.wPivot->Position(), head->Position()) : -1;
    // The last column is the tip's speed, its travel since the last row over dt: 0.05 in 0.02 s
    // gives 2.50.
    CbLog.AppendLine(fmt::format("F,{:.3f},{},{:.3f},{:.3f},{:.3f},{:.2f}", Time::Now(),
                                 combo.ComboStateName(), combo.PhraseTime(), clearance, pivotGap,
                                 Distance(tip, cbPrevTip_) / dt));
    cbPrevTip_ = tip;
}

}  // namespace Orvessa::Keepwright
