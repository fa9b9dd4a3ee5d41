/*
 * Steps an attack or skill clip through the hero's own animation graph, follows the weapon's tip
 * or the hands, and takes the moment of greatest speed as the release. RndKin drives this: Measure
 * turns the motion into samples, Derive finds the peak in them, and the result is kept in
 * kinCache. RndKinRelease reads that cache and measures nothing itself, so RndKin has to run first
 * for a clip.
 */
#include "heroes/attack/skill/kinematic_release.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill/release_times.hpp"
#include "heroes/blade/held_blade.hpp"
#include "heroes/blade/sect/blade_stats.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright::KinematicRelease {
namespace {

using HeroSlot::ATTACK;

constexpr float kLatestShare = 0.65f;

std::map<std::string, KinEv> kinCache;

// The model code is part of the key because the same clip can move a different body or weapon at
// another speed.
std::string KeyOf(std::string_view code, const Clip& clip) {
    return fmt::format("{}|{}", code, clip->Name());
}

bool IsBlow(const Clip& clip) {
    const std::string& name = clip->Name();
    return HeroClips::IsSkill(clip) || name.ends_with("ATTACK") || name.ends_with("ATTACK2") ||
           name.ends_with("ATTACK3");
}

/// The blade's tip twice, or else both hands.
std::array<Vec3, 2> StrikingPoints(const HeroRig& rig, const std::optional<BladeEnds>& blade) {
    if (blade) {
        return {blade->tip, blade->tip};
    }
    // A missing hand stays at the origin, so it adds no speed and the other hand decides.
    const auto inModel = [&](std::string_view bone) {
        const Handle<Node> hand = rig.FindT(bone);
        return hand ? rig.model->ToLocal(hand->Position()) : Vec3(0.0f);
    };
    return {inModel("RightHand"), inModel("LeftHand")};
}

std::vector<Sample> Measure(HeroRig& rig, HeldBlade& weapon, float length) {
    constexpr float kSamplesPerSecond = 48;
    // A clip of 1 s gets 48 steps and so 49 samples; one of 0.1 s is raised from 5 steps to 16,
    // and one of 2 s is cut from 96 to 72.
    const int steps = Clamp(RoundToInt(length * kSamplesPerSecond), 16, 72);
    const float step = length / static_cast<float>(steps);

    const HeroGraph::Borrowed borrowed(rig.graph);
    rig.graph.Mixer()->Solo(ATTACK);
    std::vector<Sample> samples;
    std::array<Vec3, 2> last{};
    for (int i = 0; i <= steps; ++i) {
        rig.graph.SetT(ATTACK, static_cast<float>(i) * step);
        rig.graph.Evaluate();
        const std::optional<BladeEnds> blade = weapon.RndBladeRoom();
        const std::array<Vec3, 2> now = StrikingPoints(rig, blade);
        const float moved = std::max(Distance(last[0], now[0]), Distance(last[1], now[1]));
        // The first pose has no predecessor, and `last` still holds zeros, so its speed is set to
        // 0 instead of a false jump. Without a blade the height is a constant 1.
        samples.push_back({.speed = i == 0 ? 0 : moved / step,
                           .height = blade ? blade->tip.y - rig.RoomGround().y : 1});
        last = now;
    }
    return samples;
}

void LogResult(std::string_view key, const KinEv& found) {
    std::string note;
    if (!found.reliable) {
        note = fmt::format(" GIU CU (khong vung, tho {:.2f})", found.rawRelease);
    } else if (found.release < found.rawRelease) {
        note = fmt::format(" KEP tu {:.2f}", found.rawRelease);
    }
    Log::Info(
        "[RND01] KIN {} {:.2f}s {} | ra luc {:.2f} ({:.0f}%){} | dinh {:.1f} m/s | cu {:.2f}"
        " | cham dat {:.2f} | {:.1f} ms",
        key, found.len, found.blade ? "mui vu khi" : "long ban tay", found.release,
        100 * found.release / found.len, note, found.peak, found.fracRelease, found.ground,
        found.ms);
}

}  // namespace

KinEv Derive(std::span<const Sample> samples, float length, float fracRelease) {
    // The start and the end of a clip only leave and regain the stance.
    constexpr float kFirstShare = 0.12f;
    constexpr float kLastShare = 0.85f;
    constexpr float kLeastBlow = 3;
    constexpr float kEarliest = 0.05f;
    const int steps = Count(samples) - 1;
    const float step = length / static_cast<float>(steps);
    KinEv found{.len = length, .fracRelease = fracRelease, .samples = Count(samples)};

    // Keeping the range within 1 and steps - 1 makes both neighbours in the smoothing below valid.
    // With 48 steps it runs from 6 to 41.
    const int first = std::max(RoundToInt(kFirstShare * static_cast<float>(steps)), 1);
    const int last = std::min(RoundToInt(kLastShare * static_cast<float>(steps)), steps - 1);
    int peak = first;
    for (int i = first; i <= last; ++i) {
        // Weights of 1, 2 and 1 keep a single jerky sample from winning over a sustained swing.
        const float speed =
            (samples[i - 1].speed + 2 * samples[i].speed + samples[i + 1].speed) / 4;
        if (speed > found.peak) {
            found.peak = speed;
            peak = i;
        }
    }
    // Looks for the lowest point from the peak through at most a third of the clip, stopping at
    // its last sample. Equal heights give the first, so a motion measured on the hands has its
    // `ground` at the peak.
    const auto descent = samples.subspan(peak, std::min(steps - peak, steps / 3) + 1);
    const auto lowest = std::ranges::min_element(descent, {}, &Sample::height);
    found.ground = step * static_cast<float>(peak + (lowest - descent.begin()));
    // A sample's speed is the average over the step before it, so its moment lies half a step
    // earlier. In a 1 s clip of 48 steps, a peak at 24 gives 23.5 / 48, about 0.49 s.
    found.rawRelease = std::max(step * (static_cast<float>(peak) - 0.5f), kEarliest);
    found.reliable = found.peak >= kLeastBlow;
    found.release =
        found.reliable ? std::min(found.rawRelease, kLatestShare * length) : fracRelease;
    return found;
}

void RndKin(HeroRig& rig) {
    constexpr float kShortestClip = 0.1f;
    const Clip& clip = rig.clips.slots[ATTACK];
    // The null test must come first, since the later ones read the clip's name.
    if (!clip || !rig.IsAlive() || !IsBlow(clip) || kinCache.contains(KeyOf(rig.code, clip))) {
        return;
    }
    const float began = Time::Real();
    const float length = std::max(clip->length, kShortestClip);
    HeldBlade weapon(rig.model);
    KinEv found = Derive(Measure(rig, weapon, length), length, ReleaseTimes::ReleaseOf(clip));
    // Measure has returned, so its borrow of the graph is over; the pose is evaluated again before
    // the weapon is asked for its blade.
    rig.graph.Evaluate();
    found.blade = static_cast<bool>(weapon.RndBlade());
    found.ms = (Time::Real() - began) * 1000;

    ++bladeStats.KinDerived;
    bladeStats.KinFallback += found.reliable ? 0 : 1;
    bladeStats.KinMsTotal += found.ms;
    // An unreliable result is cached too, with the table's time as its release, so the clip is not
    // measured again.
    kinCache[KeyOf(rig.code, clip)] = found;
    LogResult(KeyOf(rig.code, clip), found);
}

float RndKinRelease(std::string_view code, const Clip& clip) {
    const auto found = kinCache.find(KeyOf(code, clip));
    if (found == kinCache.end()) {
        return -1;
    }
    ++bladeStats.KinUsed;
    return found->second.release;
}

}  // namespace Orvessa::Keepwright::KinematicRelease
