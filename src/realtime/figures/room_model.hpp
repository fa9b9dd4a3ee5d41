// The plain model of a sect's hero, dressed and scaled for a room.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/animation/animation_clip.hpp"
#include "engine/render/skinned_mesh_renderer.hpp"

namespace Orvessa::Keepwright {

struct RoomModel {
    /// Puts it below `parent`. An unknown code gives a villager. Without any model there is a
    /// capsule in its place, and no skins.
    static RoomModel Load(Handle<Node> parent, const std::string& sectCode);

    Handle<Node> node;
    std::vector<Handle<SkinnedMeshRenderer>> bodyR;   ///< its skins
    Ref<Material> body;                               ///< of its own, to be tinted
    std::map<std::string, Ref<AnimationClip>> clips;  ///< by their names in upper case
    float strideM = 1.35f;                            ///< metres that a cycle of its walk covers
};

}  // namespace Orvessa::Keepwright
