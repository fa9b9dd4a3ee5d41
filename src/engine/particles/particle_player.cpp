/*
 * Plays the emitters of one asset as particle systems on its own node: they are added and started
 * together, take speed, order and stop together, and the node goes once none of them is live.
 */
#include "engine/particles/particle_player.hpp"

#include <numeric>

namespace Orvessa {

void ParticlePlayer::OnCreated() {
    for (const ParticleAsset::Emitter& emitter : asset_->emitters) {
        systems_.push_back(GetNode()->Add<ParticleSystem>(emitter.effect, emitter.material));
        systems_.back()->Play();
    }
}

void ParticlePlayer::SetSpeed(float speed) {
    for (const Handle<ParticleSystem>& system : systems_) {
        system->playbackSpeed = speed;
    }
}

void ParticlePlayer::SetSortingOrder(int lowest) {
    for (const Handle<ParticleSystem>& system : systems_) {
        // Orders follow the emitters: a lowest of 5 gives three systems 5, 6 and 7.
        system->sortingOrder = lowest++;
    }
}

void ParticlePlayer::Stop() {
    for (const Handle<ParticleSystem>& system : systems_) {
        system->Stop();
    }
}

int ParticlePlayer::ParticleCount() const {
    return std::accumulate(systems_.begin(), systems_.end(), 0, [](int sum, const auto& system) {
        return sum + system->ParticleCount();
    });
}

void ParticlePlayer::Update() {
    // Also true of an empty list, so an asset without emitters removes its node at the first
    // update.
    if (std::ranges::none_of(systems_, [](const auto& system) { return system->IsLive(); })) {
        GetNode()->Destroy();
    }
}

}  // namespace Orvessa
