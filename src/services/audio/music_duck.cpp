/*
 * Sets the volume of the sound manager's music source on each update, from a level for battle or
 * home, a timed duck and the bus volumes. Duck creates the component when needed and records a
 * depth and an end time; Update then moves one smoothed factor towards the target these give.
 */
#include "services/audio/music_duck.hpp"

#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/music.hpp"
#include "services/audio/sound_manager.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The music makes room for skills and announcements.
constexpr OnUnlessZero MakesRoom{"-zarnduck"};

/// How loud the music is in the town and in a battle, of 1.
constexpr NumberOption HomeLevel{"-zarnhomemusic", 0.75f};
constexpr NumberOption BattleLevel{"-zarnbattlemusic", 0.55f};

constexpr float kFallSeconds = 0.12f;
constexpr float kRiseSeconds = 1.2f;

}  // namespace

void ZARN_MusicDuck::Ensure() {
    if (!inst) {
        inst = CreatePersistent<ZARN_MusicDuck>("~ZARN_MusicDuck");
    }
}

void ZARN_MusicDuck::Duck(float seconds, float depth) {
    if (!MakesRoom()) {
        return;
    }
    Ensure();
    ++Ducks;
    const bool running = Time::Unscaled() <= inst->duckUntil;
    // Overlapping ducks keep the deeper depth and the later end: 0.35 followed by 0.6 stays at
    // 0.35 until both are over.
    inst->duckDepth = running ? std::min(inst->duckDepth, depth) : depth;
    inst->duckUntil = std::max(inst->duckUntil, Time::Unscaled() + seconds);
    ZARN_Music::Duck(seconds);
}

void ZARN_MusicDuck::Update() {
    if (!SoundManager::instanse) {
        return;
    }
    if (source_ != SoundManager::instanse->musicSource) {
        source_ = SoundManager::instanse->musicSource;
        // Read before the first SetVolume below, or the factor would be applied twice.
        baseVol = source_->Volume();
    }
    const float level = Stage::IsShowing(Stage::View::Battle) ? BattleLevel() : HomeLevel();
    const float target = level * (Time::Unscaled() < duckUntil ? duckDepth : 1);
    const float seconds = target < factor_ ? kFallSeconds : kRiseSeconds;
    // The two durations are for a full step of 1, so falling from 0.75 to 0.55 takes 0.2 * 0.12 =
    // 0.024 s.
    factor_ = MoveTowards(factor_, target, Time::UnscaledDelta() / seconds);
    source_->SetVolume(factor_ * baseVol * ZARN_AudioBus::Raw(ZarnBus::Master) *
                       ZARN_AudioBus::Raw(ZarnBus::Music));
}

}  // namespace Orvessa::Keepwright
