#pragma once

#include "core/numbers.hpp"
#include "engine/audio/mixer.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa {

/// Marks the node that stands for the player's ears, which is where recorders attach themselves.
/// No sound has a place in the world, so the mix is the same with or without one.
class AudioListener : public Component {
public:
    /// Of everything that is heard, 0..1.
    static float Volume() { return Mixer::Main().volume; }
    static void SetVolume(float volume) { Mixer::Main().volume = Clamp01(volume); }
};

}  // namespace Orvessa
