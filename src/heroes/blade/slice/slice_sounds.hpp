// Plays the sounds of a swing: through the mixer, or else as plain clips.
#pragma once

#include <optional>

#include "heroes/blade/plain_clips.hpp"

namespace Orvessa::Keepwright {

class SliceSounds {
public:
    /// Makes the players of the plain clips; without them only the mixer sounds.
    void Setup(Handle<Node> room);

    /// `at` is the figure's place in the 2D view. `attackTime` is only for the log.
    void PlaySfx(const std::string& name, float volume, Vec3 at, float attackTime);

private:
    std::optional<PlainClips> slAud_;
};

}  // namespace Orvessa::Keepwright
