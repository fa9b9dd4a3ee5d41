#include "services/audio/sfx.hpp"

#include "services/audio/audio_mix.hpp"
#include "services/audio/hearing.hpp"
#include "services/audio/sound_manager.hpp"
#include "stage/world_camera.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kOffScreenIn3D = 1.3f;

}  // namespace

void ZARN_Sfx::Ui(const std::string& set, float volume, float minGap) {
    if (SoundManager::instanse) {
        SoundManager::instanse->PlayZarn(set, volume, minGap);
    }
}

void ZARN_Sfx::At2D(const std::string& set, Vec3 at, ZarnPrio priority, float volume, float delay) {
    if (ZARN_AudioMix::On() && !set.empty()) {
        ZARN_AudioMix::Event(set, at, priority, volume, delay);
    }
}

void ZARN_Sfx::At3D(const std::string& set, Vec3 at, ZarnPrio priority, float volume, float delay) {
    if (!ZARN_AudioMix::On() || set.empty()) {
        return;
    }
    if (Stage::worldCamera) {
        const Vec3 seen = Stage::worldCamera->WorldToViewport(at);
        const float rel = 2 * std::max(std::abs(seen.x - 0.5f), std::abs(seen.y - 0.5f));
        if (seen.z < 0 || (priority < ZarnPrio::DangerEnemy && rel > kOffScreenIn3D)) {
            return;
        }
        volume *= Hearing::Falloff(rel, kOffScreenIn3D);
    }
    ZARN_AudioMix::Event(set, Vec3(0), priority, volume, delay, /*screen=*/true);
}

}  // namespace Orvessa::Keepwright
