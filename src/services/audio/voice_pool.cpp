/*
 * Shares a fixed set of audio sources among sound events. OnCreated has to make the sources before
 * a voice can play; after that Find picks a voice, whose end time and source together tell whether
 * it is still taken.
 */
#include "services/audio/voice_pool.hpp"

#include <algorithm>

#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

bool VoicePool::Voice::IsBusy() const {
    return Time::Now() < end && source->IsPlaying();
}

void VoicePool::OnCreated() {
    for (Voice& voice : voices) {
        voice.source = GetNode()->Add<AudioSource>();
    }
}

int VoicePool::CountOf(std::string_view event) const {
    return static_cast<int>(std::ranges::count_if(
        voices, [&](const Voice& voice) { return voice.event == event && voice.IsBusy(); }));
}

VoicePool::Voice* VoicePool::Find(ZarnPrio priority) {
    if (const auto free = std::ranges::find(voices, false, &Voice::IsBusy); free != voices.end()) {
        return &*free;
    }
    // The lowest priority comes first, then the earliest end: of two Nearby voices ending at 3 and
    // 5, the first is chosen.
    const auto least = std::ranges::min_element(
        voices, {}, [](const Voice& voice) { return std::pair(voice.priority, voice.end); });
    return least->priority < priority ? &*least : nullptr;
}

void VoicePool::StopAll() {
    for (Voice& voice : voices) {
        voice.source->Stop();
        voice.end = -1;
    }
}

}  // namespace Orvessa::Keepwright
