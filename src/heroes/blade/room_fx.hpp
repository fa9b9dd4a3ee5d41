// What the small effects in a hero's room are made of.
#pragma once

#include "engine/particles/particle_system.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright::RoomFx {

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

}  // namespace Orvessa::Keepwright::RoomFx
