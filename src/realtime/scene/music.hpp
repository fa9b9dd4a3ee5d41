// The music of a room.
#pragma once

#include <vector>

#include "engine/audio/audio_source.hpp"

namespace Orvessa::Keepwright {

class MpMusic {
public:
    /// Pauses whatever music plays.
    void StartMusic(Handle<Node> node);
    void StopMusic();

private:
    /// A source has no pause of its own.
    struct Paused {
        Handle<AudioSource> source;
        float position = 0.0f;
    };

    Handle<AudioSource> music_;
    std::vector<Paused> pausedMusic_;
};

}  // namespace Orvessa::Keepwright
