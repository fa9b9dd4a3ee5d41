/*
 * Loads a clip when its name is first played, keeps the result, and plays it at the given volume
 * times that of the bus.
 */
#include "heroes/blade/plain_clips.hpp"

#include "services/audio/audio_mix.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

PlainClips::PlainClips(Handle<Node> node, int players, ZarnBus bus) : bus_(bus) {
    for (int i = 0; i < players; ++i) {
        players_.push_back(node->Add<AudioSource>());
    }
}

bool PlainClips::Play(const std::string& name, float volume) {
    const std::string path = "ZARN_SFX/TEMP_SLICE/" + name;
    if (!clips_.contains(name)) {
        clips_[name] = ZARN_Res::Load<AudioClip>(path);
    }
    const Ref<AudioClip>& clip = clips_[name];
    if (!clip) {
        return false;
    }
    // With 3 players the turns go 0, 1, 2, 0. A missing clip takes no turn.
    players_[played_++ % players_.size()]->PlayOneShot(clip, volume * ZARN_AudioBus::V(bus_));
    ZARN_AudioMix::Trace(path, volume, /*pitch=*/1);
    return true;
}

}  // namespace Orvessa::Keepwright
