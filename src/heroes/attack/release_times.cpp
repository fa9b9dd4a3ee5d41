/*
 * Finds the moment at which an attack clip releases its blow, and maps skill ids to clips and
 * inputs. ReleaseTimes looks the moment up in a table of markers or estimates it from the clip's
 * length. KinematicRelease instead plays the clip on the rig, samples the speed of the blade's tip
 * or of the hands, and puts the release just before the fastest point. RndKin has to measure a
 * clip before RndKinRelease can answer for it; the results stay in one cache for all rigs.
 * MarkerOf and RndKinRelease both return -1 for a clip that they do not know.
 */
#include "heroes/attack/release_times.hpp"

#include "core/log.hpp"
#include "core/lookup.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/blade_stats.hpp"
#include "heroes/blade/held_blade.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

const std::map<std::string_view, std::string_view> SKILL_CLIP_ALIAS = {
    {"TN_156", "TN_148"}, {"TN_153", "TN_149"}, {"CL_188", "CL_178"},
    {"CL_192", "CL_181"}, {"VD_167", "VD_161"}, {"VD_169", "VD_162"},
    {"VD_171", "VD_159"}, {"VD_852", "VD_165"}, {"TY_839", "TY_117"},
};

const std::map<std::string_view, int> kFixedInputs = {
    {"SKILL_SL_DAO_21", 0}, {"SKILL_SL_DAO_24", 1}, {"SKILL_SL_DAO_1241", 2}};

}  // namespace

namespace ReleaseTimes {

namespace {

const std::map<std::string_view, float> RELEASE_S = {
    {"SK_NMH_96", 0.6666667f},
    {"SK_TV_41", 0.43333334f},
    {"SK_TV_38", 0.26666668f},
    {"SK_TV_823", 0.5f},
};

Markers LoadMarkers() {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>("ZARN_RELEASE_MARKERS");
    // Without the file the table stays empty, and each lookup in MarkerOf is then a miss.
    Markers markers = file ? ParseMarkers(file->text) : Markers();
    Log::Info("[RELMARK] nap {} marker ra luc (bake offline)", markers.size());
    return markers;
}

}  // namespace

// Reads one marker per line: the key in the first field and the seconds in the third, split by
// tabs; the second field is ignored. Lines that start with '#', are too short or hold no number
// are skipped. When a key comes twice, the later line wins.
Markers ParseMarkers(std::string_view text) {
    Markers markers;
    for (const std::string& line : Strings::Split(text, '\n')) {
        const std::vector<std::string> fields = Strings::Split(line, '\t');
        if (line.starts_with('#') || fields.size() < 3) {
            continue;
        }
        if (const std::optional<float> seconds = Parse::Float(fields[2])) {
            markers[fields[0]] = *seconds;
        }
    }
    return markers;
}

float MarkerOf(std::string_view code, const Ref<AnimationClip>& clip) {
    // Loaded at the first call and kept, so later changes to the asset have no effect.
    static const Markers relMarkers = LoadMarkers();
    const auto marker = relMarkers.find(fmt::format("{}|{}", code, ShortName(clip)));
    if (marker == relMarkers.end()) {
        ++RelMarkerMiss;
        return -1;
    }
    ++RelMarkerHits;
    return std::min(marker->second, clip->length);
}

float ReleaseOf(const Ref<AnimationClip>& clip) {
    constexpr float kLatestShare = 0.8f;
    constexpr float kUsualShare = 0.38f;
    constexpr float kEarliest = 0.18f;
    constexpr float kLatest = 0.8f;
    if (const auto known = RELEASE_S.find(ShortName(clip)); known != RELEASE_S.end()) {
        return std::min(known->second, kLatestShare * clip->length);
    }
    // A clip of 1 s gives 0.38 s. One of 0.3 s would give 0.114 and is raised to 0.18, and one of
    // 3 s would give 1.14 and is lowered to 0.8.
    return std::clamp(kUsualShare * clip->length, kEarliest, kLatest);
}

}  // namespace ReleaseTimes

namespace KinematicRelease {

namespace {

using HeroSlot::ATTACK;

constexpr float kLatestShare = 0.65f;

std::map<std::string, KinEv> kinCache;

std::string KeyOf(std::string_view code, const Clip& clip) {
    // Uses the clip's full name, while MarkerOf uses its short one, so the keys of the two tables
    // are not interchangeable.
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
        // The same point twice lets Measure take the larger of two distances without asking
        // whether there is a blade.
        return {blade->tip, blade->tip};
    }
    const auto inModel = [&](std::string_view bone) {
        const Handle<Node> hand = rig.FindT(bone);
        // A missing hand stays at the origin and never moves, so the other hand alone sets the
        // speed.
        return hand ? rig.model->ToLocal(hand->Position()) : Vec3(0.0f);
    };
    return {inModel("RightHand"), inModel("LeftHand")};
}

std::vector<Sample> Measure(HeroRig& rig, HeldBlade& weapon, float length) {
    constexpr float kSamplesPerSecond = 48;
    // A clip of 1 s gets 48 steps and thus 49 samples. One of 0.2 s would get 10 and is raised to
    // 16; one of 2 s would get 96 and is held to 72.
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
        // The first sample has no point before it, so its speed is 0. Without a blade the height
        // is the same throughout, which makes Derive put the ground contact at the peak.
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

// Looks for the peak speed between 12% and 85% of the clip. For 1 s in 48 steps these are samples
// 6 to 41, and a peak at sample 20 gives a release of 19.5 / 48, about 0.41 s.
KinEv Derive(std::span<const Sample> samples, float length, float fracRelease) {
    // The start and the end of a clip only leave and regain the stance.
    constexpr float kFirstShare = 0.12f;
    constexpr float kLastShare = 0.85f;
    constexpr float kLeastBlow = 3;
    constexpr float kEarliest = 0.05f;
    const int steps = Count(samples) - 1;
    const float step = length / static_cast<float>(steps);
    KinEv found{.len = length, .fracRelease = fracRelease, .samples = Count(samples)};

    // The limits of 1 and steps - 1 keep both neighbours of each sample inside the span when
    // speeds are averaged.
    const int first = std::max(RoundToInt(kFirstShare * static_cast<float>(steps)), 1);
    const int last = std::min(RoundToInt(kLastShare * static_cast<float>(steps)), steps - 1);
    int peak = first;
    for (int i = first; i <= last; ++i) {
        // The weights 1, 2, 1 soften lone spikes: a speed of 12 between two zeros counts as 6.
        const float speed =
            (samples[i - 1].speed + 2 * samples[i].speed + samples[i + 1].speed) / 4;
        if (speed > found.peak) {
            found.peak = speed;
            peak = i;
        }
    }
    // Searches from the peak for at most a third of the clip, and never past its end. The peak
    // itself is included, so there is always a sample to find.
    const auto descent = samples.subspan(peak, std::min(steps - peak, steps / 3) + 1);
    const auto lowest = std::ranges::min_element(descent, {}, &Sample::height);
    found.ground = step * static_cast<float>(peak + (lowest - descent.begin()));
    // A sample's speed covers the step that leads to it, so the middle of that step, half a step
    // earlier, is the moment meant.
    found.rawRelease = std::max(step * (static_cast<float>(peak) - 0.5f), kEarliest);
    found.reliable = found.peak >= kLeastBlow;
    // A reliable release is held to 65% of the clip. Below a peak of 3 the measurement is not
    // used, and the estimate passed in stands as it is.
    found.release =
        found.reliable ? std::min(found.rawRelease, kLatestShare * length) : fracRelease;
    return found;
}

void RndKin(HeroRig& rig) {
    constexpr float kShortestClip = 0.1f;
    const Clip& clip = rig.clips.slots[ATTACK];
    if (!clip || !rig.IsAlive() || !IsBlow(clip) || kinCache.contains(KeyOf(rig.code, clip))) {
        return;
    }
    const float began = Time::Real();
    // The floor keeps the step above zero for an empty or very short clip, which is then sampled
    // past its own end.
    const float length = std::max(clip->length, kShortestClip);
    HeldBlade weapon(rig.model);
    KinEv found = Derive(Measure(rig, weapon, length), length, ReleaseTimes::ReleaseOf(clip));
    // Sampling ended with the rig in the clip's last pose, so the graph is evaluated again after
    // Measure has let go of it.
    rig.graph.Evaluate();
    found.blade = static_cast<bool>(weapon.RndBlade());
    found.ms = (Time::Real() - began) * 1000;

    ++bladeStats.KinDerived;
    bladeStats.KinFallback += found.reliable ? 0 : 1;
    bladeStats.KinMsTotal += found.ms;
    // Stored even when unreliable, so the clip is not measured again and RndKinRelease hands out
    // the estimate.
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

}  // namespace KinematicRelease

// "SKILL_SL_DAO_21" becomes "SL_DAO_21", and an id without the prefix is returned whole. The
// result points into the argument's text and must not outlive it.
std::string_view SkillKeyOf(std::string_view skillId) {
    constexpr std::string_view kPrefix = "SKILL_";
    return skillId.starts_with(kPrefix) ? skillId.substr(kPrefix.size()) : skillId;
}

std::string_view SkillClipAlias(std::string_view key) {
    return ValueOr(SKILL_CLIP_ALIAS, key, "");
}

// Expects the whole id with its prefix, unlike the keys of SkillClipAlias: "SKILL_SL_DAO_24" gives
// 1, but "SL_DAO_24" gives -1.
int SkillIndexOf(std::string_view skillId) {
    return ValueOr(kFixedInputs, skillId, -1);
}

}  // namespace Orvessa::Keepwright
