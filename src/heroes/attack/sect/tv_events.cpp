/*
 * Turns the play time of a clip into named events by walking a cursor along the clip's row in a
 * table. The cursor and the clip it belongs to are kept between calls, so one object should follow
 * one figure, and its calls should follow the clip's time forward.
 */
#include "heroes/attack/sect/tv_events.hpp"

#include <map>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/clip_names.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Event {
    std::string_view name;
    float time = 0;
};

// Times are seconds of the clip and must rise within a row, because the cursor stops at the first
// event that is not yet due.
const std::map<std::string_view, std::vector<Event>> TVQ_EV = {
    {"ATTACK", {{"TV_ATTACK_RELEASE", 0.3f}, {"TV_ATTACK_CONTACT", 0.5f}}},
    {"ATTACK2", {{"TV_SWEEP_RELEASE", 0.13333334f}, {"TV_SWEEP_CONTACT", 0.26666668f}}},
    {"ATTACK3", {{"TV_LIFT_RELEASE", 0.06666667f}, {"TV_LIFT_CONTACT", 0.29f}}},
    {"SK_TV_38",
     {{"TV_HOIPHONG_RELEASE1", 0.26666668f},
      {"TV_HOIPHONG_HIT1", 0.46666667f},
      {"TV_HOIPHONG_RELEASE2", 1.28f},
      {"TV_HOIPHONG_HIT2", 1.5133334f}}},
    {"SK_TV_41", {{"TV_DOANHON_LOAD", 0.033333335f}, {"TV_DOANHON_RELEASE", 0.43333334f}}},
    {"SK_TV_823", {{"TV_BONLOI_DASH_START", 0.016666668f}, {"TV_BONLOI_CONTACT", 0.5f}}},
    {"SK_TV_46", {{"TV_CHIENY_RAISE", 1.0f}}},
};

}  // namespace

std::vector<std::string_view> TvEvents::TvqEventTick(const Ref<AnimationClip>& clip, float time) {
    if (!clip) {
        return {};
    }
    if (clip != tvqEvClip_ || time < 1e-4f) {
        tvqEvClip_ = clip;
        tvqEvNext_ = 0;
    }
    const auto listed = TVQ_EV.find(ShortName(clip));
    if (listed == TVQ_EV.end()) {
        return {};
    }
    const std::vector<Event>& events = listed->second;
    std::vector<std::string_view> due;
    // A long frame can pass several events: if ATTACK2 goes from 0.1 s to 0.3 s, both its release
    // and its contact are returned.
    while (InRange(tvqEvNext_, events) && time >= events[tvqEvNext_].time) {
        due.push_back(events[tvqEvNext_++].name);
        TvqLastEvent = due.back();
        ++TvqEvents;
        Log::Info("[TVQEV] {} t={:.2f} clip={} frame={}", due.back(), time, ShortName(clip),
                  Time::FrameCount());
    }
    return due;
}

}  // namespace Orvessa::Keepwright
