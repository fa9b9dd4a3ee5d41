// Plays the sounds of a swing: through the mixer, or else as plain clips.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/audio/audio_source.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class SliceSounds {
public:
    /// Makes the players of the plain clips; without them only the mixer sounds.
    void Setup(Handle<Node> room);

    /// `at` is the figure's place in the 2D view. `attackTime` is only for the log.
    void PlaySfx(const std::string& name, float volume, Vec3 at, float attackTime);

private:
    void PlayClip(const std::string& name, float volume);

    std::vector<Handle<AudioSource>> slAud_;
    std::size_t slAudI_ = 0;                         ///< they take turns
    std::map<std::string, Ref<AudioClip>> slClips_;  ///< the missing ones too
};

}  // namespace Orvessa::Keepwright
