/*
 * Keeps the clips of the five states in one map and tells how long their frames stay. The first
 * call of `Clip` loads them all; later calls only look up. `Hold` reads the fixed table and loads
 * nothing. `Forget` empties the map, which ends the references that `Clip` gave out.
 */
#include "sprites/general/general_clips.hpp"

#include <map>

#include <fmt/format.h>

#include "services/resources/res.hpp"

namespace Orvessa::Keepwright::GeneralClips {
namespace {

using enum GeneralState;
using Frames = std::vector<Ref<Sprite>>;

// Seconds for each frame; the last serves for all that follow.
constexpr float HOLD_IDLE[] = {0.2f, 0.16f, 0.22f, 0.16f, 0.2f, 0.18f};
constexpr float HOLD_ATK[] = {0.1f, 0.07f, 0.05f, 0.045f, 0.11f, 0.08f, 0.13f};
constexpr float HOLD_SKILL[] = {0.14f, 0.09f, 0.07f, 0.22f, 0.16f, 0.12f, 0.16f};
constexpr float HOLD_HIT[] = {0.055f, 0.075f, 0.09f, 0.12f};

struct ClipRow {
    std::string_view name;
    int frameCount = 8;
    std::span<const float> holds = HOLD_IDLE;
    GeneralState fallback = Idle;
};

/// In the order of the states, so each fallback is loaded before it is needed.
constexpr std::array kClips{
    ClipRow{.name = "idle"},
    ClipRow{.name = "walk"},
    ClipRow{.name = "attack", .holds = HOLD_ATK},
    ClipRow{.name = "skill", .holds = HOLD_SKILL, .fallback = Attack},
    ClipRow{.name = "hit", .frameCount = 6, .holds = HOLD_HIT},
};

std::map<GeneralState, Frames> clips;

Frames Load(std::string_view set, const ClipRow& clip) {
    Frames frames;
    for (int i = 0; i < clip.frameCount; ++i) {
        frames.push_back(
            ZARN_Res::Load<Sprite>(fmt::format("ZARN/zarn_{}_{}_{:02}", set, clip.name, i)));
    }
    // Missing pictures close up instead of leaving holes, so a clip may be shorter than
    // `frameCount`.
    std::erase(frames, nullptr);
    return frames;
}

void EnsureLoaded() {
    if (!clips.empty()) {
        return;
    }
    // The first idle picture decides the set for all clips; the two sets are not mixed.
    const std::string_view set = ZARN_Res::Load<Sprite>("ZARN/zarn_mzr2_idle_00") ? "mzr2" : "mzr";
    for (int state = 0; state < Count(kClips); ++state) {
        const Frames frames = Load(set, kClips[state]);
        // The entry is stored even when it is empty, so a load that found nothing is not tried
        // again.
        clips[GeneralState{state}] = frames.empty() ? clips[kClips[state].fallback] : frames;
    }
}

}  // namespace

const Frames& Clip(GeneralState state) {
    EnsureLoaded();
    return clips.at(state);
}

float Hold(GeneralState state, int frame) {
    const std::span<const float> holds = kClips.at(static_cast<int>(state)).holds;
    // Frame 5 of the hit has no time of its own and gets the fourth, 0.12.
    return holds[Clamp(frame, 0, Count(holds) - 1)];
}

void Forget() {
    clips.clear();
}

}  // namespace Orvessa::Keepwright::GeneralClips
