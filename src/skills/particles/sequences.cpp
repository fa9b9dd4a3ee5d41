/*
 * Gives the skill sequences their common steps: waiting for the release, moving something along a
 * straight way, sounds, playing speeds and heights in cells. The waits are coroutines that take
 * their arguments by value, since they outlast the caller's temporaries.
 */
#include "skills/particles/sequences.hpp"

#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill_release.hpp"
#include "services/audio/audio_mix.hpp"

namespace Orvessa::Keepwright {

Steps SkillParticles::Release(Shot shot, ReleaseTime time) {
    if (shot.figure) {
        co_await WaitRelease(shot.figure, shot.skillId, time.usual, time.lead);
    } else {
        co_await Seconds(time.alone);
    }
}

Steps SkillParticles::Fly(Flight flight, std::function<bool(Vec3 at, float share)> move) {
    const float began = Time::Now();
    while (Time::Now() - began < flight.seconds) {
        // The first call comes at once with a share of 0, and 1 is not reached. A flight of no
        // length in time makes no call, so nothing is divided by zero.
        const float share = (Time::Now() - began) / flight.seconds;
        if (!move(Lerp(flight.from, flight.to, share), share)) {
            co_return;
        }
        co_await NextFrame();
    }
}

void SkillParticles::Sound(const std::string& name, Vec3 at, float volume, ZarnPrio priority) {
    ZARN_AudioMix::Event(name, at, priority, volume);
}

void SkillParticles::OwnSound(const std::string& name, Vec3 at, float volume) {
    Sound(name, at, volume, ZarnPrio::PlayerAction);
}

float SkillParticles::SpeedFor(float usual, float seconds) {
    constexpr float kShortest = 0.05f;
    // Made for 0.167 seconds and wanted for 0.2, an effect plays at 0.835. Beyond the limits it no
    // longer fits the time: 0.233 in 0.05 would need 4.66 and gets 3.
    return std::clamp(usual / std::max(seconds, kShortest), 0.5f, 3.0f);
}

Vec3 SkillParticles::Above(Vec3 point, float cells) {
    return point + kUp * (cells * ZARN_FX::CellSize());
}

}  // namespace Orvessa::Keepwright
