/*
 * Decides when the hero's swing starts, waits, restarts or is cut, by comparing the simulated unit
 * with the clock of the running attack. A request from the simulation and the tick of each frame
 * can both lead to MxStart, which restarts the action and notes the frame and the place that later
 * checks compare with. A prediction starts the swing ahead of the blow, and the request that
 * follows then only uses it up. Where a swing is refused, dropped or cut, the held damage numbers
 * are let go, because that swing brings no contact to show them.
 */
#include "heroes/attack/mx_attack.hpp"

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/unicode.hpp"
#include "data/constants.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/hooks.hpp"
#include "heroes/signals.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

using namespace MxStats;

namespace MxOptions {

namespace {

// See the functions below.
constexpr OnUnlessZero DefersNumbers{"-zarnmxdefer"};
constexpr OnWhenOne EnergyFollows{"-zarnmxenergy"};
constexpr TextOption TrailStyle{"-zarnmxaccent", "0"};

}  // namespace

bool MX_DEFER() {
    return HeroSwitches::MX_DOWN() && DefersNumbers();
}

bool MX_ENERGY_OK() {
    return !HeroSwitches::MX_DOWN() || EnergyFollows();
}

char MX_ACCENT() {
    // Only the first letter counts, in either case: "both" gives 'B', while "xa" gives '0' because
    // its first match is not at index 0.
    const std::string style = Unicode::ToUpper(TrailStyle());
    return HeroSwitches::MX_DOWN() && style.find_first_of("ABC") == 0 ? style.front() : '0';
}

}  // namespace MxOptions

// ---- RestartFade

namespace {

// Judges a node by its own name alone, so the child of a weapon node still counts as body unless
// its name has such a prefix too.
bool IsBody(const Node& node) {
    constexpr std::string_view kOthers[] = {"WEAPON", "GRIP", "MARK_", "~"};
    return std::ranges::none_of(
        kOthers, [&](std::string_view prefix) { return node.Name().starts_with(prefix); });
}

}  // namespace

void RestartFade::MxSnap(Handle<Node> hips) {
    mxBones_.clear();
    mxBlendT_ = 0;
    seconds_ = MxOptions::MX_XFADE();
    if (!hips) {
        return;
    }
    for (const Handle<Node>& node : hips->Tree()) {
        if (IsBody(*node)) {
            mxBones_.push_back({.node = node,
                                .rotation = node->LocalRotation(),
                                .position = node->LocalPosition()});
        }
    }
}

// Mixes the remembered pose into the one that the bones hold now, so it must run after the clips
// in each frame. With a fade of 0.12 s, 0.06 s after the snap gives a share of 0.5, halfway
// between both poses.
void RestartFade::MxBlend(float dt) {
    // Both values begin at 0, so nothing happens before the first snap, and a fade of 0 seconds
    // never reaches the division below.
    if (mxBlendT_ >= seconds_) {
        return;
    }
    mxBlendT_ += dt;
    const float share = SmoothStep(0, 1, mxBlendT_ / seconds_);
    for (const auto& [node, rotation, position] : mxBones_) {
        if (node) {
            node->SetLocalRotation(Slerp(rotation, node->LocalRotation(), share));
            node->SetLocalPosition(Lerp(position, node->LocalPosition(), share));
        }
    }
}

// ---- MxAttack

namespace {

constexpr float kPatience = 0.6f;

bool UsesTouchControls() {
    return HeroHooks::touchJoystick().has_value();
}

}  // namespace

MxAttack::MxAttack(HeroRig& rig) : rig_(rig), stopsFirst_(STOPFIRST()), wait_(kPatience) {}

bool MxAttack::MxSwinging() const {
    return rig_.action.PlaysAttackSlot();
}

float MxAttack::MxContactT() const {
    constexpr float kWithoutSequence = 0.7f;
    if (!rig_.graph.core) {
        return kWithoutSequence;
    }
    const CoreSeg& first = rig_.graph.core->coreSegs.front();
    // A segment that starts at 0.2 with a holdIn of 0.1 and a hitAt of 0.15 gives 0.45 s. A
    // negative hitAt counts as 0.
    return first.start + first.holdIn + std::max(first.hitAt, 0.0f);
}

// The prediction is tested first, since its swing already runs and a second start would replay it.
// An orphan does not count as one, so its request goes on to the other cases.
void MxAttack::MxRequest() {
    const bool wasPredicted = prediction_.IsPending() && !prediction_.IsOrphan();
    prediction_.Drop();
    if (wasPredicted) {
        ++MxConsumed;
        MxEv("DON THAT (da du doan)");
    } else if (stopsFirst_ && rig_.SimMoving()) {
        wait_.Begin();
        MxEv("CHO DUNG");
    } else if (UsesTouchControls() && MxSwinging() && rig_.action.atkT < MxContactT()) {
        // With touch controls, a request before the running swing has landed is a duplicate.
        // Starting again here would take the blade back before its contact.
        ++MxSameFrameDup;
        MxEv(fmt::format("YEU CAU TRUNG (nhat vua bat dau {:.2f} s) -> bo qua", rig_.action.atkT));
    } else {
        MxStart("mo phong" + MxWhyNoPredict());
    }
}

void MxAttack::MxStart(std::string_view why) {
    if (MxPlayerSteering()) {
        ++MxSteerSkips;
        MxEv(fmt::format("DANG LAI BANG CAN -> KHONG VUNG ({})", why));
        ReleaseHits("dang lai");
        return;
    }
    if (UsesTouchControls() && MxSwinging() && mxStartFrame_ == Time::FrameCount()) {
        ++MxSameFrameDup;
        MxEv(fmt::format("BAT DAU trung khung (bo qua) {}", why));
        return;
    }
    if (MxSwinging()) {
        // The pose is taken before the action starts over, while the bones still show the
        // interrupted swing.
        fade_.MxSnap(rig_.FindT("Hips"));
        ++MxRestarts;
    }
    rig_.action.Start();
    mxMoveCut_ = 0;
    mxSwPos_ = MxSimPos();
    mxStartFrame_ = Time::FrameCount();
    if (rig_.IsHero()) {
        MxLastStartFrame = mxStartFrame_;
        ++MxStarts;
    }
    MxEv(fmt::format("BAT DAU {}", why));
    AttackEvents::swingStarted.Raise(rig_);
}

// The order matters: cuts and orphans drop their prediction before the last test, so that a new
// one can be made in the same tick.
void MxAttack::MxTick(float dt) {
    MxNumbers::MxHitQTick();
    TickWaitingRequest();
    CutIfMoving(dt);
    if (prediction_.IsOrphan()) {
        prediction_.Drop();
        ++MxOrphans;
        MxEv("DU DOAN mo coi");
    }
    if (!prediction_.IsPending()) {
        Predict();
    }
}

void MxAttack::TickWaitingRequest() {
    const StopWait::Outcome outcome = wait_.Tick(rig_.SimMoving());
    if (outcome == StopWait::Outcome::Dropped) {
        ++MxDropped;
        MxEv("VAN DI -> BO NHAT HINH");
        ReleaseHits("bo nhat");
    } else if (outcome == StopWait::Outcome::Stopped) {
        ++MxDeferred;
        MxStart("da dung");
    }
}

// Cuts a swing on either of two measures: more than 0.1 s of unbroken walking, or a distance from
// where the swing began. One frame of standing resets the time but not the distance. With frames
// of 0.03 s the time runs 0.03, 0.06, 0.09, 0.12, and the fourth frame cuts.
void MxAttack::CutIfMoving(float dt) {
    constexpr float kLongestWalk = 0.1f;
    constexpr float kMostSlide = 0.02f * Data::gridCellSize;
    mxMoveCut_ = MxSwinging() && rig_.SimMoving() ? mxMoveCut_ + dt : 0;
    if (!MxSwinging()) {
        return;
    }
    const std::optional<Vec2> place = MxSimPos();
    const bool slid = place && mxSwPos_ && Distance(*place, *mxSwPos_) > kMostSlide;
    if (!slid && mxMoveCut_ <= kLongestWalk) {
        return;
    }
    if (rig_.IsHero()) {
        MxSlideCuts += slid ? 1 : 0;
        ++MxCuts;
    }
    MxEv("DI TIEP -> CAT NHAT");
    mxMoveCut_ = 0;
    // The cut swing may be the predicted one. If its prediction stayed, the coming request would
    // count as already shown and start nothing.
    prediction_.Drop();
    rig_.action.Cut();
    ReleaseHits("cat nhat");
}

void MxAttack::Predict() {
    constexpr float kAfterContact = 0.05f;
    const HeroAction& action = rig_.action;
    const std::optional<Vec2> place = MxSimPos();
    if (!place || action.Sk24Active() || Stage::RunningBattle()->end) {
        return;
    }
    // The exchange stores the new place on each pass, even when no prediction follows. The far-off
    // first value makes the first pass count as moved. The limit is a squared length, so it stands
    // for a step of 0.0001.
    const bool moved = LengthSquared(*place - std::exchange(mxLastSimPos_, *place)) >= 1e-8f;
    const bool isBusy =
        action.PlaysFixedSkill() || (MxSwinging() && action.atkT < MxContactT() + kAfterContact);
    const std::optional<float> lead = SecondsToBlow(*rig_.SimUnit());
    // Starts as soon as the blow is no further away than the blade: with a contact at 0.45 s, a
    // lead of 0.44 s starts the swing now and the two meet about 0.01 s apart.
    if (!moved && !isBusy && lead && *lead <= MxContactT()) {
        prediction_.Make();
        ++MxPredicted;
        MxStart(fmt::format("du doan {:.2f}", *lead));
    }
}

std::optional<Vec2> MxAttack::MxSimPos() const {
    const Sim::Unit* unit = rig_.SimUnit();
    return unit ? std::optional(Vec2(unit->position.x, unit->position.y)) : std::nullopt;
}

bool MxAttack::MxPlayerSteering() const {
    constexpr float kLeastPush = 0.2f;
    const Sim::Unit* unit = rig_.SimUnit();
    return HeroHooks::touchJoystick().value_or(0) >= kLeastPush && unit && unit->zarnManual &&
           (unit->zarnDirX != 0 || unit->zarnDirY != 0);
}

std::string MxAttack::MxWhyNoPredict() const {
    const Sim::Unit* unit = Stage::HeroUnit();
    if (!unit) {
        return Stage::RunningBattle() ? " (khong hero)" : " (khong sim)";
    }
    return fmt::format(
        " (khong du doan: tgt {} moving {} path {} range {:.1f} timer {:.2f}/{:.2f})", unit->target,
        Format::Bool(unit->moving), Format::Bool(unit->path.has_value()), unit->unit.attackRange,
        unit->attackTimer, unit->unit.attackSpeed);
}

void MxAttack::ReleaseHits(std::string_view why) const {
    if (rig_.IsHero()) {
        MxNumbers::MxReleaseHits(why);
    }
}

void MxAttack::MxEv(std::string_view event) const {
    MxStats::MxEv(rig_.action.atkT, event);
}

}  // namespace Orvessa::Keepwright
