/*
 * Decides when the combo is asked to swing. Tick looks for a blow that is due soon and starts its
 * swing early; Request then finds that prediction and uses it up instead of swinging again.
 * Requests made on the walk go through the wait first, and a phrase is abandoned when the hero
 * keeps walking. ComboMeasure changes nothing in the combo and only logs it.
 */
#include "heroes/attack/combo_lead.hpp"

#include <fmt/format.h>

#include "heroes/attack/combo_phrases.hpp"
#include "heroes/blade/blade_measure.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ComboStats;

constexpr float STOP_WAIT = 0.6f;
// Compared with the seconds walked without a break during a phrase, so a single short step does
// not end the swing.
constexpr float MOVE_CUT = 0.1f;

}  // namespace

ComboLead::ComboLead(HeroRig& rig) : rig_(rig), stopsFirst_(STOPFIRST()), wait_(STOP_WAIT) {}

void ComboLead::Request() {
    // An active combo is exempt from the wait, since it can queue the request behind its current
    // phrase.
    if (stopsFirst_ && rig_.SimMoving() && !rig_.layers.combo->ComboActive()) {
        wait_.Begin();
        CbEv("CHO DUNG ROI MOI CHEM");
    } else {
        ComboSimRequest();
    }
}

void ComboLead::ComboSimRequest() {
    // One blow must give one swing: the prediction has asked the combo already, so the request
    // only clears it.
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
    // Comes before the test for a pending prediction below, so that a fresh one can be made in the
    // same tick.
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
    // The lead may be absent, and then nothing is predicted. Otherwise the swing starts once the
    // blow is no further off than COMBO_LEAD.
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
        // A prediction may have been made while this request waited, so it is checked again here.
        ComboSimRequest();
    }

    ComboPhrases& combo = *rig_.layers.combo;
    // The way back to the guard does not count as striking, so walking does not cut it.
    const bool walksInPhrase = walks && combo.Strikes() && !rig_.action.Sk24Active();
    movingInPhrase_ = walksInPhrase ? movingInPhrase_ + dt : 0;
    if (movingInPhrase_ > MOVE_CUT) {
        movingInPhrase_ = 0;
        ++SfCut;
        CbEv("DI TIEP -> CAT NHAT");
        combo.Abandon();
    }
}

void ComboLead::ComboMeasure(float dt) {
    constexpr float kNeckRadius = 0.045f;
    const ComboPhrases& combo = *rig_.layers.combo;
    const HeroMarks& marks = rig_.marks;
    if (!combo.options.logs || !combo.ComboActive() || !marks.mTip || !marks.mRoot) {
        return;
    }
    // No gap can be had without the needed nodes, and then the frame gets no row.
    const std::optional<float> neckGap = BladeToNeck(rig_);
    if (!neckGap) {
        return;
    }
    const Vec3 tip = marks.mTip->Position();
    // The neck's radius is taken off the gap, so a gap of 0.05 is logged as 0.005.
    CbLog.AppendLine(fmt::format("F,{:.3f},{},{:.3f},{:.3f},{:.3f},{:.2f}", Time::Now(),
                                 combo.ComboStateName(), combo.PhraseTime(), *neckGap - kNeckRadius,
                                 PivotToHead(rig_), Distance(tip, cbPrevTip_) / dt));
    cbPrevTip_ = tip;
}

}  // namespace Orvessa::Keepwright
