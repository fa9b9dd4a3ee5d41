/*
 * Suspends an effect's coroutine until the hero's skill clip nears its release, checking once a
 * frame. It first waits for the clip to start, then follows the clip's own time; if the clip does
 * not start, a plain timer takes over.
 */
#include "heroes/attack/skill/wait_release.hpp"

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/clip_names.hpp"
#include "heroes/attack/skill/skill_keys.hpp"
#include "heroes/attack/skill/skill_release.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kWaitForClip = 0.8f;
constexpr float kMostOverrun = 1.5f;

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

Steps WaitRelease(Handle<ZARN_Char3D> figure, std::string skillId, float fallback, float lead) {
    const Clip clip = figure ? figure->Layers().skills->ClipOf(skillId) : nullptr;
    const auto waited = [began = Time::Now()] { return Time::Now() - began; };
    // The figure may vanish between two frames, so its handle is tested anew at every check.
    const auto plays = [&] { return clip && figure && figure->Layers().skills->Plays(clip); };

    while (clip && !plays() && waited() < kWaitForClip) {
        co_await NextFrame();
    }
    if (!plays()) {
        ++SkWaitTimer;
        LogTimer(figure, skillId, clip != nullptr);
        // The fallback counts from the call, so time already spent is taken off: with 1.5 s, no
        // lead and 0.8 s waited, 0.7 s remain.
        co_await Seconds(std::max(fallback - lead - waited(), 0.0f));
        co_return;
    }

    const float release = figure->Layers().skills->RelT(clip);
    while (plays() && figure->Rig().action.atkT < release - lead &&
           waited() < fallback + kMostOverrun) {
        co_await NextFrame();
    }
    // Running into the time limit while the clip still plays counts as an event, not as a cut.
    ++(plays() ? SkWaitEvent : SkWaitCut);
    Log::Info("[SKILLACT] RA LUC{} khung {:.2f}/{:.2f} clip={} sau {:.2f}s{}",
              lead > 0 ? fmt::format(" -{:.2f}s", lead) : "", release, clip->length,
              ShortName(clip), waited(), plays() ? "" : ", clip bi cat");
}

}  // namespace Orvessa::Keepwright
