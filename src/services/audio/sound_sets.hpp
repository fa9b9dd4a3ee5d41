#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/audio/audio_clip.hpp"

namespace Orvessa::Keepwright {

/// The clips of named sound sets. Each name is looked up once, also when it has none.
class SoundSets {
public:
    using Clips = std::vector<Ref<AudioClip>>;

    /// The variants `<name>_01` onwards, up to the first gap. "@name" is one clip of ZARN_SFX/.
    const Clips& Of(const std::string& name);

    /// The path under which the audio trace lists a clip of that set.
    static std::string TracePath(std::string_view name, const AudioClip& clip);

private:
    std::map<std::string, Clips> sets_;
};

}  // namespace Orvessa::Keepwright
