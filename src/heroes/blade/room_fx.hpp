// What the small effects in a hero's room are made of: soft dots, and placeholder sounds.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/audio/audio_source.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"
#include "services/audio/audio_bus.hpp"

namespace Orvessa::Keepwright {

namespace RoomFx {

/// A shared white dot that fades to nothing at its edge.
const Ref<Texture>& Dot();

struct Specks {
    std::string name;
    bool stretch = false;  ///< along their flight
    bool solid = false;    ///< pieces of something, not light or dust
    float gravity = 0;
};

/// Up to 64 fading dots in world space, born only by `Emit`.
Handle<ParticleSystem> MakePS(Handle<Node> room, const Specks& specks);

/// A disabled unit quad that shows `Dot`, with a material of its own.
Handle<MeshRenderer> MakeFlash(Handle<Node> room, std::string name);

}  // namespace RoomFx

/// Plays a hero's placeholder sounds as they are, when the mixer does not take them.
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
