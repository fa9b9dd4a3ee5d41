/*
 * Runs one charged cast from the press to the fade-out, together with the glow on the blade. A
 * press starts the clip before the server has answered; acceptance commits it, while refusal or a
 * long silence fades it out. In each frame the weights move the clip on, the next step works on
 * the posed blade to show the charge and release the strike, and the tail stores the tip's place
 * for the following frame. A record that is reset with each cast keeps its one-time events from
 * repeating.
 */
#include "heroes/crescent/charged_crescent.hpp"

#include "core/format.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/blade/blade_measure.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/crescent/edge_lift_wave.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/room_effects/wow_layer.hpp"
#include "heroes/signals.hpp"

namespace Orvessa::Keepwright {

// ---- ChargeGlow

namespace {

constexpr float kUnseen = 0.01f;
constexpr float kPlainlySeen = 0.3f;
constexpr int kSegments = 6;
constexpr float kStartsAt = 0.3f;  ///< of the way from root to tip
constexpr float kLift = 0.012f;    ///< metres off the blade's axis
/// Metres towards the camera. That does not move it in the picture, but out of the steel.
constexpr float kInFront = 0.15f;

}  // namespace

void ChargeGlow::Sk24Charge(float level) {
    // Without all the marks there is no blade to draw along, so this counts as unlit.
    if (level <= kUnseen || !rig_.marks.HasWholeBlade()) {
        if (skChargeMR_ && skChargeMR_->mesh->VertexCount() > 0) {
            ClearRibbon(*skChargeMR_);
        }
        return;
    }
    // Made at the first visible level, so a figure that does not charge has no ribbon.
    if (!skChargeMR_) {
        skChargeMR_ = MakeRibbon(
            {.name = "~SK24_Charge", .parent = rig_.room.GetNode(), .layer = HeroRoom::LAYER},
            isLine_ ? EdgeLiftArt::PBuild().pMatCharge : Material::DefaultSprite());
    }
    if (level > kPlainlySeen && !std::exchange(skChargeLogged_, true)) {
        Sk24Ev(rig_, "CHARGE_VISIBLE a=" + Format::Number(level, "0.00"));
    }
    Draw(ClearRibbon(*skChargeMR_), level);
}

/// Across the blade as the camera sees it, towards the edge.
Vec3 ChargeGlow::Side() const {
    const Vec3 middle = rig_.marks.mMid->Position();
    const Vec3 axis = Normalized(rig_.marks.mTip->Position() - middle);
    const Vec3 edge = ProjectOnPlane(rig_.marks.mEdge->Position() - middle, axis);
    // Square to both the blade and the view, which keeps the ribbon's full width facing the
    // camera.
    const Vec3 across = Cross(axis, rig_.room.GetCamera()->GetNode()->Forward());
    return DirectionOr(Dot(across, edge) < 0 ? -across : across, edge);
}

void ChargeGlow::Draw(MeshData& mesh, float level) const {
    const Vec3 root = rig_.marks.mRoot->Position();
    const Vec3 tip = rig_.marks.mTip->Position();
    const Vec3 side = Side();
    const Vec3 offset = side * kLift - rig_.room.GetCamera()->GetNode()->Forward() * kInFront;
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (int station = 0; station <= kSegments; ++station) {
        // Seven rows, from 0.3 of the way to the tip itself.
        const float along = Lerp(kStartsAt, 1.0f, static_cast<float>(station) / kSegments);
        const Vec3 point = Lerp(root, tip, along) + offset;
        const float alpha = std::min((along * 0.85f + 0.35f) * level, 1.0f);
        if (isLine_) {
            const Vec3 half = side * (0.018f + 0.035f * along * level);
            const Color rim{1, 0.9f, 0.62f, alpha};
            strip.Row({{point + half, rim, {along, 0}},
                       {point, {1, 0.95f, 0.8f, alpha}, {along, 0.5f}},
                       {point - half, rim, {along, 1}}});
        } else {
            // Wider towards the edge than the back, where it is cut to 0.35 of the width.
            const Vec3 half = side * (0.04f + 0.08f * along * level);
            strip.Row({{point + half, {1, 0.8f, 0.32f, 0}},
                       {point, {1, 0.86f, 0.45f, alpha}},
                       {point - half * 0.35f, {1, 0.72f, 0.25f, 0}}});
        }
    }
}

// ---- When the blade lets go

namespace {

constexpr float kSampleStep = 1.0f / 48;
constexpr float kFirstSample = 0.3f;
// The steps before this time are not judged. The first of them is measured from the origin instead
// of a real pose, so it could otherwise win.
constexpr float kFirstJudged = 0.4f;
constexpr float kLastSample = 1.35f;
// The fastest time is held between this and `kLatest`: a peak at 1.1 s releases at 1, and one at
// 0.9 stays as it is.
constexpr float kEarliest = 0.8333334f;
constexpr float kLatest = 1;

float FastestTipTime(HeroRig& rig) {
    PosePeek peek(rig);
    float fastestAt = SK_RELEASE_AUTHORED;
    float longestStep = -1;
    Vec3 before{0};
    for (float time = kFirstSample; time <= kLastSample; time += kSampleStep) {
        peek.ShowInput(HeroSlot::SK24, time);
        const Vec3 tip = rig.marks.mTip->Position();
        const float step = Distance(tip, std::exchange(before, tip));
        if (time >= kFirstJudged && step > longestStep) {
            longestStep = step;
            // The step covers the span since the last sample, so its middle is taken: a step that
            // ends at 0.925 counts as 0.915.
            fastestAt = time - kSampleStep / 2;
        }
    }
    return fastestAt;
}

/// When the crescent leaves the blade: the time in the clip at which the blade's tip is fastest,
/// held near the authored one. It poses the figure some fifty times, and leaves it as it was.
float Sk24DeriveRelease(HeroRig& rig) {
    using Format::Number;
    // The tip is what gets measured, so without it the authored time stands.
    if (!rig.marks.mTip) {
        Sk24Ev(rig, "EV SK24_RELEASE_DERIVE bo qua (chua co MARK)");
        return SK_RELEASE_AUTHORED;
    }
    const float fastest = FastestTipTime(rig);
    const float release = Clamp(fastest, kEarliest, kLatest);
    Sk24Ev(rig, fmt::format(
                    "EV SK24_RELEASE_DERIVE dinh toc mui t={} (f{}) -> dung t={} | mốc duyệt f23",
                    Number(fastest, "0.000"), Number(SkillFrameAt(fastest), "0.0"),
                    Number(release, "0.000")));
    return release;
}

}  // namespace

// ---- ChargedCrescent

namespace {

// Levels of the glow.
constexpr float kGlowAtPress = 0.18f;
constexpr float kFaintGlow = 0.05f;
constexpr float kGlowGain = 0.85f;

}  // namespace

// `options_` is read while `sounds_` and `glow_` are built, so it has to be declared before them.
// A figure whose graph lacks this slot gets no strike, and the calls that start or feed a cast
// then do nothing.
ChargedCrescent::ChargedCrescent(HeroRig& rig)
    : rig_(rig), sounds_(rig, options_.SkL("audio")), glow_(rig, options_.PROD24()) {
    if (rig.graph.Has(HeroSlot::SK24)) {
        strike_.emplace(rig, options_, sounds_);
    }
}

bool ChargedCrescent::Sk24Predict(Vec3 direction) {
    if (!strike_) {
        return false;
    }
    // Worked out at the first press and kept, since it poses the figure some fifty times.
    if (!sk24ReleaseT_) {
        sk24ReleaseT_ = Sk24DeriveRelease(rig_);
    }
    // A cast that is already fading out may be replaced at once. One in full course is either
    // protected, and the press is dropped, or restarted, depending on the guard option.
    if (Runs() && !cast_.sk24ExitT) {
        if (CrescentOptions::SK24GUARD()) {
            ++CrescentStats::Sk24PredictIgnored;
            Sk24Ev(rig_, "PREDICT_IGNORED_ACTIVE");
            CrescentEvents::stageReached.Raise("SK24_PREDICT_IGNORED");
            return false;
        }
        ++CrescentStats::Sk24Restarts;
        Sk24Ev(rig_, "RESTART_ACTIVE_CAST (hanh vi cu)");
    }
    // Clears the commit, the hold, the exit timer and the one-time flags of the last cast.
    cast_ = {};
    rig_.layers.fixedSkills->Interrupt();
    rig_.action.Cut();
    rig_.action.sk24T = 0;
    rig_.action.sk24Face = Vec2(direction);
    strike_->BeginCast();
    glow_.BeginCast();
    Sk24Ev(rig_, "INPUT_PREDICT");
    CrescentEvents::stageReached.Raise("SK24_PREDICT");
    // Shows the glow with the press itself instead of waiting for the next Sk24After.
    if (options_.ChargesAtOnce()) {
        glow_.Sk24Charge(kGlowAtPress);
        sounds_.Sk24Sfx("TEMP_PROC_cloth", 0.7f);
    }
    return true;
}

void ChargedCrescent::Sk24Accept(Vec3 origin, Vec3 stripEnd) {
    if (!strike_) {
        return;
    }
    const Vec3 direction = stripEnd - origin;
    // An acceptance without a running cast starts one here, so the checks above apply to it too.
    if (!Runs()) {
        Sk24Predict(direction);
    }
    // A second acceptance of the same cast aims again but is not counted again.
    if (!std::exchange(cast_.sk24Commit, true)) {
        ++CrescentStats::Sk24Commits;
    }
    strike_->Aim(origin, stripEnd);
    // A strip without length gives no direction, so the facing from the press is kept.
    if (HasDirection(direction)) {
        rig_.action.sk24Face = Vec2(direction);
    }
    Sk24Ev(rig_, "SERVER_ACCEPT");
    CrescentEvents::stageReached.Raise("SK24_COMMIT");
}

void ChargedCrescent::Sk24Reject() {
    // Once committed, a cast plays on whatever is refused later.
    if (Runs() && !cast_.sk24Commit) {
        ++CrescentStats::Sk24Cancels;
        Cancel("SERVER_REJECT_CANCEL", "SK24_REJECT_CANCEL");
    }
}

void ChargedCrescent::Sk24Confirm(std::span<const CrescentTarget> targets, float damage) {
    if (strike_) {
        // The hits are handed over here and appear when Sk24After finds them due.
        strike_->Expect(targets, damage);
        Sk24Ev(rig_, fmt::format("SERVER_HITS n={}", targets.size()));
    }
}

bool ChargedCrescent::Sk24MoveLocked() const {
    constexpr float kLockAfterRelease = 0.2f;  // seconds
    // Before the release there is no time since it, so 0 stands in and the lock holds. It ends 0.2
    // s after the release, or as soon as the cast starts to fade out.
    return Runs() && !cast_.sk24ExitT && strike_->SinceRelease().value_or(0) < kLockAfterRelease;
}

void ChargedCrescent::Sk24Weights(float dt) {
    if (!rig_.action.Sk24Active()) {
        return;
    }
    if (cast_.sk24ExitT) {
        FadeOut(dt);
    } else {
        Advance(dt);
    }
    HeroGraph& graph = rig_.graph;
    for (int input = 0; input < HeroSlot::SK24; ++input) {
        // Scales whatever weight is there now, so the other inputs must be set anew before each
        // call. At a weight of 0.5, an input left at 1 would drop to 0.5 and then to 0.25.
        graph.SetWeight(input, graph.Weight(input) * (1 - rig_.action.sk24W));
    }
    graph.SetT(HeroSlot::SK24, rig_.action.sk24T);
    graph.SetWeight(HeroSlot::SK24, rig_.action.sk24W);
}

void ChargedCrescent::Sk24After() {
    if (!strike_) {
        return;
    }
    if (Runs()) {
        // Rolls first, because the glow and the strike below read the blade's marks.
        RollBlade();
    }
    const bool gathers = Runs() && !strike_->SinceRelease();
    if (gathers && options_.SkL("charge")) {
        ShowCharge();
    } else {
        glow_.Sk24Charge(0);
    }
    // An uncommitted cast does not strike, however far its clip has come.
    if (gathers && cast_.sk24Commit) {
        Strike();
    }
    // Outside the conditions above, so hits can still fall due after the cast has ended.
    strike_->ShowDueHits();
}

void ChargedCrescent::Sk24Tail(float dt) {
    if (!strike_) {
        return;
    }
    // Needs the tip of the frame before, so it comes ahead of the update at the end. Sk24Release
    // gets that same older place, as long as Sk24After runs before this.
    Sk24Measure(rig_, prevTipRoomSk_, dt);
    strike_->Tick(dt);
    if (rig_.marks.mTip) {
        prevTipRoomSk_ = rig_.marks.mTip->Position();
    }
}

void ChargedCrescent::PutOut() {
    strike_.reset();
    // Sk24MoveLocked uses the strike of a running cast without testing it, so the clip has to end
    // along with the strike.
    rig_.action.sk24T = HeroAction::kNone;
}

void ChargedCrescent::Cancel(std::string_view event, std::string_view stage) {
    cast_.sk24Cancel = true;
    // From here on Sk24Weights fades instead of advancing, which freezes the clip at its present
    // pose.
    cast_.sk24ExitT = 0;
    Sk24Ev(rig_, event);
    CrescentEvents::stageReached.Raise(stage);
}

void ChargedCrescent::Advance(float dt) {
    constexpr float kFadeIn = 0.1f;    // seconds
    constexpr float kLongestHold = 1;  // seconds
    HeroAction& action = rig_.action;
    action.sk24W = std::min(action.sk24W + dt / kFadeIn, 1.0f);
    // The clip waits here for the server. An answer that came earlier means no pause at all; a
    // later one lets the clip go on from the same pose; and after more than 1 s the cast is
    // cancelled.
    if (action.sk24T >= SK_HOLD_T && !cast_.sk24Commit) {
        cast_.sk24Hold += dt;
        if (cast_.sk24Hold > kLongestHold) {
            Cancel("NO_SERVER_ANSWER", "SK24_TIMEOUT_CANCEL");
        }
        return;
    }
    action.sk24T += dt;
    if (action.sk24T >= SK_END_T) {
        // Held at the end, so the fade-out blends away from the last pose.
        action.sk24T = SK_END_T;
        cast_.sk24ExitT = 0;
        Sk24Ev(rig_, "END_TO_GUARD");
    }
}

void ChargedCrescent::FadeOut(float dt) {
    constexpr float kFadeOut = 0.3f;        // seconds
    constexpr float kCancelFadeOut = 0.2f;  // seconds
    *cast_.sk24ExitT += dt;
    // After 0.1 s a cancelled cast is half faded, while one that ran to its end is a third of the
    // way.
    const float faded = *cast_.sk24ExitT / (cast_.sk24Cancel ? kCancelFadeOut : kFadeOut);
    rig_.action.sk24W = SmoothStep(1, 0, faded);
    if (faded >= 1) {
        // The weight is 0 by now, and Sk24Weights still writes it to the graph in this same call.
        rig_.action.sk24T = HeroAction::kNone;
    }
}

/// Turns the edge into the cut, on top of the clip's pose.
void ChargedCrescent::RollBlade() const {
    constexpr float kRollIn = 0.15f;      // seconds
    constexpr float kRolledUntil = 1;     // seconds into the clip
    constexpr float kUnrolledAt = 1.25f;  // seconds into the clip
    const HeroMarks& marks = rig_.marks;
    const float time = rig_.action.sk24T;
    // Rises over the 0.15 s before the release, stays at 1 until 1 s into the clip and is back to
    // 0 at 1.25 s. Halfway through the rise, 0.075 s before the release, it is 0.5.
    const float rolled = SmoothStep(0, 1, 1 - (SK_RELEASE_T() - time) / kRollIn) *
                         SmoothStep(1, 0, InverseLerp(kRolledUntil, kUnrolledAt, time));
    // Scaled by the clip's weight, so the roll comes and goes with the clip.
    const float degrees = options_.SK24ROLL * rolled * rig_.action.sk24W;
    if (degrees == 0 || !marks.wPivot || !marks.mTip || !marks.mMid) {
        return;
    }
    const Vec3 blade = Normalized(marks.mTip->Position() - marks.mMid->Position());
    // The blade's direction as the pivot sees it. Turning about it rolls the edge and leaves the
    // line of the blade where it was.
    const Vec3 axis = Inverse(marks.wPivot->Rotation()) * blade;
    // Adds to the rotation it finds, so the clip must pose the pivot afresh before each call or
    // the roll would pile up.
    marks.wPivot->SetLocalRotation(marks.wPivot->LocalRotation() * AngleAxis(degrees, axis));
}

void ChargedCrescent::ShowCharge() {
    const bool atOnce = options_.ChargesAtOnce();
    const float time = rig_.action.sk24T;
    const float start = atOnce ? 0 : SK_CHARGE_T1();
    if (time < start) {
        glow_.Sk24Charge(0);
        return;
    }
    if (!std::exchange(cast_.skChargeEv, true)) {
        Sk24Ev(rig_, "EV SK24_EDGE_CHARGE_START");
    }
    const float progress = InverseLerp(start, SK_RELEASE_T(), time);
    if (const Handle<ZARN_WeaponEnergy> energy = rig_.layers.look->WpnEnergy) {
        energy->Charge(progress, /*cap=*/1);
    }
    rig_.layers.wow->WowCharge(progress);

    // The square keeps the light low at first: halfway it is 0.25 * 0.85 + 0.18, about 0.39, when
    // charging at once, and about 0.26 otherwise.
    float glow = progress * progress * kGlowGain + (atOnce ? kGlowAtPress : kFaintGlow);
    const bool isCertain = atOnce && cast_.sk24Commit && time >= SK_COMMIT_T;
    // The flag is spent only once the cast is certain, so a late acceptance still gets its flare.
    if (isCertain && !std::exchange(cast_.sk24CueDone, true)) {
        Sk24Ev(rig_, "COMMIT_CUE");
        glow = 1;  // a flare of one frame
    }
    glow_.Sk24Charge(glow);
}

void ChargedCrescent::Strike() {
    constexpr float kWhooshAt = 0.6466667f;  // seconds into the clip
    const float time = rig_.action.sk24T;
    // Reached by committed casts alone, so a press that is refused makes no whoosh. If the
    // acceptance comes after this moment, the sound plays at once.
    if (time >= kWhooshAt && !std::exchange(cast_.sk24WhooshDone, true)) {
        sounds_.Sk24Sfx("TEMP_PROC_dadao_whoosh_low_heavy", 0.75f);
    }
    // Needs no flag of its own: once the strike reports a time since its release, Sk24After stops
    // calling this.
    if (time >= SK_RELEASE_T()) {
        Sk24Ev(rig_, "EV SK24_RELEASE");
        strike_->Sk24Release(prevTipRoomSk_);
        Sk24Ev(rig_, "EV SK24_PROJECTILE_DEPART");
    }
}

}  // namespace Orvessa::Keepwright
