/*
 * Gives release times without looking at the motion: MarkerOf from a text asset, ReleaseOf from a
 * small table or the clip's length. MarkerOf can come back empty-handed with -1, while ReleaseOf
 * has an answer for every clip, which makes it the last resort.
 */
#include "heroes/attack/skill/release_times.hpp"

#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/assets/text_asset.hpp"
#include "heroes/attack/clip_names.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright::ReleaseTimes {
namespace {

const std::map<std::string_view, float> RELEASE_S = {
    {"SK_NMH_96", 0.6666667f},
    {"SK_TV_41", 0.43333334f},
    {"SK_TV_38", 0.26666668f},
    {"SK_TV_823", 0.5f},
};

// Without the asset the map is empty, and every lookup then counts as a miss.
Markers LoadMarkers() {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>("ZARN_RELEASE_MARKERS");
    Markers markers = file ? ParseMarkers(file->text) : Markers();
    Log::Info("[RELMARK] nap {} marker ra luc (bake offline)", markers.size());
    return markers;
}

}  // namespace

Markers ParseMarkers(std::string_view text) {
    Markers markers;
    for (const std::string& line : Strings::Split(text, '\n')) {
        const std::vector<std::string> fields = Strings::Split(line, '\t');
        if (line.starts_with('#') || fields.size() < 3) {
            continue;
        }
        if (const std::optional<float> seconds = Parse::Float(fields[2])) {
            // When a key occurs twice, the later line wins; a line whose seconds cannot be parsed
            // leaves the map as it was.
            markers[fields[0]] = *seconds;
        }
    }
    return markers;
}

float MarkerOf(std::string_view code, const Ref<AnimationClip>& clip) {
    // Loaded at the first call and kept from then on, so a later change to the asset has no
    // effect.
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
    // A 1 s clip gives 0.38 s; one of 0.3 s is raised from 0.114 to 0.18, and one of 3 s is cut
    // from 1.14 to 0.8.
    return std::clamp(kUsualShare * clip->length, kEarliest, kLatest);
}

}  // namespace Orvessa::Keepwright::ReleaseTimes
