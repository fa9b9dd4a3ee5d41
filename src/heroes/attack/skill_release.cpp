/*
 * Turns the request for a skill into a clip in the `ATTACK` slot and holds back the actions tied
 * to it. SectPlaySkill starts the clip or parks it in `pending_`, from which StartPending takes it
 * later. RelT supplies the release that the wind-up speed, the action queue and WaitRelease all go
 * by. Queued actions run from SectReleaseTick, so it has to be called regularly, while WaitRelease
 * does its own checking once a frame.
 */
#include "heroes/attack/skill_release.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/release_times.hpp"
#include "heroes/attack/swing_start.hpp"
#include "heroes/blade/blade_layer.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/signals.hpp"
#include "launch/option.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

// ---- SkillRelease

namespace {

/// Skills have clips of their own, or those of an attack.
constexpr OnUnlessZero HasClips{"-zarnskillclips"};
// When this is off, QueueSkillRelease refuses every action, IsWindingUp is false and
// EnsureSkillAction does nothing.
constexpr OnUnlessZero MayUseAttack{"-zarnskillact"};

/// A clip's marker says when the skill is released.
constexpr OnUnlessZero ReadsMarkers{"-zarnrelmarker"};

using HeroSlot::ATTACK;

constexpr float kFastestWindup = 3;

SkillRelease::Options ReadOptions() {
    return {.SkillClipsOn = HasClips(),
            .SkillAct = MayUseAttack(),
            .RelMarkerOn = ReadsMarkers(),
            .stopsFirst = STOPFIRST(),
            .measures = BladeLayer::RND01()};
}

}  // namespace

SkillRelease::SkillRelease(HeroRig& rig) : options(ReadOptions()), rig_(rig) {}

float SkillRelease::RelT(const Clip& clip) const {
    if (!clip) {
        return 0;
    }
    // The sources are tried in order: the measured motion, then the marker for sect heroes, then
    // the tables. A negative value means that a source knows nothing and passes the question on.
    float release = options.measures ? KinematicRelease::RndKinRelease(rig_.code, clip) : -1;
    if (release < 0 && options.RelMarkerOn && rig_.IsSect()) {
        release = ReleaseTimes::MarkerOf(rig_.code, clip);
    }
    return release >= 0 ? release : ReleaseTimes::ReleaseOf(clip);
}

void SkillRelease::OnAttackClipSet() {
    if (options.measures) {
        KinematicRelease::RndKin(rig_);
    }
}

Clip SkillRelease::ClipOf(std::string_view skillId) const {
    const auto& clips = rig_.clips.sectSkillClips;
    const std::string_view key = SkillKeyOf(skillId);
    for (const std::string_view name : {key, SkillClipAlias(key)}) {
        if (const auto found = clips.find(name); found != clips.end()) {
            return found->second;
        }
    }
    return nullptr;
}

Clip SkillRelease::NextClipFor(std::string_view skillId) {
    const std::vector<Clip>& advanced = rig_.clips.advSk;
    if (advanced.empty() || !rig_.sect.hasSkillPhrases) {
        return ClipOf(skillId);
    }
    // Takes the advanced clips in turn whatever the skill is: with three of them, the order is 0,
    // 1, 2, 0. The counter moves on even if the cast is later dropped.
    const Clip& clip = advanced[advSkI_++ % Count(advanced)];
    Log::Info("[ADVMOTION] {} {} {} {:.2f}", rig_.code, SkillKeyOf(skillId), clip->Name(),
              clip->length);
    return clip;
}

float SkillRelease::SectPlaySkill(std::string_view skillId, Vec3 target) {
    const bool applies = rig_.IsSect() && options.SkillClipsOn && !skillId.empty();
    const Cast cast{
        .clip = applies ? NextClipFor(skillId) : nullptr, .target = target, .time = Time::Now()};
    if (!cast.clip) {
        return 0;
    }
    const std::string key(SkillKeyOf(skillId));
    // Noted before it is decided whether the skill starts or waits, so SkillJustStarted is true
    // for a waiting skill too and EnsureSkillAction does not ask for it twice.
    lastSkillKey_ = key;
    lastSkillT_ = cast.time;

    const bool isCharge = Strings::Contains(key, "823");
    const bool walks = (options.SkillAct && rig_.SimMoving()) || !rig_.motion.IsStopped();
    // There is room for one waiting cast, so a newer one replaces the older. A key with "823" may
    // start while the hero walks, but it still waits for the release of the skill before it.
    if (options.stopsFirst && PrevSkillBeforeRelease()) {
        pending_ = cast;
        ++SkillQueuedBehind;
        Log::Info("[SECTSKILL] {} cho chieu truoc ra luc", key);
    } else if (options.stopsFirst && !isCharge && walks) {
        pending_ = cast;
        Log::Info("[SECTSKILL] {} cho dung roi moi ra chieu", key);
    } else {
        StartSectSkill(cast, key);
    }
    // The length is the clip's alone; time spent waiting to start is not in it.
    return cast.clip->length;
}

void SkillRelease::StartSectSkill(const Cast& cast, std::string_view label) {
    constexpr float kShortestWindup = 0.05f;
    constexpr float kNoticedLateness = 0.03f;
    constexpr float kLeastLeft = 0.12f;
    rig_.layers.chain->StartAside(cast.clip, cast.target);

    // A late start makes up its delay before the release.
    const float late = Time::Now() - cast.time;
    const float release = RelT(cast.clip);
    windupMul_ = 1;
    if (release > kShortestWindup && late > kNoticedLateness) {
        // With a release at 0.6 s and a start 0.2 s late, the factor is 0.6 / 0.4 = 1.5. At 0.5 s
        // late the divisor is held at 0.12, and the resulting 5 is cut to 3.
        windupMul_ = Clamp(release / std::max(release - late, kLeastLeft), 1, kFastestWindup);
        ++WindupSynced;
        WindupLateMax = std::max(WindupLateMax, late);
    }
    Log::Info("[SECTSKILL] {} {:.2f}s frame={}{}", label, cast.clip->length, Time::FrameCount(),
              windupMul_ > 1
                  ? fmt::format(" | vao tre {:.2f}s -> nen vung x{:.2f}", late, windupMul_)
                  : "");
    AttackEvents::sectSkillStarted.Raise(rig_, cast.clip->Name(), cast.target);
}

float SkillRelease::PendingFor() const {
    // `value()` throws when nothing waits, so check SkillPending first; the same holds for
    // StartPending.
    return Time::Now() - pending_.value().time;
}

void SkillRelease::StartPending(std::string_view reason) {
    // The slot is emptied before the start, so that whatever the start signal triggers no longer
    // sees this cast as waiting.
    const Cast cast = std::exchange(pending_, std::nullopt).value();
    StartSectSkill(cast, fmt::format("{}{}", cast.clip->Name(), reason));
}

bool SkillRelease::SkillJustStarted(std::string_view skillId) const {
    constexpr float kJustNow = 0.9f;
    return SkillKeyOf(skillId) == lastSkillKey_ && Time::Now() - lastSkillT_ < kJustNow;
}

void SkillRelease::EnsureSkillAction(std::string_view skillId, Vec3 target) {
    if (options.SkillAct && !SkillJustStarted(skillId)) {
        SectPlaySkill(skillId, target);
    }
}

void SkillRelease::InterruptSkill() {
    // Has to be read before the cut, which changes the action it depends on.
    const bool wasPlaying = PlaysSkillClip();
    // The waiting actions are discarded without being run.
    relQ_.clear();
    pending_.reset();
    windupMul_ = 1;
    if (wasPlaying) {
        rig_.action.Cut();
        ++SkInterrupted;
    }
    Log::Info("[CASTINT] chieu bi ngat (sim) | dang phat clip chieu {} | bo hang VFX",
              Format::Bool(wasPlaying));
}

bool SkillRelease::Plays(const Clip& clip) const {
    return rig_.action.PlaysAttackSlot() && rig_.clips.slots[ATTACK] == clip;
}

bool SkillRelease::PlaysSkillClip() const {
    return rig_.action.PlaysAttackSlot() && HeroClips::IsSkill(rig_.clips.slots[ATTACK]);
}

bool SkillRelease::SectSkillBusy() const {
    constexpr float kTail = 0.15f;
    return PlaysSkillClip() && rig_.action.atkT < rig_.clips.Len(ATTACK) - kTail;
}

bool SkillRelease::IsWindingUp(float margin) const {
    // With a release at 0.6 s and a margin of 0.05, this holds until the clip reaches 0.65 s.
    return options.SkillAct && PlaysSkillClip() &&
           rig_.action.atkT < RelT(rig_.clips.slots[ATTACK]) + margin;
}

float SkillRelease::SkillWindupDt(float dt) const {
    constexpr float kLongOver = -0.3f;
    constexpr float kTolerance = 0.02f;
    constexpr float kLeastLeft = 0.06f;
    // Seconds of the clip still to go before the release. Once it has passed, or when no skill
    // plays, the step stays as it is.
    const float left = PlaysSkillClip() ? RelT(rig_.clips.slots[ATTACK]) - rig_.action.atkT : 0;
    if (left <= 0) {
        return dt;
    }
    if (const Sim::Unit* unit = rig_.SimUnit()) {
        const float simLeft = static_cast<float>(unit->zarnCastLock) - Battle::ZARN_SKILL_POST;
        // The simulation's time counts unless it ran out more than 0.3 s ago, and the step changes
        // only if the clip lags by over 0.02 s.
        if (simLeft > kLongOver && left > simLeft + kTolerance) {
            ++WindupSynced;
            // With 0.5 s of clip left and 0.25 s in the simulation, the step doubles. This factor
            // replaces `windupMul_` for the frame; the two are not multiplied.
            return dt * Clamp(left / std::max(simLeft, kLeastLeft), 1, kFastestWindup);
        }
    }
    return dt * windupMul_;
}

// ---- Actions that wait for the release

bool SkillRelease::QueueSkillRelease(std::function<void()> action) {
    if (!action || !options.SkillAct) {
        return false;
    }
    // A waiting cast comes before the slot, which may still hold the previous skill's clip.
    const Clip& clip = pending_ ? pending_->clip : rig_.clips.slots[ATTACK];
    if (!HeroClips::IsSkill(clip)) {
        ++RelNoClip;
        return false;
    }
    relQ_.push_back({.clip = clip, .a = std::move(action), .t = Time::Now()});
    ++RelQueued;
    return true;
}

void SkillRelease::SectReleaseTick() {
    // An action may change the queue, so it is searched anew for each.
    for (int left = Count(relQ_); left > 0; --left) {
        const auto due = std::ranges::find_if(
            relQ_, [&](const RelItem& item) { return DueOf(item) != Due::NotYet; });
        if (due == relQ_.end()) {
            return;
        }
        // Taken out of the queue before it runs, because the action may add to the queue or clear
        // it, which would invalidate a reference into it.
        const RelItem item = std::move(*due);
        relQ_.erase(due);
        Run(item);
    }
}

// ---- WaitRelease

namespace {

constexpr float kWaitForClip = 0.8f;

void LogTimer(Handle<ZARN_Char3D> figure, std::string_view skillId, bool hasClip) {
    if (!figure) {
        return;
    }
    const HeroRig& rig = figure->Rig();
    if (hasClip) {
        Log::Info("[SKILLACT] HEN GIO {}: clip chua vao sau 0,8 s (actIdx {} atkT {:.2f} clip {})",
                  skillId, rig.action.actIdx, rig.action.atkT,
                  FullName(rig.clips.slots[HeroSlot::ATTACK]));
    } else {
        Log::Info("[SKILLACT] HEN GIO {}: model {} khong co clip {}", skillId, rig.code,
                  SkillKeyOf(skillId));
    }
}

}  // namespace

SkillRelease::Due SkillRelease::DueOf(const RelItem& item) const {
    // Hides the longer constant of the same name above, which is for WaitRelease.
    constexpr float kWaitForClip = 0.15f;
    constexpr float kLongestWait = 2.2f;
    const float waited = Time::Now() - item.t;
    const bool plays = Plays(item.clip);
    if (plays && rig_.action.atkT >= RelT(item.clip)) {
        return Due::Released;
    }
    const bool isPending = pending_ && pending_->clip == item.clip;
    // The grace period counts from the queuing, not from the cut. A clip cut 0.5 s after its
    // action was queued is therefore gone at the next check, while one still waiting in `pending_`
    // is not.
    if (!plays && !isPending && waited > kWaitForClip) {
        return Due::Gone;
    }
    return waited > kLongestWait ? Due::Overdue : Due::NotYet;
}

void SkillRelease::Run(const RelItem& item) const {
    constexpr int kMostLogs = 80;
    const Due due = DueOf(item);
    // Whatever is due for a reason other than the release counts as a timeout, a cancelled clip
    // included.
    ++(due == Due::Released ? RelOnRelease : RelTimeout);
    if (RelQueued < kMostLogs && rig_.IsHero()) {
        const std::string cause =
            due == Due::Released
                ? fmt::format("khung {:.2f}/{:.2f}", rig_.action.atkT, item.clip->length)
                : (due == Due::Gone ? "clip bi huy" : "qua han");
        Log::Info("[SKILLACT] RA LUC {} clip={} sau {:.2f}s", cause, ShortName(item.clip),
                  Time::Now() - item.t);
    }
    // A standard exception from one action is logged and goes no further, so the rest of the queue
    // still runs.
    try {
        item.a();
    } catch (const std::exception& error) {
        Log::Warning("[SKILLACT] VFX loi: {}", error.what());
    }
}

// The id is taken by value because the coroutine outlives the call, and a view could be left
// dangling across its waits.
Steps WaitRelease(Handle<ZARN_Char3D> figure, std::string skillId, float fallback, float lead) {
    constexpr float kMostOverrun = 1.5f;
    const Clip clip = figure ? figure->Layers().skills->ClipOf(skillId) : nullptr;
    const auto waited = [began = Time::Now()] { return Time::Now() - began; };
    const auto plays = [&] { return clip && figure && figure->Layers().skills->Plays(clip); };

    // Without a clip for this skill there is nothing to wait for, and the timer below starts at
    // once.
    while (clip && !plays() && waited() < kWaitForClip) {
        co_await NextFrame();
    }
    if (!plays()) {
        ++SkWaitTimer;
        LogTimer(figure, skillId, clip != nullptr);
        co_await Seconds(std::max(fallback - lead - waited(), 0.0f));
        co_return;
    }

    const float release = figure->Layers().skills->RelT(clip);
    // Compares the clip's own time, so a hurried wind-up ends the wait sooner. The limit on real
    // time frees the effect if the clip stalls: with a fallback of 0.5 s, that is 2 s after the
    // call.
    while (plays() && figure->Rig().action.atkT < release - lead &&
           waited() < fallback + kMostOverrun) {
        co_await NextFrame();
    }
    ++(plays() ? SkWaitEvent : SkWaitCut);
    Log::Info("[SKILLACT] RA LUC{} khung {:.2f}/{:.2f} clip={} sau {:.2f}s{}",
              lead > 0 ? fmt::format(" -{:.2f}s", lead) : "", release, clip->length,
              ShortName(clip), waited(), plays() ? "" : ", clip bi cat");
}

}  // namespace Orvessa::Keepwright
