// The clips of fire, ruins and weather, which are loaded by their own names.
#pragma once

#include <string_view>

#include "engine/audio/audio_source.hpp"

namespace Orvessa::Keepwright {

struct AmbientSound {
    /// Null when neither sound folder has it.
    static Ref<AudioClip> Clip(std::string_view name);
    /// Heard wherever the camera is. A loud one ducks the music.
    static void OneShot(std::string_view name, float volume);

    /// A new source that will loop it, from anywhere, so that no two are in step. None without
    /// the clip.
    static Handle<AudioSource> Loop(Handle<Node> host, std::string_view name);
    /// The same, playing at a share of its bus's volume.
    static Handle<AudioSource> Loop(Handle<Node> host, std::string_view name, float volume);
};

}  // namespace Orvessa::Keepwright
