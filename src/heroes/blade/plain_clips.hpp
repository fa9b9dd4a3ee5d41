// Plays a hero's placeholder sounds as they are, when the mixer does not take them.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/audio/audio_source.hpp"
#include "engine/scene/node.hpp"
#include "services/audio/audio_bus.hpp"

namespace Orvessa::Keepwright {

class PlainClips {
public:
    /// Puts that many players on the node; they take turns.
    PlainClips(Handle<Node> node, int players, ZarnBus bus);

    /// False when there is no such clip.
    bool Play(const std::string& name, float volume);

private:
    ZarnBus bus_;
    std::vector<Handle<AudioSource>> players_;
    std::size_t played_ = 0;
    std::map<std::string, Ref<AudioClip>> clips_;  ///< the missing ones too
};

}  // namespace Orvessa::Keepwright
