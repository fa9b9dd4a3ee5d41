#pragma once

#include "engine/audio/audio_source.hpp"

namespace Orvessa::Keepwright {

/// Shapes the sound manager's own music: lower in battle than at home, and under loud moments.
class ZARN_MusicDuck : public Component {
public:
    static void Ensure();
    /// Lowers that music to `depth` for some seconds, and `ZARN_Music` by its own factor.
    static void Duck(float seconds, float depth);

    static inline int Ducks = 0;

private:
    void Update() override;

    static inline Handle<ZARN_MusicDuck> inst;

    float duckUntil = -1;  ///< in unscaled time
    float duckDepth = 1;
    float factor_ = 1;
    Handle<AudioSource> source_;
    float baseVol = 1;  ///< the source's volume when it was first seen
};

}  // namespace Orvessa::Keepwright
