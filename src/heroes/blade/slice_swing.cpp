/*
 * Turns a core sequence into a timetable of hits and sounds, and works out how far the blade is
 * turned over at a given moment. A SliceSwing reads the launch options once, at construction, then
 * builds its events from the figure's segments; a figure without a core sequence keeps default
 * options and empty tables. During an attack the times stay fixed while flags and a cursor record
 * progress, so Rearm has to run before the same tables can serve another attack. After a change to
 * the segments, BuildEvents has to run again.
 */
#include "heroes/blade/slice_swing.hpp"

#include <algorithm>
#include <map>
#include <ranges>

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

// ---- SliceOptions

namespace {

// See the fields that they fill.
constexpr TextOption SubLayers{"-zarnvslayers"};
constexpr NumberOption Roll{"-zarnsliceroll", -100, 0};
constexpr NumberOption RollIn{"-zarnrollin", 0.1f};
constexpr NumberOption RollOut{"-zarnrollout", 0.2f};
constexpr IntegerOption TrailWidth{"-zarntrailmode"};

// A number other than 1 or 3, such as 0 or 7, gives Wide, so the result is one of the three named
// modes.
TrailMode ReadTrailMode() {
    const auto mode = TrailMode(TrailWidth());
    return mode == TrailMode::Narrow || mode == TrailMode::WideWithSparks ? mode : TrailMode::Wide;
}

}  // namespace

SliceOptions SliceOptions::Read() {
    return {.SLICE = SubLayers(),
            .SLICE_ROLL = Roll(),
            .ROLL_IN = RollIn(),
            .ROLL_OUT = RollOut(),
            .TRAILMODE = ReadTrailMode()};
}

// Whole pieces are compared, untrimmed: "trail, cam" turns on "trail" but not "cam", whose piece
// starts with a space.
bool SliceOptions::SL(std::string_view word) const {
    return std::ranges::any_of(std::views::split(SLICE, ','), [word](const auto& listed) {
        return std::ranges::equal(listed, word);
    });
}

// ---- SliceEvents

namespace {

constexpr int kRollingClip = 1;

// Seconds.
constexpr float kUsualSwing = 0.1f;
constexpr float kShortestSwing = 0.04f;
constexpr float kShortestFollow = 0.03f;

/// From a sound's start to its loudest moment. Impacts are loudest at once.
const std::map<std::string, float> SFX_PEAK = {
    {"TEMP_PROC_dadao_whoosh_low", 0.16f}, {"TEMP_PROC_dadao_whoosh_low_heavy", 0.2f},
    {"TEMP_PROC_edge_whoosh", 0.12f},      {"TEMP_PROC_cloth", 0.08f},
    {"TEMP_PROC_effort_light", 0.04f},     {"TEMP_PROC_effort_heavy", 0.04f},
};

// hitAt, swingAt and followAt count from the end of holdIn; a negative swingAt or followAt asks
// for the default. With start 0.5, holdIn 0.1, hitAt 0.2 and hold 0.05, the contact is at 0.8, the
// hold ends at 0.85 and the default swing begins at 0.7. The clamps then keep the swing at least
// 0.04 before the contact and the follow-through at least 0.03 after the hold.
SlHit HitOf(const CoreSeg& segment) {
    const float base = segment.start + segment.holdIn;
    const float contact = base + segment.hitAt;
    const float holdEnd = contact + segment.hold;
    const float swing = segment.swingAt >= 0 ? base + segment.swingAt : contact - kUsualSwing;
    const float follow =
        segment.followAt >= 0 ? base + segment.followAt : segment.start + segment.dur;
    const float clipTime = segment.t0 + segment.speed * segment.hitAt;
    return {.rolls = segment.clip == kRollingClip,
            .srcHitF = clipTime * CoreSequence::kFramesPerSecond + 1,
            .swing = std::min(swing, contact - kShortestSwing),
            .contact = contact,
            .holdEnd = holdEnd,
            .follow = std::max(follow, holdEnd + kShortestFollow)};
}

}  // namespace

void SliceEvents::BuildEvents(std::span<const CoreSeg> segments) {
    slHits.clear();
    slSfx.clear();
    slSfxNext_ = 0;
    for (int i = 0; i < Count(segments); ++i) {
        if (segments[i].hitAt >= 0) {
            SlHit hit = HitOf(segments[i]);
            hit.idx = Count(slHits);
            hit.seg = i;
            slHits.push_back(hit);
            // idx must be set by now, because AddSounds chooses the light or the heavy set by
            // IsFirst().
            AddSounds(hit);
        }
    }
    // Sounds have different leads, so they are not added in the order in which they start.
    // TakeSounds stops at the first one that is not yet due, and would hold back an earlier one
    // listed behind it.
    std::ranges::stable_sort(slSfx, {}, &SlSfx::t);
}

void SliceEvents::AddSounds(const SlHit& hit) {
    const float effortAt = hit.swing - 0.04f;
    AddSfx(hit.swing - 0.02f, "TEMP_PROC_cloth", 0.7f);
    if (hit.IsFirst()) {
        AddSfx(effortAt, "TEMP_PROC_effort_light", 0.6f);
        AddSfx(hit.contact, "TEMP_PROC_dadao_whoosh_low", 1);
        AddSfx(hit.contact, "TEMP_PROC_edge_whoosh", 0.75f);
        AddSfx(hit.contact, "TEMP_PROC_impact_wood", 0.8f);
    } else {
        AddSfx(effortAt, "TEMP_PROC_effort_heavy", 0.8f);
        AddSfx(hit.contact, "TEMP_PROC_dadao_whoosh_low_heavy", 1);
        AddSfx(hit.contact, "TEMP_PROC_edge_whoosh", 0.9f);
        AddSfx(hit.contact, "TEMP_PROC_impact_wood", 1);
        AddSfx(hit.contact, "TEMP_PROC_impact_low_body", 0.9f);
    }
}

void SliceEvents::AddSfx(float time, const std::string& name, float volume) {
    // A whoosh with a lead of 0.16 that is to peak at 0.8 starts at 0.64. A name missing from the
    // table starts exactly on time.
    const float lead = SFX_PEAK.contains(name) ? SFX_PEAK.at(name) : 0;
    slSfx.push_back({.t = time - lead, .n = name, .v = volume});
}

void SliceEvents::Rearm() {
    for (SlHit& hit : slHits) {
        hit.swingDone = false;
        hit.fired = false;
        hit.holdDone = false;
    }
    slSfxNext_ = 0;
}

// A long frame can return several sounds, and a start below 0 comes with the first call of the
// attack. The span points into slSfx, so it must be used before BuildEvents refills that table.
std::span<const SlSfx> SliceEvents::TakeSounds(float time) {
    const std::size_t first = slSfxNext_;
    while (slSfxNext_ < slSfx.size() && slSfx[slSfxNext_].t <= time) {
        ++slSfxNext_;
    }
    return std::span(slSfx).subspan(first, slSfxNext_ - first);
}

bool SliceEvents::InHold(float time) const {
    return std::ranges::any_of(
        slHits, [time](const SlHit& hit) { return hit.contact <= time && time < hit.holdEnd; });
}

float SliceEvents::RollW(float time, float rollIn, float rollOut) const {
    constexpr float kShortestRoll = 0.001f;  // seconds
    const auto hit = std::ranges::find_if(slHits, &SlHit::rolls);
    if (time < 0 || hit == slHits.end()) {
        return 0;
    }
    // With the contact at 0.8 and rollIn 0.1, the weight is 0 at 0.7, 0.5 at 0.75 and 1 at 0.8. It
    // stays at 1 until the follow-through, then falls over rollOut.
    if (time < hit->contact) {
        return SmoothStep(0, 1, (time - hit->contact + rollIn) / std::max(rollIn, kShortestRoll));
    }
    return SmoothStep(1, 0, (time - hit->follow) / std::max(rollOut, kShortestRoll));
}

std::string SliceEvents::Describe() const {
    const auto time = [](float seconds) { return Format::Number(seconds, "0.000"); };
    std::string text;
    for (const SlHit& hit : slHits) {
        text +=
            fmt::format(" | {} SWING {} CONTACT {} HOLD_END {} FOLLOW {}", hit.Name(),
                        time(hit.swing), time(hit.contact), time(hit.holdEnd), time(hit.follow));
    }
    return text;
}

// ---- SliceSwing

SliceSwing::SliceSwing(HeroRig& figure)
    : rig(figure), options(figure.graph.core ? SliceOptions::Read() : SliceOptions()) {
    if (rig.graph.core) {
        BuildEvents();
    }
}

void SliceSwing::BuildEvents() {
    events.BuildEvents(rig.graph.core->coreSegs);
    Log::Info("[ZARN3D] SLICE lop '{}' roll {} marks {}{}", options.SLICE,
              Format::Number(options.SLICE_ROLL), Format::Bool(static_cast<bool>(rig.marks.mTip)),
              events.Describe());
}

void SliceSwing::ApplyRoll(float weight) const {
    constexpr float kLeastDegrees = 0.01f;
    const HeroMarks& marks = rig.marks;
    if (weight <= 0 || std::abs(options.SLICE_ROLL) < kLeastDegrees || !marks.wPivot ||
        !marks.mTip || !marks.mMid) {
        return;
    }
    const Vec3 blade = Normalized(marks.mTip->Position() - marks.mMid->Position());
    // The axis is brought into the pivot's own frame because the turn is multiplied on the right
    // of its local rotation. It adds to the present rotation, so a second call on the same pose
    // turns the weapon twice.
    const Quat roll =
        AngleAxis(options.SLICE_ROLL * weight, Inverse(marks.wPivot->Rotation()) * blade);
    marks.wPivot->SetLocalRotation(marks.wPivot->LocalRotation() * roll);
}

}  // namespace Orvessa::Keepwright
